#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/platform/clock.h"
#include "engine/type/json.h"
#include "framework/persistence/save/save_game_manager.h"
#include "game/club/idle_economy.h"
#include "game/economy/economy_host.h"
#include "tests/framework/manager_fixture.h"

namespace tests {

// Stands in for the rest of the game, and logs the economy's calls.
class FakeHost final : public Game::EconomyHost {
 public:
  Brumbold::SaveGameManager& GetSaveGameManager() override { return *save; }
  engine::Ref<Brumbold::DataManagement::MetaDataStorage> GetMetaDataStorage() override {
    return storage;
  }
  void LogResourceSource(const std::string& type, const std::string& id, double amount,
                         const std::string& currency) override;
  void LogResourceSink(const std::string& type, const std::string& id, double amount,
                       const std::string& currency) override;
  void LogIdleUpgrade(const std::string& type, const std::string& areaName,
                      const std::string& upgradeName, int level, double cost) override;
  void LogIdleSelectWorld(int world) override { Log("world " + std::to_string(world)); }
  void LogDesignEvent(const std::vector<std::string>& parameters) override;
  void LogMonetisationEvent(const std::string& eventName) override { Log(eventName); }
  void LogDebugEvent(const std::string& message) override;
  void ShowUpgradeInterstitial() override { Log("interstitial"); }
  void CheckForSocialDialog() override { Log("social"); }
  void SaveProgress() override {}
  void SavePurchase() override { Log("saved"); }
  bool IsNoAdsMode() const override { return false; }
  bool HasManager() override { return hasManager; }
  bool HasPurchasedNonConsumable(const std::string& id) override { return purchases.contains(id); }

  void Log(std::string line) { log.push_back(std::move(line)); }
  std::vector<std::string> TakeLog() { return std::exchange(log, {}); }

  engine::Ref<Brumbold::SaveGameManager> save;
  engine::Ref<Brumbold::DataManagement::MetaDataStorage> storage;
  bool hasManager = false;
  std::set<std::string> purchases;
  std::vector<std::string> log;
};

// An economy with a few rows of tuning data. The south stand and the training area are free, and
// all other areas are locked.
class EconomyFixture : public ManagerFixture {
 public:
  // The balances with which the player starts in the first world.
  static constexpr double initialCurrency = 100;
  static constexpr double initialHardCurrency = 3;

 protected:
  EconomyFixture();

  // Starts the economy again, with what has been saved and the current rows of tuning_.
  void Restart();

  Brumbold::SaveGameManager& GetSave() const { return *host_.save; }

  // Returns the message of the error that the call throws, or an empty text if it throws none.
  static std::string GetError(const std::function<void()>& call);

  engine::SimulatedClock& clock_ =
      static_cast<engine::SimulatedClock&>(engine::Services::Current().Replace<engine::Clock>(
          std::make_unique<engine::SimulatedClock>(engine::DateTime::FromUnixSeconds(1e9))));
  // The rows of the tuning data, by class. Changes take effect with the next Restart.
  engine::Json tuning_;
  FakeHost host_;
  std::unique_ptr<Game::IdleEconomy> economy_;

 private:
  void LoadTuning();

  // The tuning data that `host_` has now. Restart only loads it again after changes, to save time.
  engine::Json loadedTuning_;
};

}  // namespace tests
