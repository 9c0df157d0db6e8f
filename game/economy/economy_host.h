#pragma once

#include <string>
#include <vector>

#include "engine/base/ref.h"
#include "framework/persistence/tables/data_storage.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Game {

// Everything that the economy needs from the rest of the game. IdleGame implements this interface,
// and tests have their own implementation. For time and random numbers, the economy uses the
// engine's services instead.
//
// The economy's classes must not call these functions in their constructors, because the game isn't
// ready before IdleEconomy::SetupData.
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
  // Save the game, so that the player doesn't lose prizes, new cards and purchases if the system
  // kills the app. SavePurchase waits until no finger touches the screen. That way, it saves only
  // once while the player holds a button to buy level after level.
  virtual void SaveProgress() = 0;
  virtual void SavePurchase() = 0;

  // What the player has bought with real money. A manager lets them earn money for longer while
  // they are away.
  virtual bool IsNoAdsMode() const = 0;
  virtual bool HasManager() = 0;
  virtual bool HasPurchasedNonConsumable(const std::string& id) = 0;
};

}  // namespace Game
