/*
 * Answers which purchase effects apply, from the owned items, the alias map and the configuration.
 * Until SetOwnedItems is called nothing is owned, so no effect applies and the total is 0.
 */
#include "template/store/template_iap_manager.h"

#include <algorithm>
#include <utility>

#include "engine/type/type_builder.h"

namespace Template {

void TemplateIapManager::SetOwnedItems(OwnedItems ownedItems) {
  // Read before the items are replaced, so that the event marks the change from not owning to
  // owning the item and is not raised when an owned item is set again.
  const bool ownedNoAdsItemBefore = OwnsNoAdsItem();
  ownedItems_ = std::move(ownedItems);
  initialised_ = true;
  if (!ownedNoAdsItemBefore && OwnsNoAdsItem()) {
    onNoAdsPurchased_.Raise();
  }
}

double TemplateIapManager::GetTotalValue() const {
  double total = 0;
  for (const auto& [id, value] : ownedItems_) {
    total += value;
  }
  return total;
}

bool TemplateIapManager::OwnsNoAdsItem() const {
  return !configuration_.noAdsIap.empty() && HasPurchasedNonConsumable(configuration_.noAdsIap);
}

bool TemplateIapManager::HasEffect(const std::string& id, bool grantedByAnyItem) const {
  if (id.empty()) {
    // With an empty customiseIap and customiseOnPurchase set, one owned item of any kind is
    // enough.
    return grantedByAnyItem && HasPurchases();
  }
  return HasPurchasedNonConsumable(id);
}

bool TemplateIapManager::IsNoAdsPurchased() const {
  return HasEffect(configuration_.noAdsIap, configuration_.noAdsOnPurchase);
}

bool TemplateIapManager::IsCustomisePurchased() const {
  return HasEffect(configuration_.customiseIap, configuration_.customiseOnPurchase);
}

bool TemplateIapManager::IsManagerPurchased() const {
  return HasEffect(configuration_.managerIap);
}

bool TemplateIapManager::IsDoubleMoneyPurchased() const {
  return HasEffect(configuration_.doubleMoneyIap);
}

bool TemplateIapManager::HasPurchasedNonConsumable(std::string_view id) const {
  if (ownedItems_.contains(id)) {
    return true;
  }
  // Aliases are followed one step: an alias of an alias does not count.
  const auto aliases = iapAliasMap_.find(id);
  return aliases != iapAliasMap_.end() &&
         std::ranges::any_of(aliases->second, [this](const std::string& alias) {
           return ownedItems_.contains(alias);
         });
}

}  // namespace Template
