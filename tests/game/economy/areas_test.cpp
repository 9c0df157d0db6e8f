#include "game/economy/areas.h"
#include "game/economy/idle_keys.h"
#include "game/economy/special_offers.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/rules/areas.h"
#include "game/rules/store_type.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace AreasTests {

class AreasTest : public tests::EconomyFixture {
 protected:
  void SetLevel(AreaId area, const char* upgrade, int level) {
    GetSave().SetInt(
        economy_->keys->GetUpgradeLevelKey(upgrade, area, economy_->worlds->GetWorld(), 0), level);
  }
  // Adds a special offer that contains the west stand, 25 coins and 2 gems.
  void AddOfferForWestStand() {
    tuning_["MetaDataStorageIdleSpecialOffer"] = {{{"id", "starter"},
                                                   {"iap", "com.starter"},
                                                   {"unlockArea", "Area_Stand_W"},
                                                   {"currency", 25},
                                                   {"hardCurrency", 2}}};
    Restart();
  }
};

TEST_F(AreasTest, AnAreaNeedsMoneyAndItsRequiredSeats) {
  struct Case {
    const char* area;
    double money;
    bool isWestStandOpen;
    std::string builtSeats;
    AreaUnlockState state;
  };
  const std::string a2 = "stand_seats_a2";
  const std::string b2 = "stand_seats_b2";
  // The west stand costs 50 coins, the store 60 and the vendor 20. In the west stand, the store
  // needs the seats a2, and the vendor b2. The last two areas aren't in the tuning data, so no
  // amount of money is enough for them.
  const Case cases[] = {{"Area_Stand_W", 49, false, "", AreaUnlockState::TooExpensive},
                        {"Area_Stand_W", 50, false, "", AreaUnlockState::CanUnlock},
                        {"Area_Store_W1", 99, false, a2, AreaUnlockState::PreviousLocked},
                        {"Area_Store_W1", 99, true, b2, AreaUnlockState::PreviousLocked},
                        {"Area_Store_W1", 59, true, a2, AreaUnlockState::TooExpensive},
                        {"Area_Store_W1", 60, true, a2, AreaUnlockState::CanUnlock},
                        {"Area_Vendor_WB2", 99, false, b2, AreaUnlockState::PreviousLocked},
                        {"Area_Vendor_WB2", 99, true, a2, AreaUnlockState::PreviousLocked},
                        {"Area_Vendor_WB2", 99, true, b2, AreaUnlockState::CanUnlock},
                        {"Area_Vendor_NA1", 99, true, b2, AreaUnlockState::TooExpensive},
                        {"nowhere", 99, true, b2, AreaUnlockState::TooExpensive}};
  // Each world has its own unlocked areas and seats.
  for (const int world : {0, 1}) {
    economy_->worlds->SelectWorld(world);
    for (const Case& test : cases) {
      economy_->wallet->SetCurrency(test.money);
      GetSave().SetBoolean(economy_->keys->GetAreaUnlockedKey("Area_Stand_W", world),
                           test.isWestStandOpen);
      for (const std::string& seats : {a2, b2}) {
        SetLevel(AreaId::Area_Stand_W, seats.c_str(), seats == test.builtSeats ? 1 : 0);
      }
      EXPECT_EQ(economy_->areas->CanUnlockArea(test.area), test.state)
          << test.area << " with " << test.money << " coins";
    }
  }
}

TEST_F(AreasTest, CanCheckOnlyWhetherAllEarlierAreasAreUnlocked) {
  constexpr bool onlyCheckOrder = true;
  economy_->wallet->SetCurrency(0);
  // Only the free south stand comes before the west stand. The training area comes after both.
  EXPECT_EQ(economy_->areas->CanUnlockArea("Area_Stand_W", onlyCheckOrder),
            AreaUnlockState::CanUnlock);
  EXPECT_EQ(economy_->areas->CanUnlockArea("Area_Training_01", onlyCheckOrder),
            AreaUnlockState::PreviousLocked);
}

TEST_F(AreasTest, PaysForAnAreaOnce) {
  economy_->wallet->SetCurrency(49);
  EXPECT_EQ(GetError([&] { economy_->areas->UnlockArea("Area_Stand_W"); }),
            "Insufficient currency to unlock area: Area_Stand_W: have: 49: require: 50");
  EXPECT_FALSE(economy_->areas->GetAreaUnlocked("Area_Stand_W"));
  economy_->wallet->SetCurrency(120);
  std::vector<std::string> unlocked;
  const engine::Subscription subscription = economy_->areas->AreaHasUnlocked().Subscribe(
      [&](const std::string& area) { unlocked.push_back(area); });
  economy_->areas->UnlockArea("Area_Stand_W");
  // The south stand is free, so it has been unlocked from the start.
  for (const std::string area : {"Area_Stand_W", "Area_Stand_S"}) {
    EXPECT_EQ(GetError([&] { economy_->areas->UnlockArea(area); }),
              "Area " + area + " is already unlocked");
  }
  EXPECT_EQ(economy_->wallet->GetCurrency(), 120 - 50);
  EXPECT_EQ(unlocked, std::vector<std::string>{"Area_Stand_W"});
}

TEST_F(AreasTest, AnUnlockedVendorCannotWorkWithoutTheirSeats) {
  economy_->areas->DebugUnlockArea("Area_Stand_W");
  economy_->areas->DebugUnlockArea("Area_Vendor_WB2");
  // The overload for names ignores the seats, and the one for AreaId requires them.
  EXPECT_TRUE(economy_->areas->GetAreaUnlocked("Area_Vendor_WB2"));
  EXPECT_FALSE(economy_->areas->GetAreaUnlocked(AreaId::Area_Vendor_WB2));
  SetLevel(AreaId::Area_Stand_W, "stand_seats_b2", 1);
  EXPECT_TRUE(economy_->areas->GetAreaUnlocked(AreaId::Area_Vendor_WB2));
}

TEST_F(AreasTest, NextAndPreviousAreaSkipLockedAreasAndWrapAround) {
  economy_->areas->DebugUnlockArea("Area_Stand_W");
  economy_->areas->DebugUnlockArea("Area_Vendor_WB2");
  SetLevel(AreaId::Area_Stand_W, "stand_seats_b2", 1);
  // The order is: south stand, west stand, vendor, store (still locked), training area.
  EXPECT_EQ(economy_->areas->GetNextArea(AreaId::Area_Stand_W), AreaId::Area_Vendor_WB2);
  EXPECT_EQ(economy_->areas->GetNextArea(AreaId::Area_Vendor_WB2), AreaId::Area_Training_01);
  EXPECT_EQ(economy_->areas->GetNextArea(AreaId::Area_Training_01), AreaId::Area_Stand_S);
  EXPECT_EQ(economy_->areas->GetPreviousArea(AreaId::Area_Stand_S), AreaId::Area_Training_01);
  // A locked area has no neighbours.
  EXPECT_THROW(economy_->areas->GetNextArea(AreaId::Area_Store_W1), engine::Error);
}

TEST_F(AreasTest, StoresSellFoodUntilAnotherTypeIsChosen) {
  EXPECT_EQ(economy_->areas->GetAreaCustomType("Area_Store_W1"), StoreType::Food01);
  // Neither of these is a valid type of store.
  for (const char* damaged : {"Sausages", "99"}) {
    GetSave().SetString(economy_->keys->GetAreaCustomTypeKey("Area_Store_W1", 0), damaged);
    EXPECT_EQ(economy_->areas->GetAreaCustomType("Area_Store_W1"), StoreType::Food01);
  }
  economy_->areas->SetAreaCustomType("Area_Store_W1", StoreType::Kit02);
  EXPECT_EQ(economy_->areas->GetAreaCustomType("Area_Store_W1"), StoreType::Kit02);
}

TEST_F(AreasTest, SpecialOfferUnlocksItsAreaPermanently) {
  AddOfferForWestStand();
  // The player has enough coins for this area, but only the offer unlocks it.
  EXPECT_EQ(economy_->areas->CanUnlockArea("Area_Stand_W"), AreaUnlockState::PreviousLocked);
  EXPECT_THROW(economy_->areas->UnlockArea("Area_Stand_W"), engine::InvalidOperationError);
  economy_->specialOffers->SpecialOfferPurchased(economy_->tuning->GetSpecialOfferAreaList()[0]);
  // The offer also contains 25 coins and 2 gems.
  EXPECT_EQ(economy_->wallet->GetCurrency(), initialCurrency + 25);
  EXPECT_EQ(economy_->wallet->GetHardCurrency(), initialHardCurrency + 2);
  Restart();
  EXPECT_TRUE(economy_->areas->GetAreaUnlocked(AreaId::Area_Stand_W));
}

TEST_F(AreasTest, AppStoreRemembersASpecialOfferThatTheSavedGameHasLost) {
  AddOfferForWestStand();
  economy_->specialOffers->SpecialOfferPurchased(economy_->tuning->GetSpecialOfferAreaList()[0]);
  GetSave().DeleteKey("IdleGameManager_PurchasedSpecialOffer");
  Restart();
  EXPECT_FALSE(economy_->areas->GetAreaUnlocked(AreaId::Area_Stand_W));
  // The app store still lists the offer among the player's purchases.
  host_.purchases = {"com.starter"};
  EXPECT_TRUE(economy_->areas->GetAreaUnlocked(AreaId::Area_Stand_W));
}

}  // namespace AreasTests
}  // namespace Game
