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

// Returns the best nine of the player's cards, in the order of FieldPosition: the best pitcher, the
// best catcher, then the cards with the highest levels.
std::vector<PlayerIndex> FindBestTeam(const IdleGame& game) {
  std::vector<PlayerIndex> team{
      game.homeTeam->GetPlayerOfBest(PlayerArchetype::Pitcher, Skill::Player_Skill_Pitching_01),
      game.homeTeam->GetPlayerOfBest(PlayerArchetype::Catcher, Skill::Player_Skill_Catching_01)};
  while (team.size() < TeamSlots::slotCount) {
    team.push_back(FindBestSubstitute(game, team));
  }
  return team;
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
