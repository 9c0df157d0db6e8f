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
  compare("skill points", before.skillPoints, after.skillPoints);
  // Who leaves the field has lost the match.
  constexpr int lostMatch = 2;
  compare("rating", before.rating - lostMatch, after.rating);
  compare("matches", before.matches, after.matches);
  return loss;
}

}  // namespace Game::Soak
