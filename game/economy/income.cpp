/*
 * Pays for sold products. Both ProcessProduct functions add the money through AddToWallet, which
 * also counts the products, and only then raise the event, so its handlers see the new balance.
 */
#include "game/economy/income.h"

#include "game/economy/area_values.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"

namespace Game {

void Income::ProcessProduct(double amount, const Source& source) {
  AddToWallet(amount, 1);
  productHasProcessed_.Raise(1, amount, source);
}

void Income::ProcessProduct(AreaId areaId, int count, const Source& source,
                            std::string_view upgradeId) {
  const double value = upgradeId.empty() ? GetProductValue(engine::GetEnumerationName(areaId))
                                         : values_.GetUpgradeProductValue(areaId, upgradeId);
  // The wallet gets the total, but the event gets the price of one: 3 products at 2.5 add 7.5 and
  // raise (3, 2.5).
  AddToWallet(value * count, count);
  productHasProcessed_.Raise(count, value, source);
}

void Income::AddToWallet(double amount, int count) {
  wallet_.SetCurrency(wallet_.GetCurrency() + amount);
  wallet_.AccumulateProduct(count, amount);
}

double Income::GetProductValue(std::string_view areaId) const {
  // A name can also parse as noArea, which has no price, so check for both.
  const std::optional<AreaId> area = engine::ParseEnumeration<AreaId>(areaId);
  return area && *area != noArea ? values_.GetAreaProductValue(*area) : 0;
}

float Income::GetCycleTime() const {
  return tables_.GetGlobals()->cycleTime;
}

}  // namespace Game
