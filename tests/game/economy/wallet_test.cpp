#include <cmath>
#include <limits>

#include "game/economy/areas.h"
#include "game/economy/deferred_change.h"
#include "game/economy/idle_keys.h"
#include "game/economy/income.h"
#include "game/economy/wallet.h"
#include "game/rules/areas.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace WalletTests {

using Lines = std::vector<std::string>;
constexpr double infinity = std::numeric_limits<double>::infinity();

class WalletTest : public tests::EconomyFixture {
 protected:
  void Follow() {
    heard_ = economy_->wallet->CurrencyHasChanged().Subscribe(
        [this](double previous, double current) { changes_.emplace_back(previous, current); });
  }

  engine::Subscription heard_;
  std::vector<std::pair<double, double>> changes_;
};

TEST_F(WalletTest, SavesAndReportsEachChange) {
  Follow();
  EXPECT_EQ(economy_->wallet->GetCurrency(), 100);
  economy_->wallet->SetCurrency(100);
  EXPECT_TRUE(changes_.empty());
  economy_->wallet->SetCurrency(80);
  economy_->wallet->SetCurrency(-5);
  EXPECT_EQ(changes_, (std::vector<std::pair<double, double>>{{100, 80}, {80, 0}}));
  EXPECT_EQ(host_.TakeLog(),
            Lines{"Currency went negative. Current currency = -5 Previous currency =  80"});
  Restart();
  EXPECT_EQ(economy_->wallet->GetCurrency(), 0);
}

TEST_F(WalletTest, MoneyStaysFiniteWhateverIsSetOrStored) {
  for (const double bad : {-1.0, infinity, -infinity, std::nan("")}) {
    for (const std::string& key :
         {economy_->keys->GetCurrencyKey(0), economy_->keys->GetDeferredCurrencyKey(0),
          economy_->keys->GetHardCurrencyKey(0), economy_->keys->GetDeferredHardCurrencyKey(0)}) {
      GetSave().SetDouble(key, bad);
    }
    Restart();
    economy_->wallet->ApplyDeferredCurrencies();
    economy_->wallet->SetCurrency(economy_->wallet->GetCurrency() + bad);
    economy_->wallet->AwardCurrency(bad, "type", "id");
    DeferredCurrencyChange(*economy_->wallet, bad).Release();
    economy_->wallet->SetCurrency(economy_->wallet->GetCurrency() + 1e308);
    economy_->wallet->SetCurrency(economy_->wallet->GetCurrency() + 1e308);
    EXPECT_TRUE(std::isfinite(economy_->wallet->GetCurrency()) &&
                economy_->wallet->GetCurrency() >= 0)
        << bad;
    EXPECT_TRUE(std::isfinite(economy_->wallet->GetHardCurrency())) << bad;
  }
}

TEST_F(WalletTest, PaysLinkedDeferredChangesOnce) {
  const auto first = std::make_shared<DeferredCurrencyChange>(*economy_->wallet, 100);
  DeferredCurrencyChange second(first, 20);
  second.SetAmount(50);
  EXPECT_EQ(second.GetLinkedAmount(), 150);
  EXPECT_EQ(economy_->wallet->GetDeferredCurrency(), 150);
  // A listener may close the popup, which releases the change a second time.
  const engine::Subscription heard =
      economy_->wallet->CurrencyHasChanged().Subscribe([&](double, double) { second.Release(); });
  second.Release();
  first->Release();
  EXPECT_EQ(economy_->wallet->GetCurrency(), 250);
  EXPECT_EQ(economy_->wallet->GetDeferredCurrency(), 0);
}

TEST_F(WalletTest, NextStartPaysUncollectedMoney) {
  const auto change = std::make_shared<DeferredHardCurrencyChange>(*economy_->wallet, 40);
  const DeferredCurrencyChange soft(*economy_->wallet, 50);
  Restart();
  economy_->wallet->ApplyDeferredCurrencies();
  economy_->wallet->ApplyDeferredCurrencies();
  change->Release();
  EXPECT_EQ(economy_->wallet->GetCurrency(), 150);
  EXPECT_EQ(economy_->wallet->GetHardCurrency(), 43);
}

TEST_F(WalletTest, MergesTheHardCurrencyOfAllWorldsOnce) {
  const double stored[] = {3, 10, 5};
  for (int world = 0; world < 3; ++world) {
    GetSave().SetDouble(economy_->keys->GetHardCurrencyKey(world), stored[world]);
  }
  for (int run = 0; run < 2; ++run) {
    EXPECT_EQ(economy_->wallet->GetHardCurrency(), 18);
    EXPECT_EQ(GetSave().GetDouble("IdleGameManager_HardCurrency_1", -1), 0);
    Restart();
  }
}

TEST_F(WalletTest, AwardsShowUpToFiveFlyingCoins) {
  int coins = 0;
  const engine::Subscription heard = economy_->wallet->ShowSoftCurrencyUIEarnEffect().Subscribe(
      [&](int count, const glm::vec3&) { coins = count; });
  const std::pair<double, int> cases[] = {{0, 0}, {0.5, 1}, {2.9, 2}, {1000, 5}, {1e300, 5}};
  for (const auto& [amount, expected] : cases) {
    coins = 0;
    economy_->wallet->AwardUICurrency(amount, "stores", "Area_Store_W1", {1, 2, 3});
    EXPECT_EQ(coins, expected) << amount;
  }
  EXPECT_EQ(host_.TakeLog().front(), "source stores Area_Store_W1 0.5 SoftCurrency");
}

TEST_F(WalletTest, ReportsIncomeWithTheNextPurchase) {
  std::pair<int, double> processed;
  const engine::Subscription heard = economy_->income->ProductHasProcessed().Subscribe(
      [&](int count, double amount, const Income::Source&) {
        processed = {count, amount};
      });
  economy_->income->ProcessProduct(250);
  EXPECT_EQ(processed, std::pair(1, 250.0));
  economy_->income->ProcessProduct(AreaId::Area_Store_W1, 3, initialiser_, {});
  EXPECT_EQ(processed, std::pair(3, 600.0));
  EXPECT_EQ(economy_->wallet->GetCurrency(), 100 + 250 + 1800);
  economy_->areas->UnlockArea("Area_Stand_W");
  EXPECT_EQ(host_.TakeLog(), (Lines{"source Product 4 2050 SoftCurrency",
                                    "sink AreaUnlocked Area_Stand_W 50 SoftCurrency",
                                    "interstitial", "unlock_Area_Stand_W", "saved"}));
}

}  // namespace WalletTests
}  // namespace Game
