#include "game/soak/possessions.h"

#include "engine/text/numbers.h"

namespace Game::Soak {

double CountMoney(const IdleGameManager& game) {
  return game.GetCurrency() + game.GetDeferredCurrency();
}

Possessions CountPossessions(IdleGameManager& game) {
  Possessions found;
  found.world = game.GetWorld();
  found.money = CountMoney(game);
  found.hardCurrency = game.GetHardCurrency() + game.GetDeferredHardCurrency();
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area : game.GetAreaControllerList()) {
    found.areas += game.GetAreaUnlocked(engine::GetEnumerationName(area->areaId)) ? 1 : 0;
    for (const UpgradeLine& line : game.GetUpgradeLines(area->areaId)) {
      found.upgrades += game.GetUpgradeLevel(area->areaId, line.id);
    }
  }
  for (const PlayerIndex card : game.GetUnlockedPlayers()) {
    found.cards += 1 + game.GetPlayerStarRank(card);
    found.skillLevels += game.GetPlayerLevel(card);
  }
  found.skillPoints = game.GetSkillPoints();
  found.rating = game.GetELORating();
  found.matches = game.GetMatchCount();
  found.spins = game.GetDailySpinCount();
  found.spinDay = game.GetCurrentDay();
  found.extraSkillPoint = game.GetGiveExtraSkillPoint();
  found.campaignEnd = game.GetCampaignEndTime();
  for (const RewardedVideoType type : engine::GetEnumerationValues<RewardedVideoType>()) {
    found.boosts += static_cast<double>(game.GetBoostTimeLeft(type));
  }
  return found;
}

std::string DescribeLoss(const Possessions& before, const Possessions& after, double tolerance) {
  std::string loss;
  const auto compare = [&loss](const char* name, double had, double has) {
    if (has < had) {
      loss += std::string(loss.empty() ? "" : ", ") + name + " " + engine::FormatShortest(has) +
              " instead of " + engine::FormatShortest(had);
    }
  };
  compare("world", before.world, after.world);
  compare("money", before.money - tolerance, after.money);
  compare("hard currency", before.hardCurrency, after.hardCurrency);
  compare("areas", before.areas, after.areas);
  compare("upgrades", before.upgrades, after.upgrades);
  compare("cards", before.cards, after.cards);
  compare("skill levels", before.skillLevels, after.skillLevels);
  // One may have come behind the saving, in the same frame.
  compare("skill points", before.skillPoints - 1, after.skillPoints);
  // Who leaves the field has lost the match.
  constexpr int lostMatch = 2;
  compare("rating", before.rating - lostMatch, after.rating);
  compare("matches", before.matches, after.matches);
  if (after.spinDay == before.spinDay) {
    compare("spins", before.spins, after.spins);
  }
  compare("the next match's skill point", before.extraSkillPoint, after.extraSkillPoint);
  compare("campaign", before.campaignEnd, after.campaignEnd);
  // Each may have run for a few seconds.
  constexpr double boostTolerance = 12;
  compare("boosts", before.boosts - boostTolerance, after.boosts);
  return loss;
}

}  // namespace Game::Soak
