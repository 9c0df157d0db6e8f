#include "game/economy/special_offers.h"

#include <algorithm>

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"

namespace Game {

namespace {

constexpr std::string_view ownedOffersKey = "IdleGameManager_PurchasedSpecialOffer";

bool UnlocksArea(const MetaDataStorageIdleSpecialOffer& offer, std::string_view areaId) {
  return engine::GetEnumerationName(*offer.GetUnlockArea()) == areaId;
}

}  // namespace

bool SpecialOffers::IsSpecialOfferArea(std::string_view areaId) const {
  const auto& offers = tables_.GetSpecialOfferAreaList();
  return std::any_of(offers.begin(), offers.end(),
                     [&](const auto& offer) { return UnlocksArea(*offer, areaId); });
}

bool SpecialOffers::HasPuchasedSpecialOfferArea(std::string_view areaId) const {
  const auto& offers = tables_.GetSpecialOfferAreaList();
  return std::any_of(offers.begin(), offers.end(), [&](const auto& offer) {
    return UnlocksArea(*offer, areaId) && HasPuchasedSpecialOffer(*offer);
  });
}

bool SpecialOffers::HasPuchasedSpecialOffer(const MetaDataStorageIdleSpecialOffer& offer) const {
  return (!offer.iap.empty() && host_.HasPurchasedNonConsumable(offer.iap)) ||
         GetOwnedOffers().contains(offer.id);
}

void SpecialOffers::SpecialOfferPurchased(
    const engine::Ref<MetaDataStorageIdleSpecialOffer>& offer) {
  GetOwnedOffers();
  ownedOffers_->insert(offer->id);
  std::string ids;
  for (const std::string& id : *ownedOffers_) {
    ids.append(ids.empty() ? "" : "|").append(id);
  }
  host_.GetSaveGameManager().SetString(ownedOffersKey, ids);
  wallet_.AwardCurrency(offer->currency, "SpecialOffer", offer->id);
  wallet_.AwardHardCurrency(offer->hardCurrency, "SpecialOffer", offer->id);
  specialOfferHasBeenPurchased_.Raise(offer);
  host_.SavePurchase();
}

const std::set<std::string>& SpecialOffers::GetOwnedOffers() const {
  if (!ownedOffers_) {
    ownedOffers_.emplace();
    const std::string ids = ReadSavedString(host_.GetSaveGameManager(), ownedOffersKey);
    for (std::size_t begin = 0; begin < ids.size();) {
      const std::size_t end = std::min(ids.find('|', begin), ids.size());
      if (end > begin) {
        ownedOffers_->insert(ids.substr(begin, end - begin));
      }
      begin = end + 1;
    }
  }
  return *ownedOffers_;
}

}  // namespace Game
