#include "game/menus/cards/auto_line_up.h"

#include <algorithm>

#include "game/club/cards.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/idle/home_team.h"
#include "game/idle/idle_game.h"
#include "game/rules/player_index.h"

namespace Game {

namespace {

bool Contains(const std::vector<PlayerIndex>& cards, PlayerIndex card) {
  return std::find(cards.begin(), cards.end(), card) != cards.end();
}

// Among the player's cards that aren't in `team` yet, returns the one with the highest level. If
// several have that level, returns the last one.
PlayerIndex FindBestSubstitute(const IdleGame& game, const std::vector<PlayerIndex>& team) {
  // Any card will do here, because the player always owns enough cards to replace it.
  PlayerIndex best = PlayerIndex::Player_T1_AccurateHitter_1;
  int bestLevel = 0;
  for (const PlayerIndex card : engine::GetEnumerationValues<PlayerIndex>()) {
    if (!game.cards->GetPlayerUnlocked(card) || Contains(team, card)) {
      continue;
    }
    const int level = game.skills->GetPlayerLevel(card);
    if (level >= bestLevel) {
      best = card;
      bestLevel = level;
    }
  }
  return best;
}

}  // namespace

int GetBattingPriority(const IdleGame& game, PlayerIndex card) {
  // A power-up for the batter or the runners counts as much as this many skill levels.
  constexpr int powerUpBonus = 5;
  const auto data = game.cards->GetPlayer(card);
  const bool hasBattingPowerUp =
      data->powerUp != PowerUp::Null &&
      (data->powerClass == PowerUpClass::Batter || data->powerClass == PowerUpClass::Base);
  const int hittingLevels = game.skills->GetSkillLevel(card, Skill::Player_Skill_HitAccuracy_01) +
                            game.skills->GetSkillLevel(card, Skill::Player_Skill_HitPower_01);
  return hasBattingPowerUp ? hittingLevels + powerUpBonus : hittingLevels;
}

std::vector<PlayerIndex> FindBestTeam(const IdleGame& game) {
  // The team is returned in the order of FieldPosition, which begins with the pitcher and the
  // catcher.
  std::vector<PlayerIndex> team{
      game.homeTeam->GetPlayerOfBest(PlayerArchetype::Pitcher, Skill::Player_Skill_Pitching_01),
      game.homeTeam->GetPlayerOfBest(PlayerArchetype::Catcher, Skill::Player_Skill_Catching_01)};
  while (team.size() < TeamSlots::slotCount) {
    team.push_back(FindBestSubstitute(game, team));
  }
  return team;
}

std::optional<PlayerIndex> FindReplacedPlayer(const IdleGame& game, PlayerIndex card) {
  const std::vector<PlayerIndex> bestTeam = FindBestTeam(game);
  if (!Contains(bestTeam, card)) {
    return std::nullopt;
  }
  // The player has trained their team members, so don't recommend a card that is hardly better.
  constexpr float clearAdvantage = 1.1f;
  const float highestReplaceableLevel =
      static_cast<float>(game.skills->GetPlayerLevel(card)) / clearAdvantage;
  // Name the strongest, because the weaker ones may already be waiting to be replaced by other new
  // cards.
  std::optional<PlayerIndex> replaced;
  int highestLevel = 0;
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    const PlayerIndex member = game.teamSlots->GetPlayerInTeam(slot);
    const int level = game.skills->GetPlayerLevel(member);
    const bool isReplaceable =
        !Contains(bestTeam, member) && static_cast<float>(level) <= highestReplaceableLevel;
    if (isReplaceable && level >= highestLevel) {
      replaced = member;
      highestLevel = level;
    }
  }
  return replaced;
}

void AutoFillTeam(IdleGame& game) {
  const std::vector<PlayerIndex> team = FindBestTeam(game);
  for (int position = 0; position < TeamSlots::slotCount; ++position) {
    const PlayerIndex card = team[static_cast<std::size_t>(position)];
    game.teamSlots->SetPlayerInTeam(card, position);
    game.homeTeam->SetPlayerFieldingPosition(card, static_cast<FieldPosition>(position));
  }

  std::vector<PlayerIndex> battingOrder = team;
  std::ranges::stable_sort(battingOrder, [&game](PlayerIndex first, PlayerIndex second) {
    return GetBattingPriority(game, first) > GetBattingPriority(game, second);
  });
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    game.homeTeam->SetPlayerBattingPosition(battingOrder[static_cast<std::size_t>(slot)], slot);
  }
}

}  // namespace Game
