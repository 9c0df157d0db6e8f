/*
 * Sums up a player's progress in one plain record and compares two such records. CountPossessions
 * gathers the totals from the game's parts, and DescribeLoss names each total that has shrunk by
 * more than its allowance. Gains are never reported. Because only totals are kept, a loss can be
 * offset by an equal gain of the same kind.
 */
#include "game/soak/possessions.h"

#include "engine/text/numbers.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/campaign.h"
#include "game/idle/idle_game.h"
#include "game/idle/pending_rewards.h"
#include "game/idle/played_matches.h"
#include "game/idle/sessions.h"

namespace Game::Soak {

// Money that moves from deferred to current leaves this sum unchanged, so it doesn't look like a
// loss.
double CountMoney(const Wallet& wallet) {
  return wallet.GetCurrency() + wallet.GetDeferredCurrency();
}

Possessions CountPossessions(IdleGame& game) {
  Possessions found;
  found.world = game.worlds->GetWorld();
  found.money = CountMoney(*game.wallet);
  found.hardCurrency = game.wallet->GetHardCurrency() + game.wallet->GetDeferredHardCurrency();
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area :
       game.tuning->GetAreaControllerList()) {
    found.areas += game.areas->GetAreaUnlocked(engine::GetEnumerationName(area->areaId)) ? 1 : 0;
    for (const UpgradeDefinition& line : game.tuning->GetUpgradeDefinitions(area->areaId)) {
      found.upgrades += game.areaUpgrades->GetUpgradeLevel(area->areaId, line.id);
    }
  }
  // An unlocked card with star rank 2 adds 3 to the cards.
  for (const PlayerIndex card : game.cards->GetUnlockedPlayers()) {
    // Each further copy of a card has become a star.
    found.cards += 1 + game.cards->GetPlayerStarRank(card);
    found.skillLevels += game.skills->GetPlayerLevel(card);
  }
  found.skillPoints = game.skillPoints->GetSkillPoints();
  found.rating = game.league->GetELORating();
  found.matches = game.playedMatches->GetMatchCount();
  found.spins = game.sessions->GetDailySpinCount();
  // The day is kept with the spins because DescribeLoss may only compare spins of the same day.
  found.spinDay = game.sessions->GetCurrentDay();
  found.extraSkillPoint = game.pendingRewards->GetGiveExtraSkillPoint();
  found.campaignEnd = game.campaign->GetCampaignEndTime();
  for (const RewardedVideoType type : engine::GetEnumerationValues<RewardedVideoType>()) {
    found.boosts += static_cast<double>(game.pendingRewards->GetBoostTimeLeft(type));
  }
  return found;
}

std::string DescribeLoss(const Possessions& before, const Possessions& after, double tolerance) {
  std::string loss;
  // The comparison is strict, so equal values pass. The comma is only added once an earlier loss
  // has been written.
  const auto compare = [&loss](const char* name, double had, double has) {
    if (has < had) {
      loss += std::string(loss.empty() ? "" : ", ") + name + " " + engine::FormatShortest(has) +
              " instead of " + engine::FormatShortest(had);
    }
  };
  compare("world", before.world, after.world);
  // The allowance is taken off before comparing, and the message shows the lowered number. With
  // 1000 before, a tolerance of 50 and 940 after, it says 940 instead of 950; exactly 950 would
  // pass.
  compare("money", before.money - tolerance, after.money);
  compare("hard currency", before.hardCurrency, after.hardCurrency);
  compare("areas", before.areas, after.areas);
  compare("upgrades", before.upgrades, after.upgrades);
  compare("cards", before.cards, after.cards);
  compare("skill levels", before.skillLevels, after.skillLevels);
  // Allow one point less, because `before` was counted at the end of a frame. The game may have
  // saved earlier in that frame, and then added a point.
  compare("skill points", before.skillPoints - 1, after.skillPoints);
  // Unloading the stadium counts as a lost match, which can cost this much rating.
  constexpr int lostMatch = 2;
  // From a rating of 1200, 1198 still passes and 1197 is a loss.
  compare("rating", before.rating - lostMatch, after.rating);
  compare("matches", before.matches, after.matches);
  // On another day the count belongs to a different set of spins, so a lower number is no loss.
  if (after.spinDay == before.spinDay) {
    compare("spins", before.spins, after.spins);
  }
  // The flags become 1 and 0 here, so only a change from true to false is a loss.
  compare("the next match's skill point", before.extraSkillPoint, after.extraSkillPoint);
  // An end time that has moved earlier counts as a loss; a later one doesn't.
  compare("campaign", before.campaignEnd, after.campaignEnd);
  // Allow for a few seconds less, because the remaining time of boosts decreases.
  constexpr double boostTolerance = 12;
  // The allowance covers the sum of all boosts: with three running, each may have lost 4 seconds.
  compare("boosts", before.boosts - boostTolerance, after.boosts);
  return loss;
}

}  // namespace Game::Soak
