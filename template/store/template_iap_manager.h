#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "framework/kernel/manager.h"

namespace Template {

// Knows which in-app purchases the player has made, and how they affect the game. Don't cache the
// results of these functions, because they change when the player buys something.
class TemplateIapManager : public Brumbold::Manager {
 public:
  ENGINE_BASES(TemplateIapManager, Brumbold::Manager);

  struct Configuration {
    // The IDs of the items that have an effect in the game. An ID is empty if the game has no such
    // item.
    std::string noAdsIap;
    std::string customiseIap;
    std::string doubleMoneyIap;
    std::string managerIap;
    // The effects that players get when they buy any item. noAdsOnPurchase and customiseOnPurchase
    // are ignored if the game sells a separate item with the same effect.
    bool noAdsOnPurchase = false;
    bool customiseOnPurchase = false;
    bool noInterstitialsOnPurchase = false;
    bool noBannersOnPurchase = false;
  };

  void Initialise(Configuration configuration) { configuration_ = std::move(configuration); }
  // A player who owns the item `alias` is treated as if they owned the item `id`.
  void AddAlias(std::string id, std::string alias) {
    iapAliasMap_[std::move(id)].insert(std::move(alias));
  }

  // The price of each owned item, keyed by the item's ID.
  using OwnedItems = std::map<std::string, double, std::less<>>;
  // Sets the items that the player has bought with real money. Only tests call this, because
  // nothing in this game costs real money.
  void SetOwnedItems(OwnedItems ownedItems);
  // Whether the player's purchases are known yet.
  bool IsInitialised() const { return initialised_; }
  double GetTotalValue() const;

  bool HasPurchases() const { return initialised_ && !ownedItems_.empty(); }
  bool IsNoAdsPurchased() const;
  bool IsCustomisePurchased() const;
  bool IsNoInterstitialsMode() const {
    return configuration_.noInterstitialsOnPurchase && HasPurchases();
  }
  bool IsNoBannersMode() const { return configuration_.noBannersOnPurchase && HasPurchases(); }
  bool IsManagerPurchased() const;
  bool IsDoubleMoneyPurchased() const;
  virtual bool HasPurchasedNonConsumable(std::string_view id) const;

  // Raised when the player gets the item that removes the adverts.
  engine::Event<>& OnNoAdsPurchased() { return onNoAdsPurchased_; }

 private:
  bool OwnsNoAdsItem() const;
  // Whether the player has the effect of the item `id`. If the game has no such item, `id` is
  // empty, and grantedByAnyItem tells whether every other item has the same effect.
  bool HasEffect(const std::string& id, bool grantedByAnyItem = false) const;

  Configuration configuration_;
  std::map<std::string, std::set<std::string>, std::less<>> iapAliasMap_;
  bool initialised_ = false;
  OwnedItems ownedItems_;
  engine::EventSource<> onNoAdsPurchased_;
};

}  // namespace Template
