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
const Income::Source noFan = nullptr;
constexpr const char* noUpgrade = "";

using WalletTest = tests::EconomyFixture;

TEST_F(WalletTest, SavesAndReportsEachChange) {
  using Changes = std::vector<std::pair<double, double>>;
  Changes changes;
  const engine::Subscription subscription = economy_->wallet->CurrencyHasChanged().Subscribe(
      [&](double previous, double current) { changes.emplace_back(previous, current); });
  EXPECT_EQ(economy_->wallet->GetCurrency(), initialCurrency);
  economy_->wallet->SetCurrency(initialCurrency);
  EXPECT_TRUE(changes.empty()) << "The balance is still the same.";
  economy_->wallet->SetCurrency(80);
  // A negative balance becomes 0, and is reported to analytics.
  economy_->wallet->SetCurrency(-5);
  EXPECT_EQ(changes, (Changes{{initialCurrency, 80}, {80, 0}}));
  EXPECT_EQ(host_.TakeLog(),
            Lines{"Currency went negative. Current currency = -5 Previous currency =  80"});
  Restart();
  EXPECT_EQ(economy_->wallet->GetCurrency(), 0);
}

TEST_F(WalletTest, ReportsTheNewBalanceTwiceIfTheOldOneIsUnknown) {
  std::pair<double, double> change;
  const engine::Subscription subscription =
      economy_->wallet->CurrencyHasChanged().Subscribe([&](double previous, double current) {
        change = {previous, current};
      });
  // The wallet reads the saved balance only when somebody asks for it, which hasn't happened yet.
  economy_->wallet->SetCurrency(80);
  EXPECT_EQ(change, std::pair(80.0, 80.0));
}

TEST_F(WalletTest, MoneyStaysFiniteWhateverIsSetOrStored) {
  for (const double bad : {-1.0, infinity, -infinity, std::nan("")}) {
    for (const std::string& key :
         {economy_->keys->GetCurrencyKey(0), economy_->keys->GetDeferredCurrencyKey(0),
          economy_->keys->GetHardCurrencyKey(0), economy_->keys->GetDeferredHardCurrencyKey(0)}) {
      GetSave().SetDouble(key, bad);
    }
    Restart();
    // Try all ways in which a bad amount can reach the balance.
    economy_->wallet->ApplyDeferredCurrencies();
    economy_->wallet->SetCurrency(economy_->wallet->GetCurrency() + bad);
    economy_->wallet->AwardCurrency(bad, "type", "id");
    DeferredCurrencyChange(*economy_->wallet, bad).Release();
    // The sum of two such amounts is too large for a double.
    economy_->wallet->SetCurrency(economy_->wallet->GetCurrency() + 1e308);
    economy_->wallet->SetCurrency(economy_->wallet->GetCurrency() + 1e308);
    EXPECT_TRUE(std::isfinite(economy_->wallet->GetCurrency())) << bad;
    EXPECT_GE(economy_->wallet->GetCurrency(), 0) << bad;
    EXPECT_TRUE(std::isfinite(economy_->wallet->GetHardCurrency())) << bad;
  }
}

TEST_F(WalletTest, PaysLinkedDeferredChangesOnce) {
  // `second` is linked to `first`, so releasing `second` pays both.
  const auto first = std::make_shared<DeferredCurrencyChange>(*economy_->wallet, 100);
  DeferredCurrencyChange second(first, 20);
  second.SetAmount(50);
  EXPECT_EQ(second.GetLinkedAmount(), 100 + 50);
  EXPECT_EQ(economy_->wallet->GetDeferredCurrency(), 100 + 50);
  // A listener may close the popup, which releases the change a second time.
  const engine::Subscription subscription =
      economy_->wallet->CurrencyHasChanged().Subscribe([&](double, double) { second.Release(); });
  second.Release();
  first->Release();
  EXPECT_EQ(economy_->wallet->GetCurrency(), initialCurrency + 100 + 50);
  EXPECT_EQ(economy_->wallet->GetDeferredCurrency(), 0);
}

TEST_F(WalletTest, NextStartPaysUncollectedMoney) {
  const DeferredCurrencyChange coins(*economy_->wallet, 50);
  DeferredHardCurrencyChange gems(*economy_->wallet, 40);
  Restart();
  economy_->wallet->ApplyDeferredCurrencies();
  // Neither of these calls pays the same money again. `gems` belongs to the wallet that existed
  // before the restart, and knows that it is gone.
  economy_->wallet->ApplyDeferredCurrencies();
  gems.Release();
  EXPECT_EQ(economy_->wallet->GetCurrency(), initialCurrency + 50);
  EXPECT_EQ(economy_->wallet->GetHardCurrency(), initialHardCurrency + 40);
}

TEST_F(WalletTest, MergesTheHardCurrencyOfAllWorldsOnce) {
  GetSave().SetDouble(economy_->keys->GetHardCurrencyKey(0), 3);
  GetSave().SetDouble(economy_->keys->GetHardCurrencyKey(1), 10);
  GetSave().SetDouble(economy_->keys->GetHardCurrencyKey(2), 5);
  // The wallet merges the saved balances when it reads the hard currency for the first time.
  EXPECT_EQ(economy_->wallet->GetHardCurrency(), 3 + 10 + 5);
  EXPECT_EQ(GetSave().GetDouble(economy_->keys->GetHardCurrencyKey(1), -1), 0);
  Restart();
  EXPECT_EQ(economy_->wallet->GetHardCurrency(), 3 + 10 + 5);
  EXPECT_EQ(GetSave().GetDouble(economy_->keys->GetHardCurrencyKey(1), -1), 0);
}

TEST_F(WalletTest, AwardsShowUpToFiveFlyingCoins) {
  int coins = 0;
  const engine::Subscription subscription =
      economy_->wallet->ShowSoftCurrencyUIEarnEffect().Subscribe(
          [&](int count, const glm::vec3&) { coins = count; });
  const glm::vec3 position(1, 2, 3);
  // There is one flying coin for each whole coin of an award, but at least one and at most five.
  // An amount of 0 is no award.
  const std::pair<double, int> cases[] = {{0, 0}, {0.5, 1}, {2.9, 2}, {1000, 5}, {1e300, 5}};
  for (const auto& [amount, expected] : cases) {
    coins = 0;
    economy_->wallet->AwardUICurrency(amount, "stores", "Area_Store_W1", position);
    EXPECT_EQ(coins, expected) << amount;
  }
}

TEST_F(WalletTest, ReportsAwardsToAnalyticsUnlessTheyAreZero) {
  const glm::vec3 position(1, 2, 3);
  economy_->wallet->AwardUICurrency(0, "stores", "Area_Store_W1", position);
  economy_->wallet->AwardUICurrency(0.5, "stores", "Area_Store_W1", position);
  EXPECT_EQ(host_.TakeLog(), Lines{"source stores Area_Store_W1 0.5 SoftCurrency"});
}

TEST_F(WalletTest, IncomeRaisesAnEventWithTheNumberAndPriceOfProducts) {
  std::pair<int, double> processed;
  const engine::Subscription subscription = economy_->income->ProductHasProcessed().Subscribe(
      [&](int count, double price, const Income::Source&) {
        processed = {count, price};
      });
  economy_->income->ProcessProduct(250);
  EXPECT_EQ(processed, std::pair(1, 250.0));
  // Each of the store's products costs 600 coins.
  economy_->income->ProcessProduct(AreaId::Area_Store_W1, 3, noFan, noUpgrade);
  EXPECT_EQ(processed, std::pair(3, 600.0));
}

TEST_F(WalletTest, ReportsIncomeWithTheNextPurchase) {
  economy_->income->ProcessProduct(250);
  // Each of the store's products costs 600 coins.
  economy_->income->ProcessProduct(AreaId::Area_Store_W1, 3, noFan, noUpgrade);
  EXPECT_EQ(economy_->wallet->GetCurrency(), initialCurrency + 250 + 3 * 600);
  // The four products, which earned 250 + 3 * 600 coins, are reported together.
  economy_->areas->UnlockArea("Area_Stand_W");
  EXPECT_EQ(host_.TakeLog(), (Lines{"source Product 4 2050 SoftCurrency",
                                    "sink AreaUnlocked Area_Stand_W 50 SoftCurrency",
                                    "interstitial", "unlock_Area_Stand_W", "saved", "social"}));
}

}  // namespace WalletTests
}  // namespace Game
