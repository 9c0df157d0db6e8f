#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/event.h"
#include "framework/kernel/manager.h"

namespace Template {

// The items that the player owns, and what they change in the game. All questions are answered
// afresh, so ask at the moment of use.
class TemplateIapManager : public Brumbold::Manager {
 public:
  ENGINE_BASES(TemplateIapManager, Brumbold::Manager);

  struct Configuration {
    // The items with an effect. An empty one does not exist in the game.
    std::string noAdsIap;
    std::string customiseIap;
    std::string doubleMoneyIap;
    std::string managerIap;
    // Effects that come with any item at all.
    bool noAdsOnPurchase = false;
    bool customiseOnPurchase = false;
    bool noInterstitialsOnPurchase = false;
    bool noBannersOnPurchase = false;
  };

  void Initialise(Configuration configuration) { configuration_ = std::move(configuration); }
  // Owning the alias counts as owning the item.
  void AddAlias(std::string id, std::string alias) {
    iapAliasMap_[std::move(id)].insert(std::move(alias));
  }

  // What each item cost, by its identifier.
  using OwnedItems = std::map<std::string, double, std::less<>>;
  // Takes what the store knows. There is no store here, so that only a game or a test calls it.
  void SetOwnedItems(OwnedItems ownedItems);
  void AddOwnedItem(std::string id, double value);
  // Whether it is known yet what the player owns.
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

  // Raised when the player comes to own the item without adverts.
  engine::Event<>& OnNoAdsPurchased() { return onNoAdsPurchased_; }

 private:
  bool OwnsNoAdsItem() const;
  bool Owns(const std::string& id, bool grantedByAny) const;

  Configuration configuration_;
  std::map<std::string, std::set<std::string>, std::less<>> iapAliasMap_;
  bool initialised_ = false;
  OwnedItems ownedItems_;
  engine::EventSource<> onNoAdsPurchased_;
};

}  // namespace Template
