#include <limits>

#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/deferred_change.h"
#include "game/economy/earning_rates.h"
#include "game/economy/offline_pay.h"
#include "game/economy/ticket_price.h"
#include "game/economy/wallet.h"
#include "game/rules/areas.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace OfflinePayTests {

using OfflinePayTest = tests::EconomyFixture;
constexpr int firstWorld = 0;
constexpr int firstZone = 0;

TEST(AbsenceTest, MeasuresAbsencesDespiteClockChangesAndReboots) {
  // Each moment consists of the real time, the device's uptime and, if known, the ID of the boot.
  // All times are in seconds.
  struct Case {
    const char* name;
    OfflinePay::Moment left;
    OfflinePay::Moment returned;
    int measured;
    int paid;
  };
  constexpr int maximum = 2 * 60 * 60;
  const double now = 1.7e9;
  const Case cases[] = {
      {"short", {now, 500}, {now + 90, 590.9}, 90, 90},
      {"longer than is paid", {now, 500}, {now + 36000, 36500}, 36000, maximum},
      {"clock set forward", {now, 500}, {now + 1e6, 560}, 60, 60},
      {"clock set back", {now, 500}, {now - 1e6, 560}, 60, 60},
      {"clock set forward at once", {now, 500.2, "a"}, {now + 1e6, 500.9, "a"}, 0, 0},
      {"device restarted", {now, 500}, {now + 3600, 20}, 3600, 3600},
      {"restarted and running for longer", {now, 500, "a"}, {now + 3600, 900, "b"}, 3600, 3600},
      {"same boot", {now, 500, "a"}, {now + 3600, 900, "a"}, 400, 400},
      // A negative time shows the caller that the clock was set back, so that it pays nothing.
      {"restarted and set back", {now, 500}, {now - 3600, 20}, -3600, -3600},
      {"times are damaged", {std::numeric_limits<double>::quiet_NaN(), 1e300}, {now, 20}, 0, 0},
      {"190 years", {now, 500}, {now + 6e9, 20}, std::numeric_limits<int>::max(), maximum}};
  for (const Case& test : cases) {
    const OfflinePay::Absence absence =
        OfflinePay::MeasureAbsence(test.left, test.returned, maximum);
    EXPECT_EQ(absence.measured, test.measured) << test.name;
    EXPECT_EQ(absence.paid, test.paid) << test.name;
  }
}

TEST_F(OfflinePayTest, EstimatedEarningsIncludeAllKindsOfAreas) {
  constexpr int seconds = 10;
  // The south stand has ten seats, and a ticket costs 10 coins. The average match takes 100 seconds
  // and earns twice the ticket price, so each seat earns 0.2 coins per second.
  EXPECT_DOUBLE_EQ(economy_->earningRates->GetEstimatedEarnings(seconds), 20);
  // The west stand has no seats yet.
  economy_->areas->DebugUnlockArea("Area_Stand_W");
  EXPECT_DOUBLE_EQ(economy_->earningRates->GetEstimatedEarnings(seconds), 20);
  // 20 new seats earn 0.2 coins per second each.
  economy_->areaUpgrades->UpgradeMaxNoCost("stand_seats_b2", AreaId::Area_Stand_W, firstWorld,
                                           firstZone);
  EXPECT_DOUBLE_EQ(economy_->earningRates->GetEstimatedEarnings(seconds), 20 + 40);
  // The vendor serves these 20 seats, and earns half a ticket price per seat and match.
  economy_->areas->DebugUnlockArea("Area_Vendor_WB2");
  EXPECT_DOUBLE_EQ(economy_->earningRates->GetEstimatedEarnings(seconds), 20 + 40 + 10);
  // The store earns 600 coins per minute.
  economy_->areas->DebugUnlockArea("Area_Store_W1");
  EXPECT_DOUBLE_EQ(economy_->earningRates->GetEstimatedEarnings(seconds), 20 + 40 + 10 + 100);
}

TEST_F(OfflinePayTest, OnlyStoresEarnMoneyIfTheAverageMatchTimeIsZero) {
  constexpr int seconds = 10;
  economy_->areas->DebugUnlockArea("Area_Stand_W");
  economy_->areaUpgrades->UpgradeMaxNoCost("stand_seats_b2", AreaId::Area_Stand_W, firstWorld,
                                           firstZone);
  economy_->areas->DebugUnlockArea("Area_Vendor_WB2");
  economy_->areas->DebugUnlockArea("Area_Store_W1");
  tuning_["MetaDataStorageIdleGameGlobals"][0]["averageMatchTime"] = 0;
  Restart();
  // The store earns 600 coins per minute.
  EXPECT_DOUBLE_EQ(economy_->earningRates->GetEstimatedEarnings(seconds), 100);
}

TEST_F(OfflinePayTest, EarningsRiseWithWholeMultiplesOfTheOpponentsBaselinePower) {
  constexpr int seconds = 10;
  // The baseline is a power of 100, for which the seats earn 20 coins in this time.
  const std::pair<int, double> cases[] = {{30, 20}, {100, 20}, {299, 40}};
  for (const auto& [power, earnings] : cases) {
    economy_->ticketPrice->SetOpponentPower(power);
    EXPECT_DOUBLE_EQ(economy_->earningRates->GetEstimatedEarnings(seconds), earnings) << power;
  }
}

TEST_F(OfflinePayTest, PaysHalfOfTheEstimatedEarnings) {
  EXPECT_DOUBLE_EQ(economy_->earningRates->GetEstimatedEarnings(10), 20);
  EXPECT_DOUBLE_EQ(economy_->offlinePay->UpdateOfflineEarnings(10)->GetAmount(), 10);
  EXPECT_DOUBLE_EQ(economy_->wallet->GetDeferredCurrency(), 10);
}

TEST_F(OfflinePayTest, AManagerExtendsThePaidOfflineTime) {
  EXPECT_EQ(economy_->offlinePay->GetMaximumOfflineTime(), 7200);
  host_.hasManager = true;
  EXPECT_EQ(economy_->offlinePay->GetMaximumOfflineTime(), 28800);
}

}  // namespace OfflinePayTests
}  // namespace Game
