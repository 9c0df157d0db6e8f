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
constexpr const char* seats = "stand_seats_a1";

class UpgradesTest : public tests::EconomyFixture {
 protected:
  void SetLevel(const char* upgrade, int level) {
    GetSave().SetInt(economy_->keys->GetUpgradeLevelKey(upgrade, west, 0, 0), level);
  }
};

TEST_F(UpgradesTest, BuysAnUpgradeWithExactlyItsPrice) {
  SetLevel(seats, 2);
  economy_->wallet->SetCurrency(29);
  EXPECT_FALSE(economy_->areaUpgrades->CanAffordUpgrade(west, seats));
  EXPECT_EQ(GetError([&] { economy_->areaUpgrades->Upgrade(seats, west); }),
            "Insufficient currency to upgrade: stand_seats_a1: have: 29: require: 30");
  EXPECT_EQ(economy_->wallet->GetCurrency(), 29);
  EXPECT_EQ(economy_->areaUpgrades->GetUpgradeLevel(west, seats, 0, 0), 2);

  economy_->wallet->SetCurrency(30);
  const engine::Subscription heard = economy_->areaUpgrades->AreaUpgradeHasChangedLevel().Subscribe(
      [&](const std::string& upgrade, const std::string& area, int level) {
        host_.Log("changed " + upgrade + " " + area + " " + std::to_string(level));
        EXPECT_EQ(economy_->areaUpgrades->GetUpgradeLevel(west, seats, 0, 0), 3);
      });
  economy_->areaUpgrades->Upgrade(seats, west);
  EXPECT_EQ(economy_->wallet->GetCurrency(), 0);
  EXPECT_EQ(host_.TakeLog(), (Lines{"sink Upgrade stand_seats_a1 30 SoftCurrency",
                                    "Upgrade Area_Stand_W stand_seats_a1 3 30", "interstitial",
                                    "changed stand_seats_a1 Area_Stand_W 3", "saved", "social"}));
}

TEST_F(UpgradesTest, LimitsStoredLevelsToExistingOnes) {
  const std::pair<int, int> cases[] = {{12, 4}, {-3, 0}, {3, 3}};
  for (const auto& [stored, read] : cases) {
    SetLevel(seats, stored);
    EXPECT_EQ(economy_->areaUpgrades->GetUpgradeLevel(west, seats, 0, 0), read);
    EXPECT_EQ(economy_->areaUpgrades->GetUpgradeCost(west, seats, 0, 0), 10 * (read + 1));
  }
  EXPECT_THROW(economy_->areaUpgrades->GetUpgradeLevel(west, "stairs", 0, 0),
               engine::KeyNotFoundError);
}

TEST_F(UpgradesTest, BlocksOfSeatsOpenInOrder) {
  EXPECT_TRUE(economy_->areaUpgrades->CanUnlockAreaUpgrade(west, seats));
  EXPECT_FALSE(economy_->areaUpgrades->CanUnlockAreaUpgrade(west, "stand_seats_a2"));
  SetLevel(seats, 1);
  EXPECT_TRUE(economy_->areaUpgrades->CanUnlockAreaUpgrade(west, "stand_seats_a2"));
  EXPECT_FALSE(economy_->areaUpgrades->CanUnlockAreaUpgrade(west, "stand_seats_b2"));
}

TEST_F(UpgradesTest, UpgradeTypeFollowsTheLastLevelsTotals) {
  struct Case {
    double capacity;
    double rate;
    double value;
    UpgradeType type;
    double factor;
  };
  const Case cases[] = {{1, 1, 1, UpgradeType::Capacity, 2}, {0.4, 0.4, 1, UpgradeType::Rate, 3},
                        {0.4, -10, 1, UpgradeType::Rate, 3}, {1e30, 0, 0, UpgradeType::Capacity, 2},
                        {0, 0, 1, UpgradeType::Value, 4},    {0, 0, 0, UpgradeType::Misc, 1}};
  engine::Json& store = tuning_["MetaDataStorageIdleAreasController"][3];
  store["capacityCostModifier"] = 2;
  store["rateCostModifier"] = 3;
  store["valueCostModifier"] = 4;
  engine::Json& last = tuning_["MetaDataStorageIdleBaseballAreaWestStores"][1];
  for (const Case& test : cases) {
    last["totalAmount"] = test.capacity;
    last["totalRate"] = test.rate;
    last["totalValue"] = test.value;
    Restart();
    EXPECT_EQ(economy_->areaUpgrades->GetUpgradeType(AreaId::Area_Store_W1, "store_staff"),
              test.type);
    EXPECT_EQ(economy_->areaUpgrades->GetUpgradeCost(AreaId::Area_Store_W1, "store_staff", 0, 0),
              5 * test.factor);
  }
}

TEST_F(UpgradesTest, SumsUpTheGainsOfAnArea) {
  SetLevel(seats, 4);
  SetLevel("stand_seats_a2", 3);
  EXPECT_EQ(economy_->areaValues->GetAreaTotalMisc(west), 70);
  EXPECT_EQ(economy_->areaValues->GetNumberOfUpgradesBuilt(west), 2);
  EXPECT_FLOAT_EQ(economy_->areaValues->GetAreaUpgradeCompletionPercentage(west), 0.5);
  // At the last level, there is no next gain, so the gain of the last level is returned.
  EXPECT_EQ(economy_->areaValues->GetNextLevelUpgradeMiscGain(west, seats), 10);
  EXPECT_EQ(economy_->areaValues->GetAreaProductValue(AreaId::Area_Vendor_WB2), 7);
  economy_->areaUpgrades->UpgradeMaxNoCost("store_staff", AreaId::Area_Store_W1, 0, 0);
  EXPECT_EQ(economy_->areaValues->GetAreaProductValue(AreaId::Area_Store_W1), 660);
  EXPECT_EQ(
      economy_->areaValues->GetAreaProductValue(AreaId::Area_Store_W1),
      600 + economy_->areaValues->GetUpgradeProductValue(AreaId::Area_Store_W1, "store_staff"));
}

TEST_F(UpgradesTest, BuysHardCurrencyItemsAndLimitsTheirLevel) {
  const HardCurrencyItems::Item item = economy_->tuning->GetHardCurrencyItemList()[0];
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyMultiplier("walkspeed"), 1);
  economy_->hardCurrencyItems->UpgradeHardCurrencyItem(item);
  EXPECT_EQ(economy_->wallet->GetHardCurrency(), 1);
  EXPECT_THROW(economy_->hardCurrencyItems->UpgradeHardCurrencyItem(item),
               engine::InvalidOperationError);
  EXPECT_EQ(economy_->wallet->GetHardCurrency(), 1);
  GetSave().SetInt(economy_->keys->GetHardCurrencyItemLevelKey(*item), 7);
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
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyMultiplier("walkspeed"), 4);
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyMultiplier("pace"), 1);
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyRateMultiplier(IdleUpgrade::InputRate), 2);
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyValueMultiplier(IdleUpgrade::Product), 2);
  EXPECT_EQ(economy_->modifiers->GetHardCurrencyCostMultiplier(IdleUpgrade::Product), 1);
  EXPECT_EQ(economy_->modifiers->GetZoneCostMuliplier(IdleUpgrade::Product, 0), 1);
  EXPECT_THROW(economy_->modifiers->GetWorldRateMuliplier(IdleUpgrade::Product, 0),
               engine::InvalidOperationError);
  EXPECT_THROW(economy_->modifiers->GetValueModifier(IdleUpgrade::InputRate),
               engine::NotImplementedError);
}

}  // namespace UpgradesTests
}  // namespace Game
