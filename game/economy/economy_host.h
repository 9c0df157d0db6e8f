#pragma once

#include <string>
#include <vector>

#include "engine/base/ref.h"
#include "framework/persistence/tables/data_storage.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Game {

// What the economy needs from the rest of the game. IdleGame implements this interface, and tests
// have their own implementation.
//
// Don't call these functions in the constructors of the economy's classes, because the game isn't
// ready yet.
class EconomyHost {
 public:
  virtual ~EconomyHost() = default;

  virtual Brumbold::SaveGameManager& GetSaveGameManager() = 0;
  virtual engine::Ref<Brumbold::DataManagement::MetaDataStorage> GetMetaDataStorage() = 0;

  virtual void LogResourceSource(const std::string& type, const std::string& id, double amount,
                                 const std::string& currency) = 0;
  virtual void LogResourceSink(const std::string& type, const std::string& id, double amount,
                               const std::string& currency) = 0;
  virtual void LogIdleUpgrade(const std::string& type, const std::string& areaName,
                              const std::string& upgradeName, int level, double cost) = 0;
  virtual void LogIdleSelectWorld(int world) = 0;
  virtual void LogDesignEvent(const std::vector<std::string>& parameters) = 0;
  virtual void LogMonetisationEvent(const std::string& eventName) = 0;
  virtual void LogDebugEvent(const std::string& message) = 0;

  // Called after a purchase. ShowUpgradeInterstitial may show an advert. CheckForSocialDialog may
  // ask the player for a review or to join the community.
  virtual void ShowUpgradeInterstitial() = 0;
  virtual void CheckForSocialDialog() = 0;
  // Saves the game, so that the player loses nothing if the system kills the app.
  virtual void SaveProgress() = 0;
  // Saves the game as soon as no finger touches the screen. While the player holds down an upgrade
  // button, they buy level after level, and the game shouldn't save after each of them.
  virtual void SavePurchase() = 0;

  // Whether the player has bought something with real money: a game without adverts, the manager,
  // who earns money for longer while the player is away, or the product `id`.
  virtual bool IsNoAdsMode() const = 0;
  virtual bool HasManager() = 0;
  virtual bool HasPurchasedNonConsumable(const std::string& id) = 0;
};

}  // namespace Game
