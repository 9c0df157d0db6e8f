#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/idle_keys.h"
#include "game/economy/modifiers.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/rules/areas.h"
#include "tests/game/economy/economy_fixture.h"

namespace Game {
namespace UpgradesTests {

using Lines = std::vector<std::string>;
constexpr AreaId west = AreaId::Area_Stand_W;
constexpr const char* seatsA1 = "stand_seats_a1";
constexpr int firstWorld = 0;
constexpr int firstZone = 0;

class UpgradesTest : public tests::EconomyFixture {
 protected:
  void SetLevel(const char* upgrade, int level) {
    GetSave().SetInt(economy_->keys->GetUpgradeLevelKey(upgrade, west, firstWorld, firstZone),
                     level);
  }
};

TEST_F(UpgradesTest, BuysAnUpgradeWithExactlyItsPrice) {
  // At level 2, the next level costs 30 coins.
  SetLevel(seatsA1, 2);
  economy_->wallet->SetCurrency(29);
  EXPECT_FALSE(economy_->areaUpgrades->CanAffordUpgrade(west, seatsA1));
  EXPECT_EQ(GetError([&] { economy_->areaUpgrades->Upgrade(seatsA1, west); }),
            "Insufficient currency to upgrade: stand_seats_a1: have: 29: require: 30");
  EXPECT_EQ(economy_->wallet->GetCurrency(), 29);
  EXPECT_EQ(economy_->areaUpgrades->GetUpgradeLevel(west, seatsA1), 2);

  economy_->wallet->SetCurrency(30);
  const engine::Subscription subscription =
      economy_->areaUpgrades->AreaUpgradeHasChangedLevel().Subscribe(
          [&](const std::string& upgrade, const std::string& area, int level) {
            host_.Log("changed " + upgrade + " " + area + " " + std::to_string(level));
            EXPECT_EQ(economy_->areaUpgrades->GetUpgradeLevel(west, seatsA1), 3);
          });
  economy_->areaUpgrades->Upgrade(seatsA1, west);
  EXPECT_EQ(economy_->wallet->GetCurrency(), 0);
  // The purchase is reported to analytics, may show an advert (an interstitial), raises the event,
  // and is saved. Then the game may invite the player to its community ("social").
  EXPECT_EQ(host_.TakeLog(), (Lines{"sink Upgrade stand_seats_a1 30 SoftCurrency",
                                    "Upgrade Area_Stand_W stand_seats_a1 3 30", "interstitial",
                                    "changed stand_seats_a1 Area_Stand_W 3", "saved", "social"}));
}

TEST_F(UpgradesTest, LimitsStoredLevelsToExistingOnes) {
  // These seats have the levels 0 to 4.
  const std::pair<int, int> cases[] = {{12, 4}, {-3, 0}, {3, 3}};
  for (const auto& [stored, level] : cases) {
    SetLevel(seatsA1, stored);
    EXPECT_EQ(economy_->areaUpgrades->GetUpgradeLevel(west, seatsA1), level);
    // Level 1 costs ten coins, and each further level ten more. The last level also has a price for
    // the next one, although there is none.
    EXPECT_EQ(economy_->areaUpgrades->GetUpgradeCost(west, seatsA1, firstWorld, firstZone),
              10 * (level + 1));
  }
}

TEST_F(UpgradesTest, ReportsAGainEvenAtTheLastLevel) {
  // These seats have the levels 0 to 4, and each level adds ten seats.
  for (const int stored : {12, -3, 3}) {
    SetLevel(seatsA1, stored);
    EXPECT_EQ(economy_->areaValues->GetNextLevelUpgradeMiscGain(west, seatsA1), 10) << stored;
  }
}

TEST_F(UpgradesTest, BlocksOfSeatsOpenInOrder) {
  EXPECT_TRUE(economy_->areaUpgrades->CanUnlockAreaUpgrade(west, seatsA1));
  EXPECT_FALSE(economy_->areaUpgrades->CanUnlockAreaUpgrade(west, "stand_seats_a2"));
  SetLevel(seatsA1, 1);
  EXPECT_TRUE(economy_->areaUpgrades->CanUnlockAreaUpgrade(west, "stand_seats_a2"));
  // This block follows stand_seats_b1, which hasn't been built.
  EXPECT_FALSE(economy_->areaUpgrades->CanUnlockAreaUpgrade(west, "stand_seats_b2"));
}

TEST_F(UpgradesTest, UpgradeTypeFollowsTheLastLevelsTotals) {
  // The type is the first of capacity, rate and value that the upgrade changes. Capacities are
  // whole numbers, so 0.4 counts as 0. Rates can be negative, because some upgrades reduce a time.
  // The price of an upgrade is multiplied by the cost modifier of its type.
  engine::Json& store = tuning_["MetaDataStorageIdleAreasController"][3];
  store["capacityCostModifier"] = 2;
  store["rateCostModifier"] = 3;
  store["valueCostModifier"] = 4;
  struct Case {
    const char* upgrade;
    double totalCapacity;
    double totalRate;
    double totalValue;
    UpgradeType type;
    double costModifier;
  };
  const Case cases[] = {{"everything", 1, 1, 1, UpgradeType::Capacity, 2},
                        {"huge capacity", 1e30, 0, 0, UpgradeType::Capacity, 2},
                        {"fractions", 0.4, 0.4, 1, UpgradeType::Rate, 3},
                        {"negative rate", 0.4, -10, 1, UpgradeType::Rate, 3},
                        {"value", 0, 0, 1, UpgradeType::Value, 4},
                        {"nothing", 0, 0, 0, UpgradeType::Misc, 1}};
  // For each case, add an upgrade with two levels to the store.
  engine::Json& levels = tuning_["MetaDataStorageIdleBaseballAreaWestStores"];
  for (const Case& test : cases) {
    store["upgrades"].push_back(test.upgrade);
    levels.push_back({{"itemId", test.upgrade}, {"isActiveLevel", true}, {"cost", 5}});
    levels.push_back({{"itemId", test.upgrade},
                      {"isActiveLevel", true},
                      {"totalAmount", test.totalCapacity},
                      {"totalRate", test.totalRate},
                      {"totalValue", test.totalValue}});
  }
  Restart();
  for (const Case& test : cases) {
    constexpr AreaId area = AreaId::Area_Store_W1;
    EXPECT_EQ(economy_->areaUpgrades->GetUpgradeType(area, test.upgrade), test.type)
        << test.upgrade;
    EXPECT_EQ(economy_->areaUpgrades->GetUpgradeCost(area, test.upgrade, firstWorld, firstZone),
              5 * test.costModifier)
        << test.upgrade;
  }
}

TEST_F(UpgradesTest, SumsUpTheUpgradesOfAnArea) {
  SetLevel(seatsA1, 4);
  SetLevel("stand_seats_a2", 3);
  // For a stand, this total is the number of seats. Each level adds ten.
  EXPECT_EQ(economy_->areaValues->GetAreaTotalMisc(west), (4 + 3) * 10);
  EXPECT_EQ(economy_->areaValues->GetNumberOfUpgradesBuilt(west), 2);
  // The maximum levels of the four upgrades are 4, 6, 2 and 2.
  EXPECT_FLOAT_EQ(economy_->areaValues->GetAreaUpgradeCompletionPercentage(west),
                  (4 + 3) / (4 + 6 + 2 + 2.0F));
}

TEST_F(UpgradesTest, ProductValueIsTheAreasBaseValueAndWhatUpgradesAdd) {
  constexpr AreaId store = AreaId::Area_Store_W1;
  // The store's products have a base value of 600, and fully upgraded staff adds 60.
  economy_->areaUpgrades->UpgradeMaxNoCost("store_staff", store, firstWorld, firstZone);
  EXPECT_EQ(economy_->areaValues->GetUpgradeProductValue(store, "store_staff"), 60);
  EXPECT_EQ(economy_->areaValues->GetAreaProductValue(store), 600 + 60);
  // Vendors have no upgrades, so only their base value of 7 counts.
  EXPECT_EQ(economy_->areaValues->GetAreaProductValue(AreaId::Area_Vendor_WB2), 7);
}

TEST_F(UpgradesTest, BuysHardCurrencyItemsUpToTheirLastLevel) {
  const HardCurrencyItems::Item item = economy_->tuning->GetHardCurrencyItemList()[0];
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyMultiplier("walkspeed"), 1);
  // The item has only two levels. The upgrade to the second one costs 2 gems.
  economy_->hardCurrencyItems->UpgradeHardCurrencyItem(item);
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyMultiplier("walkspeed"), 1.5);
  EXPECT_EQ(economy_->wallet->GetHardCurrency(), initialHardCurrency - 2);
  EXPECT_THROW(economy_->hardCurrencyItems->UpgradeHardCurrencyItem(item),
               engine::InvalidOperationError);
  EXPECT_EQ(economy_->wallet->GetHardCurrency(), initialHardCurrency - 2);
}

TEST_F(UpgradesTest, TooHighSavedLevelOfAnItemCountsAsItsLastLevel) {
  const HardCurrencyItems::Item item = economy_->tuning->GetHardCurrencyItemList()[0];
  GetSave().SetInt(economy_->keys->GetHardCurrencyItemLevelKey(*item), 7);
  // At its last level, the item multiplies the speed by 1.5 and adds 4.
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyMultiplier("walkspeed"), 1.5);
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyOffset("walkspeed"), 4);
}

TEST_F(UpgradesTest, HardCurrencyItemsModifyTheValuesTheyName) {
  const engine::Json levels = {{{"multiplier", 2}}};
  tuning_["MetaDataStorageIdleHardCurrencyItem"] = {
      {{"id", "a"}, {"type1Id", "walkspeed"}, {"type2Id", "walkspeed"}, {"levelList", levels}},
      {{"id", "b"}, {"type1Upgrade", "InputRate"}, {"type1Id", "pace"}, {"levelList", levels}},
      {{"id", "c"}, {"type2Modifier", "ProductValue"}, {"levelList", levels}}};
  Restart();
  // Both effects of the first item change the speed.
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyMultiplier("walkspeed"), 2 * 2);
  // Item b names an upgrade in type1Upgrade, so its type1Id is ignored.
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyMultiplier("pace"), 1);
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyRateMultiplier(IdleUpgrade::InputRate), 2);
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyValueMultiplier(IdleUpgrade::Product), 2);
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyCostMultiplier(IdleUpgrade::Product), 1);
}

TEST_F(UpgradesTest, MissingModifiersThrow) {
  EXPECT_THROW(economy_->modifiers->GetWorldRateMuliplier(IdleUpgrade::Product, 0),
               engine::InvalidOperationError);
  EXPECT_THROW(economy_->modifiers->GetValueModifier(IdleUpgrade::InputRate),
               engine::NotImplementedError);
}

TEST_F(UpgradesTest, ZonesModifyNothingIfThereIsOnlyOne) {
  EXPECT_EQ(economy_->modifiers->GetZoneCostMuliplier(IdleUpgrade::Product, 0), 1);
}

}  // namespace UpgradesTests
}  // namespace Game
