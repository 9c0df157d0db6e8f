/*
 * Works out from the current game state whether two reminders are due. Both functions only read
 * and remember nothing between calls, so a caller has to ask again to notice a change.
 */
#include "game/hud/badges.h"

#include <algorithm>

#include "game/club/packs.h"
#include "game/club/skill_points.h"
#include "game/club/team_slots.h"
#include "game/idle/idle_game.h"
#include "game/idle/played_matches.h"
#include "game/menus/cards/card_pack_cell.h"
#include "game/menus/cards/skill_offer.h"

namespace Game {

bool IsTrainingDue(const IdleGame& game) {
  if (game.skillPoints->GetSkillPoints() < game.skillPoints->MaxSkillPoints()) {
    return false;
  }
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    // The search ends at the first player with one affordable skill. If nobody can afford any, a
    // full stock of points still gives false.
    const PlayerIndex player = game.teamSlots->GetPlayerInTeam(slot);
    const auto canImprove = [&game, player](Skill skill) {
      return SkillOffer::IsAffordable(*game.skills, player, skill);
    };
    if (std::ranges::any_of(engine::GetEnumerationValues<Skill>(), canImprove)) {
      return true;
    }
  }
  return false;
}

bool IsFreePackReady(const IdleGame& game) {
  // In the first minutes, a badge that only offers a video puts players off.
  constexpr int minMatches = 3;
  // With 2 matches this stops at the first condition; from 3 on, the pack and the video decide.
  return game.playedMatches->GetMatchCount() >= minMatches && game.packs->CanPullFreePack() &&
         game.CanShowVideoReward(CardPackCell::freePackPlacement);
}

}  // namespace Game
