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

// Among the player's cards that aren't in the team yet, returns the one with the highest level. If
// several have that level, returns the last one.
PlayerIndex FindBestCard(const IdleGame& game, const std::vector<PlayerIndex>& placed) {
  PlayerIndex best = PlayerIndex::Player_T1_AccurateHitter_1;
  int bestLevel = 0;
  for (const PlayerIndex card : engine::GetEnumerationValues<PlayerIndex>()) {
    if (game.cards->GetPlayerUnlocked(card) && !Contains(placed, card) &&
        game.skills->GetPlayerLevel(card) >= bestLevel) {
      best = card;
      bestLevel = game.skills->GetPlayerLevel(card);
    }
  }
  return best;
}

}  // namespace

int GetBattingPriority(const IdleGame& game, PlayerIndex card) {
  const auto data = game.cards->GetPlayer(card);
  const bool helpsAtBat =
      data->powerUp != PowerUp::Null &&
      (data->powerClass == PowerUpClass::Batter || data->powerClass == PowerUpClass::Base);
  return game.skills->GetSkillLevel(card, Skill::Player_Skill_HitAccuracy_01) +
         game.skills->GetSkillLevel(card, Skill::Player_Skill_HitPower_01) + (helpsAtBat ? 5 : 0);
}

std::vector<PlayerIndex> FindBestTeam(const IdleGame& game) {
  // The team is returned in the order of FieldPosition, which begins with the pitcher and the
  // catcher.
  std::vector<PlayerIndex> team{
      game.homeTeam->GetPlayerOfBest(PlayerArchetype::Pitcher, Skill::Player_Skill_Pitching_01),
      game.homeTeam->GetPlayerOfBest(PlayerArchetype::Catcher, Skill::Player_Skill_Catching_01)};
  while (team.size() < TeamSlots::slotCount) {
    team.push_back(FindBestCard(game, team));
  }
  return team;
}

void AutoFillTeam(IdleGame& game) {
  std::vector<PlayerIndex> team = FindBestTeam(game);
  for (int position = 0; position < TeamSlots::slotCount; ++position) {
    const PlayerIndex card = team[static_cast<std::size_t>(position)];
    game.teamSlots->SetPlayerInTeam(card, position);
    game.homeTeam->SetPlayerFieldingPosition(card, static_cast<FieldPosition>(position));
  }
  std::stable_sort(team.begin(), team.end(), [&game](PlayerIndex first, PlayerIndex second) {
    return GetBattingPriority(game, first) > GetBattingPriority(game, second);
  });
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    game.homeTeam->SetPlayerBattingPosition(team[static_cast<std::size_t>(slot)], slot);
  }
}

}  // namespace Game
