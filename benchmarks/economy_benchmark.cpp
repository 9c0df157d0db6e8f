/*
 * Times purchases of upgrade levels and an estimate of earnings in IdleEconomy. SilentHost
 * supplies the save manager and the tuning data, and its other methods do nothing or return false,
 * so that logging, dialogs and saving don't add to the times. The benchmarks that use the economy
 * create the application, the host and the economy in this order, and call SetupData before they
 * touch the wallet, the areas or the rates.
 */
#include <benchmark/benchmark.h>
#include <string>
#include <unordered_map>

#include "engine/assets/resource_library.h"
#include "engine/base/object_heap.h"
#include "engine/run/application.h"
#include "framework/persistence/save/save_game_manager.h"
#include "game/club/idle_economy.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/earning_rates.h"
#include "game/economy/economy_host.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/rules/areas.h"
#include "game/rules/tuning_storage.h"

// BuyLevels buys 10,000 upgrade levels with the shipped tuning data. Compare it with BuyLevelsBare,
// which only calculates the money and updates two map entries for each purchase.
namespace Game {
namespace {

// With 50 levels between resets, this makes 200 rounds in each iteration.
constexpr int purchaseCount = 10'000;
constexpr int levelCount = 50;
const std::string seats = "stand_seats_a1";

class SilentHost final : public EconomyHost {
 public:
  Brumbold::SaveGameManager& GetSaveGameManager() override { return *save_; }
  engine::Ref<Brumbold::DataManagement::MetaDataStorage> GetMetaDataStorage() override {
    return engine::GetService<engine::ResourceLibrary>().Load<MetaDataStorageIdle>(
        "data_game_tuning");
  }
  void LogResourceSource(const std::string&, const std::string&, double,
                         const std::string&) override {}
  void LogResourceSink(const std::string&, const std::string&, double,
                       const std::string&) override {}
  void LogIdleUpgrade(const std::string&, const std::string&, const std::string&, int,
                      double) override {}
  void LogIdleSelectWorld(int) override {}
  void LogDesignEvent(const std::vector<std::string>&) override {}
  void LogMonetisationEvent(const std::string&) override {}
  void LogDebugEvent(const std::string&) override {}
  void ShowUpgradeInterstitial() override {}
  void CheckForSocialDialog() override {}
  void SaveProgress() override {}
  void SavePurchase() override {}
  bool IsNoAdsMode() const override { return false; }
  bool HasManager() override { return false; }
  bool HasPurchasedNonConsumable(const std::string&) override { return false; }

 private:
  // The host keeps this reference for its whole life, because GetSaveGameManager hands out a plain
  // reference to the object.
  engine::Ref<Brumbold::SaveGameManager> save_ =
      engine::GetService<engine::ObjectHeap>().Create<Brumbold::SaveGameManager>();
};

void BuyLevels(benchmark::State& state) {
  // Declared first so that it is destroyed last, after the economy and the host.
  const engine::Application application;
  SilentHost host;
  IdleEconomy economy(host);
  economy.SetupData();
  for (auto _ : state) {
    // Fills the wallet again, so that an iteration doesn't start with what the previous one left
    // over.
    economy.wallet->SetCurrency(1e12);
    for (int purchase = 0; purchase < purchaseCount; ++purchase) {
      // Resets at purchases 0, 50, 100 and so on up to 9950. The reset at 0 also removes the
      // levels that the previous iteration bought, so all iterations do the same work.
      if (purchase % levelCount == 0) {
        economy.areaUpgrades->ResetUpgrade(AreaId::Area_Stand_S, seats);
      }
      economy.areaUpgrades->Upgrade(seats, AreaId::Area_Stand_S);
    }
  }
}
BENCHMARK(BuyLevels)->Unit(benchmark::kMillisecond);

void BuyLevelsBare(benchmark::State& state) {
  std::unordered_map<std::string, double> entries;
  for (auto _ : state) {
    double money = 1e12;
    for (int purchase = 0; purchase < purchaseCount; ++purchase) {
      const int level = purchase % levelCount;
      // The price rises from 15 to 750 within a round. A round costs 19,125 and the 200 rounds
      // cost 3,825,000, so the money stays far above zero.
      money -= 15.0 * (level + 1);
      // Both keys have the same text each time, so the map never holds more than two entries. They
      // are still put together anew for each purchase, so the time includes building and hashing
      // the strings.
      entries["IdleGameManager_SoftCurrency_" + std::to_string(0)] = money;
      entries["IdleGameManager_Area_Stand_S_" + seats + "_" + std::to_string(0) + "_0"] = level;
    }
    benchmark::DoNotOptimize(entries);
  }
}
BENCHMARK(BuyLevelsBare)->Unit(benchmark::kMillisecond);

void EstimateEarnings(benchmark::State& state) {
  const engine::Application application;
  SilentHost host;
  IdleEconomy economy(host);
  economy.SetupData();
  // Unlocks all areas in the tuning list before the timing starts, so that the estimate has to
  // deal with all of them. DebugUnlockArea takes the name of the area's enumerator, not its value.
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area :
       economy.tuning->GetAreaControllerList()) {
    economy.areas->DebugUnlockArea(engine::GetEnumerationName(area->areaId));
  }
  for (auto _ : state) {
    // Nothing changes between the iterations, so a result that the economy remembers would make
    // this faster than a first estimate.
    benchmark::DoNotOptimize(economy.earningRates->GetEstimatedEarnings(60));
  }
}
BENCHMARK(EstimateEarnings)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Game
