#pragma once

#include <string>
#include <vector>

#include "engine/base/ref.h"
#include "framework/persistence/tables/data_storage.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Game {

// What the economy needs of the game around it. IdleGame is one; tests have their own. The time and
// random numbers come from the engine's services.
//
// The economy's classes call it from SetupData on, never while they are constructed.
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

  // A purchase is a moment for an advert, and then for the question whether the player likes the
  // game.
  virtual void ShowUpgradeInterstitial() = 0;
  virtual void CheckForSocialDialog() = 0;
  // What was won, drawn or bought must not be undone by a kill. A press that buys level after level
  // is saved at its end.
  virtual void SaveProgress() = 0;
  virtual void SavePurchase() = 0;

  // What the player has bought in the store.
  virtual bool IsNoAdsMode() const = 0;
  virtual bool HasManager() = 0;
  virtual bool HasPurchasedNonConsumable(const std::string& id) = 0;
};

}  // namespace Game
