/*
 * Records which special offers the player owns and pays out their contents. A purchase adds the
 * offer's ID to a list in the save document, then awards the currencies, tells the listeners and
 * saves. The ownership checks read the same list through a cached set, and also ask the host about
 * non-consumable purchases.
 */
#include "game/economy/special_offers.h"

#include <algorithm>
#include <utility>

#include "engine/text/text.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"

namespace Game {

namespace {

constexpr std::string_view ownedOffersKey = "IdleGameManager_PurchasedSpecialOffer";

// Only call this for offers from GetSpecialOfferAreaList, because all of these unlock an area.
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

// Either source is enough. An offer with an empty `iap` is owned only if its ID is in the saved
// list.
bool SpecialOffers::HasPuchasedSpecialOffer(const MetaDataStorageIdleSpecialOffer& offer) const {
  return (!offer.iap.empty() && host_.HasPurchasedNonConsumable(offer.iap)) ||
         GetOwnedOffers().contains(offer.id);
}

void SpecialOffers::SpecialOfferPurchased(
    const engine::Ref<MetaDataStorageIdleSpecialOffer>& offer) {
  // Change a copy, so that the cached set is replaced only after the new list has been passed to
  // the save document.
  std::set<std::string> ownedOffers = GetOwnedOffers();
  ownedOffers.insert(offer->id);
  // An ID must not contain "|", because GetOwnedOffers splits the list there.
  host_.GetSaveGameManager().SetString(ownedOffersKey, engine::Join(ownedOffers, "|"));
  ownedOffers_ = std::move(ownedOffers);
  wallet_.AwardCurrency(offer->currency, "SpecialOffer", offer->id);
  wallet_.AwardHardCurrency(offer->hardCurrency, "SpecialOffer", offer->id);
  specialOfferHasBeenPurchased_.Raise(offer);
  // Save last, after the new ID and both awards have been applied.
  host_.SavePurchase();
}

const std::set<std::string>& SpecialOffers::GetOwnedOffers() const {
  // Only the first call parses the saved list. SpecialOfferPurchased keeps the cache up to date
  // after that.
  if (!ownedOffers_) {
    ownedOffers_.emplace();
    const std::string ids = ReadSavedString(host_.GetSaveGameManager(), ownedOffersKey);
    for (const std::string_view id : engine::Split(ids, '|')) {
      if (!id.empty()) {
        ownedOffers_->emplace(id);
      }
    }
  }
  return *ownedOffers_;
}

}  // namespace Game
