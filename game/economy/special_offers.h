#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "game/rules/tuning_areas.h"

namespace Game {

class EconomyHost;
class TuningTables;
class Wallet;

// Bundles that the player buys with real money. They contain coins and gems, and may also unlock an
// area.
class SpecialOffers {
 public:
  SpecialOffers(EconomyHost& host, const TuningTables& tables, Wallet& wallet)
      : host_(host), tables_(tables), wallet_(wallet) {}
  SpecialOffers(const SpecialOffers&) = delete;
  SpecialOffers& operator=(const SpecialOffers&) = delete;

  // Whether the area can only be unlocked with a special offer, not with coins.
  bool IsSpecialOfferArea(std::string_view areaId) const;
  bool HasPuchasedSpecialOfferArea(std::string_view areaId) const;
  bool HasPuchasedSpecialOffer(const MetaDataStorageIdleSpecialOffer& offer) const;

  // Call this after the purchase, to give the player the contents of the offer.
  void SpecialOfferPurchased(const engine::Ref<MetaDataStorageIdleSpecialOffer>& offer);
  engine::Event<const engine::Ref<MetaDataStorageIdleSpecialOffer>&>&
  SpecialOfferHasBeenPurchased() {
    return specialOfferHasBeenPurchased_;
  }

 private:
  const std::set<std::string>& GetOwnedOffers() const;

  EconomyHost& host_;
  const TuningTables& tables_;
  Wallet& wallet_;
  mutable std::optional<std::set<std::string>> ownedOffers_;
  engine::EventSource<const engine::Ref<MetaDataStorageIdleSpecialOffer>&>
      specialOfferHasBeenPurchased_;
};

}  // namespace Game
