#include "game/economy/income.h"

#include "engine/text/numbers.h"
#include "game/economy/area_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"

namespace Game {

void Income::ProcessProduct(double amount, const Source& source) {
  Book(amount, 1, source);
  productHasProcessed_.Raise(1, amount, source);
}

void Income::ProcessProduct(AreaId areaId, int count, const Source& source,
                            std::string_view upgradeId) {
  const double value = upgradeId.empty() ? GetProductValue(engine::GetEnumerationName(areaId))
                                         : values_.GetUpgradeProductValue(areaId, upgradeId);
  Book(value * count, count, source);
  productHasProcessed_.Raise(count, value, source);
}

void Income::Book(double amount, int count, const Source& source) {
  wallet_.SetCurrency(wallet_.GetCurrency() + amount);
  if (source) {
    host_.ShowCollectedMoney(source, engine::FormatShortest(amount));
  }
  wallet_.AccumulateProduct(count, amount);
}

double Income::GetProductValue(std::string_view areaId) const {
  const std::optional<AreaId> area = engine::ParseEnumeration<AreaId>(areaId);
  return area ? host_.FindBuildingProductValue(*area).value_or(0) : 0;
}

float Income::GetCycleTime() const {
  return tables_.GetGlobals()->cycleTime;
}

}  // namespace Game
