#include "engine/ui/controls/toggle.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
#include "game/idle/boosts.h"
#include "game/idle/menus.h"
#include "game/menus/stadium/activity_area_menu.h"
#include "game/menus/stadium/iap_upgrades_menu.h"
#include "game/menus/stadium/management_menu.h"
#include "game/menus/stadium/prestige_menu.h"
#include "game/rules/areas.h"
#include "game/rules/store_type.h"
#include "tests/game/menus/club_menu_fixture.h"

namespace Game {
namespace PurchaseMenusTests {

class PurchaseMenusTest : public tests::ClubMenuFixture {
 protected:
  static void Touch(Brumbold::Ui::BrumboldButton& button) {
    engine::PointerEventData finger;
    button.OnPointerEnter(finger);
    button.OnPointerDown(finger);
  }
  static void Lift(Brumbold::Ui::BrumboldButton& button) {
    engine::PointerEventData finger;
    button.OnPointerUp(finger);
  }
  static void Tap(Brumbold::Ui::BrumboldButton& button) {
    Touch(button);
    Lift(button);
  }
  // Opens the menu with the building's upgrades.
  ActivityAreaMenu& OpenArea(AreaId area) {
    const auto menu = game_->menus->OpenPanel(area).As<ActivityAreaMenu>();
    RunSeconds(0.5);
    return *menu;
  }
  void UpgradeForFree(AreaId area, const std::string& upgrade) const {
    game_->areaUpgrades->UpgradeNoCost(upgrade, area, game_->worlds->GetWorld(),
                                       game_->zones->GetZone());
  }
};

class ManagementMenuTest : public PurchaseMenusTest {
 protected:
  using UpgradeState = UpgradeCell::UpgradeState;

  ManagementMenuTest() : menu_(Open<ManagementMenu>("Management")) {}

  // Returns the area's row on the current tab.
  ManagementCell& GetRow(AreaId area) const {
    for (const auto& row : menu_.GetUpgradeCells()) {
      if (row.As<ManagementCell>()->GetAreaId() == area) {
        return *row.As<ManagementCell>();
      }
    }
    throw engine::ArgumentError("No row for " + engine::GetEnumerationName(area));
  }
  void SetMoney(double money) const {
    game_->wallet->SetCurrency(money);
    menu_.Refresh();
  }

  ManagementMenu& menu_;
};

TEST_F(ManagementMenuTest, RowsShowWhetherThePlayerCanBuyTheirAreas) {
  const double price = game_->areas->GetAreaUnlockCost("Area_Stand_W");
  SetMoney(price - 1);
  EXPECT_EQ(GetRow(AreaId::Area_Stand_S).GetState(), UpgradeState::maxedOut)
      << "The player owns this stand from the start.";
  EXPECT_EQ(GetRow(AreaId::Area_Stand_W).GetState(), UpgradeState::cantafford);
  SetMoney(price);
  EXPECT_EQ(GetRow(AreaId::Area_Stand_W).GetState(), UpgradeState::upgradeable);

  // The last vendor works in a stand that has not been built yet.
  menu_.SetToggle(DepartmentId::Food);
  EXPECT_EQ(menu_.GetUpgradeCells().back()->GetState(), UpgradeState::locked);
}

TEST_F(ManagementMenuTest, DoesNotSellAnAreaThatIsTooExpensive) {
  SetMoney(game_->areas->GetAreaUnlockCost("Area_Stand_W") - 1);
  Tap(*GetRow(AreaId::Area_Stand_W).buyButton);
  EXPECT_FALSE(game_->areas->GetAreaUnlocked(AreaId::Area_Stand_W));
}

TEST_F(ManagementMenuTest, SellsAnAreaOnceAfterChangesOfTheTab) {
  const double price = game_->areas->GetAreaUnlockCost("Area_Stand_W");
  // The tabs share their rows. A row must not connect its button again each time it is reused.
  menu_.SetToggle(DepartmentId::Food);
  menu_.SetToggle(DepartmentId::Stands);
  SetMoney(price * 2);
  Tap(*GetRow(AreaId::Area_Stand_W).buyButton);
  EXPECT_TRUE(game_->areas->GetAreaUnlocked(AreaId::Area_Stand_W));
  EXPECT_EQ(game_->wallet->GetCurrency(), price);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(ManagementMenuTest, MarksTheTabsOnWhichThePlayerCanBuySomething) {
  game_->scene->GetBuildingsController().As<tests::FakeStadium>()->affordable = DepartmentId::Food;
  menu_.Refresh();
  EXPECT_TRUE(IsShown("Tabs/Food/New"));
  EXPECT_FALSE(IsShown("Tabs/Stands/New"));
}

TEST_F(ManagementMenuTest, SetToggleMessageSelectsATab) {
  const auto foodTab = Find("Tabs/Food")->GetComponent<engine::Toggle>();
  EXPECT_FALSE(foodTab->IsOn());
  menu_.GetSceneObject()->SendMessage("SetToggle", "Food");
  EXPECT_TRUE(foodTab->IsOn());
}

TEST_F(ManagementMenuTest, ScrollToMessageScrollsToAnArea) {
  menu_.SetToggle(DepartmentId::Food);
  const auto rows = Find("List/Cells")->GetTransform().As<engine::RectTransform>();
  rows->SetAnchoredPosition({0, 900});
  menu_.GetSceneObject()->SendMessage("ScrollTo", "Area_Vendor");
  EXPECT_LT(rows->GetAnchoredPosition().y, 200) << "The first vendor is at the top of the list.";
}

TEST_F(ManagementMenuTest, OpensAtTheNextVendorToHire) {
  menu_.SetToggle(DepartmentId::Food);
  const auto rows = Find("List/Cells")->GetTransform().As<engine::RectTransform>();
  EXPECT_EQ(rows->GetAnchoredPosition().y, 0) << "The first vendor is at the top of the list.";
  GetMenus().CloseMenu();
  RunSeconds(0.5);
  constexpr std::size_t hiredVendors = 6;
  for (std::size_t index = 0; index < hiredVendors; ++index) {
    const AreaId vendor = menu_.GetUpgradeCells()[index].As<ManagementCell>()->GetAreaId();
    // Vendors only work where there are seats.
    const AreaId stand = game_->areas->GetAreaRequired(vendor);
    game_->areas->UnlockAreaNoCost(engine::GetEnumerationName(stand));
    UpgradeForFree(stand, std::string(game_->areas->GetUpgradeRequired(vendor)));
    game_->areas->UnlockAreaNoCost(engine::GetEnumerationName(vendor));
  }
  Open<ManagementMenu>("Management");
  const float rowHeight =
      menu_.GetUpgradeCells()[0]->GetTransform().As<engine::RectTransform>()->GetRectangle().height;
  EXPECT_GT(rows->GetAnchoredPosition().y, (hiredVendors - 1) * rowHeight);
  // The other tabs don't keep the position of this one.
  menu_.SetToggle(DepartmentId::Stands);
  EXPECT_EQ(rows->GetAnchoredPosition().y, 0) << "All stands fit in the list.";
}

TEST_F(ManagementMenuTest, SkipsLockedVendorsWhenItOpens) {
  menu_.SetToggle(DepartmentId::Food);
  const auto rows = Find("List/Cells")->GetTransform().As<engine::RectTransform>();
  // The first vendor is hired. Of the others, only those of the East Stand have seats to serve.
  game_->areas->UnlockAreaNoCost("Area_Vendor_SA1");
  game_->areas->UnlockAreaNoCost("Area_Stand_E");
  UpgradeForFree(AreaId::Area_Stand_E, "stand_seats_a1");
  GetMenus().CloseMenu();
  RunSeconds(0.5);
  Open<ManagementMenu>("Management");

  const auto& cells = menu_.GetUpgradeCells();
  const auto next = std::ranges::find(cells, "Area_Vendor_EA1", &UpgradeCell::id);
  ASSERT_NE(next, cells.end());
  const auto lockedRows = static_cast<float>(next - cells.begin() - 1);
  const float rowHeight =
      cells.front()->GetTransform().As<engine::RectTransform>()->GetRectangle().height;
  EXPECT_GT(rows->GetAnchoredPosition().y, lockedRows * rowHeight);
}

TEST_F(ManagementMenuTest, ShowsAVendorsIncomeForTheExistingSeats) {
  game_->tuning->GetGameGlobals()->averageMatchTime = 250;
  game_->tuning->GetGameGlobals()->concessionsEarningsMultiplier = 1;
  menu_.SetToggle(DepartmentId::Food);
  const auto vendor = menu_.GetUpgradeCells().front()->GetSceneObject();
  // Each seat earns two coins per match, so 10 seats earn 2 * 10 / 250 * 60 coins per minute.
  EXPECT_EQ(GetText(vendor, "Level/Text"), "<sprite index=0>4.8/min");
  // The upgrade adds another 12 seats.
  UpgradeForFree(AreaId::Area_Stand_S, "stand_seats_a1");
  menu_.Refresh();
  EXPECT_EQ(GetText(vendor, "Level/Text"), "<sprite index=0>10.6/min");
}

class StorePurchaseTest : public ManagementMenuTest {
 protected:
  StorePurchaseTest() {
    // The first store needs these seats.
    game_->areas->UnlockAreaNoCost("Area_Stand_W");
    UpgradeForFree(AreaId::Area_Stand_W, "stand_seats_a2");
    game_->wallet->SetCurrency(1e9);
    menu_.SetToggle(DepartmentId::Stores);
    store_ = menu_.GetUpgradeCells().front();
  }

  void ChooseType(StoreType type) const {
    for (const auto& cell :
         Find("StoreTypes/List/Cells")->GetComponentsInChildren<TypeSelectCell>()) {
      if (cell->GetStoreType() == type) {
        cell->Select();
      }
    }
  }
  std::string GetIncome() const { return GetText(store_->GetSceneObject(), "Level/Text"); }

  engine::Ref<UpgradeCell> store_;
};

TEST_F(StorePurchaseTest, IsCompletedByChoosingWhatTheStoreSells) {
  const std::string area = store_->id;
  Tap(*store_->buyButton);
  EXPECT_TRUE(IsShown("StoreTypes"));
  EXPECT_FALSE(game_->areas->GetAreaUnlocked(area));
  ChooseType(StoreType::Food02);
  EXPECT_TRUE(game_->areas->GetAreaUnlocked(area));
  EXPECT_EQ(game_->areas->GetAreaCustomType(area), StoreType::Food02);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(StorePurchaseTest, StoreEarnsWhatTheMenuHasPromised) {
  // The income doesn't depend on what the store sells.
  EXPECT_EQ(GetIncome(), "<sprite index=0>250/min");
  Tap(*store_->buyButton);
  ChooseType(StoreType::Food02);
  RunSeconds(0.5);
  Open<ManagementMenu>("Management");
  EXPECT_EQ(GetIncome(), "<sprite index=0>250/min");
}

TEST_F(PurchaseMenusTest, EmptyLotOpensTheTabThatSellsItsBuilding) {
  constexpr AreaId store = AreaId::Area_Store_W1;
  const auto lot = game_->scene->GetBuildingsController()->GetBuildingById(store);
  lot.As<tests::FakeBuilding>()->isBuilt = false;
  const auto menu = game_->menus->OpenPanel(store).As<ManagementMenu>();
  RunSeconds(0.5);
  EXPECT_TRUE(menu->GetUpgradeCells().front()->id.starts_with("Area_Store"));
}

TEST_F(PurchaseMenusTest, BuildingsIncomeIncludesActiveBoosts) {
  const auto getIncome = [this](AreaId area) {
    OpenArea(area);
    const std::string income = GetText(GetMenus().GetCurrentMenu()->GetSceneObject(),
                                       "Window/Header/Figures/Second/Value");
    GetMenus().ForceCloseMenu();
    return income;
  };
  const AdsControllerOffer doubleEarnings{RewardedVideoType::EarningsBoostStack, 2};
  EXPECT_EQ(getIncome(AreaId::Area_Stand_S), "<sprite index=0>20 this game");
  EXPECT_EQ(getIncome(AreaId::Area_Store_W1), "<sprite index=0>250/min");
  constexpr double amount = 0;  // Only used by power-ups that pay money.
  game_->boosts->ActivateRVPowerup(doubleEarnings, amount);
  // The stand's income already includes the boost. The store's menu shows the boost as a factor.
  EXPECT_EQ(getIncome(AreaId::Area_Stand_S), "<sprite index=0>40 this game");
  EXPECT_EQ(getIncome(AreaId::Area_Store_W1), "<sprite index=0>250/min ×2");
  game_->boosts->DectivateRVPowerup(doubleEarnings);
  EXPECT_EQ(getIncome(AreaId::Area_Store_W1), "<sprite index=0>250/min");
}

class AreaUpgradesTest : public PurchaseMenusTest {
 protected:
  explicit AreaUpgradesTest(AreaId area = AreaId::Area_Stand_W) {
    game_->areas->UnlockAreaNoCost(engine::GetEnumerationName(area));
    menu_ = &OpenArea(area);
  }

  // Waits until the menu shows the new amount.
  void SetMoney(double money) {
    game_->wallet->SetCurrency(money);
    RunSeconds(0.2);
  }
  const ActivityItemCell& GetRow(std::size_t index) const { return *menu_->GetCells().at(index); }
  int GetLevel(const ActivityItemCell& row) const {
    return game_->areaUpgrades->GetUpgradeLevel(game_->menus->GetCurrentBuilding()->GetAreaId(),
                                                row.GetUpgradeId());
  }
  // Leaves only a few levels for the player to buy. A held button would stop before earlier levels
  // that double the upgrade.
  void BuyAllButTheLastLevels(const ActivityItemCell& row) {
    constexpr int levelsLeft = 5;
    const AreaId area = game_->menus->GetCurrentBuilding()->GetAreaId();
    const int maximum = game_->areaUpgrades->GetMaximumUpgradeLevel(area, row.GetUpgradeId());
    while (GetLevel(row) < maximum - levelsLeft) {
      game_->areaUpgrades->Upgrade(row.GetUpgradeId(), area);
    }
  }
  static std::string GetCaption(const ActivityItemCell& row) {
    return GetText(row.GetSceneObject(), "Button/Caption");
  }

  engine::Ref<ActivityAreaMenu> menu_;
};

TEST_F(AreaUpgradesTest, RowsDescribeAnUpgradeOrShowWhyItIsNotForSale) {
  SetMoney(0);
  EXPECT_EQ(GetRow(0).GetState(), ActivityItemCell::State::CannotAfford);
  EXPECT_EQ(GetText(GetRow(0).GetSceneObject(), "Description"),
            "Double seats at level 10, 20\u00A0… 50!");
  EXPECT_EQ(GetRow(2).GetState(), ActivityItemCell::State::Locked);
  EXPECT_EQ(GetText(GetRow(2).GetSceneObject(), "Description"),
            "Build this first:\nLower Deck, Section 2");
}

TEST_F(AreaUpgradesTest, HeldButtonBuysUntilTheLastLevel) {
  SetMoney(1e30);
  const ActivityItemCell& row = GetRow(0);
  BuyAllButTheLastLevels(row);
  const int level = GetLevel(row);
  Touch(*row.GetBuyButton());
  EXPECT_EQ(GetLevel(row), level + 1);
  EXPECT_FALSE(menu_->GetScrollRect()->IsEnabled()) << "The list must not move under the finger.";
  RunSeconds(60);
  EXPECT_EQ(GetLevel(row),
            game_->areaUpgrades->GetMaximumUpgradeLevel(AreaId::Area_Stand_W, row.GetUpgradeId()));
  EXPECT_EQ(row.GetState(), ActivityItemCell::State::MaxedOut);
  EXPECT_TRUE(menu_->GetScrollRect()->IsEnabled());
}

TEST_F(AreaUpgradesTest, OtherButtonsWorkAfterAHeldOneHasDisappeared) {
  SetMoney(1e30);
  BuyAllButTheLastLevels(GetRow(0));
  // This button disappears at the last level, so it is never released.
  Touch(*GetRow(0).GetBuyButton());
  RunSeconds(60);
  ASSERT_EQ(GetRow(0).GetState(), ActivityItemCell::State::MaxedOut);
  Tap(*GetRow(1).GetBuyButton());
  EXPECT_EQ(GetLevel(GetRow(1)), 1);

  // The menu reuses the row for the next building.
  menu_->Close();
  RunSeconds(0.5);
  OpenArea(AreaId::Area_Training_01);
  const int level = GetLevel(GetRow(0));
  Tap(*GetRow(0).GetBuyButton());
  EXPECT_EQ(GetLevel(GetRow(0)), level + 1);
}

TEST_F(AreaUpgradesTest, MenuIsEmptyWithoutABuilding) {
  EXPECT_FALSE(menu_->GetCells().empty());
  GetMenus().ForceCloseMenu();
  game_->menus->OpenPanel("ActivityArea");
  RunSeconds(0.5);
  EXPECT_TRUE(menu_->GetCells().empty());
}

class HeldButtonTest : public AreaUpgradesTest {
 protected:
  HeldButtonTest() : AreaUpgradesTest(AreaId::Area_Stand_S) {}

  // Gives the player so much money that the next level costs this fraction of it. Returns the
  // money.
  double SetMoneyForPriceFraction(double fraction) {
    const double price =
        game_->areaUpgrades->GetUpgradeCost(AreaId::Area_Stand_S, GetRow(0).GetUpgradeId(),
                                            game_->worlds->GetWorld(), game_->zones->GetZone());
    SetMoney(price / fraction);
    return price / fraction;
  }
};

TEST_F(HeldButtonTest, BuysOnlyOneLevelIfTwoCostMoreThanAQuarterOfTheMoney) {
  // The price of the next level, as a fraction of the player's money.
  for (const double priceFraction : {0.9, 0.24}) {
    SCOPED_TRACE(priceFraction);
    SetMoneyForPriceFraction(priceFraction);
    const int level = GetLevel(GetRow(0));
    Touch(*GetRow(0).GetBuyButton());
    EXPECT_EQ(GetLevel(GetRow(0)), level + 1);
    RunSeconds(30);
    EXPECT_EQ(GetLevel(GetRow(0)), level + 1);
    Lift(*GetRow(0).GetBuyButton());
  }
}

TEST_F(HeldButtonTest, SpendsUpToAQuarterOfTheMoney) {
  // The next level costs 2.4 % of the money, so the player can buy several.
  const double money = SetMoneyForPriceFraction(0.024);
  Touch(*GetRow(0).GetBuyButton());
  RunSeconds(30);
  const double spent = money - game_->wallet->GetCurrency();
  EXPECT_GT(spent, money * 0.2);
  EXPECT_LE(spent, money * 0.25);
}

TEST_F(HeldButtonTest, StaysStoppedWhenMoreMoneyComesIn) {
  // The next level costs nine tenths of the money.
  const double money = SetMoneyForPriceFraction(0.9);
  const int level = GetLevel(GetRow(0));
  Touch(*GetRow(0).GetBuyButton());
  RunSeconds(5);
  EXPECT_EQ(GetLevel(GetRow(0)), level + 1) << "The player can't afford a second level.";
  // The player still holds the button when they get the money for many more levels.
  game_->wallet->SetCurrency(100 * money);
  RunSeconds(25);
  EXPECT_EQ(GetLevel(GetRow(0)), level + 1);
}

TEST_F(HeldButtonTest, DoesNotSpendMoneyThatComesInWhileItBuys) {
  // The next level costs a fiftieth of the money, so the button goes on buying for a while.
  const double money = SetMoneyForPriceFraction(0.02);
  Touch(*GetRow(0).GetBuyButton());
  RunSeconds(1);
  // The player gets the initial amount once more.
  game_->wallet->SetCurrency(game_->wallet->GetCurrency() + money);
  RunSeconds(25);
  const double spent = 2 * money - game_->wallet->GetCurrency();
  EXPECT_LE(spent, money * 0.25);
}

TEST_F(HeldButtonTest, OnlyADeliberatePressBuysADoublingLevel) {
  // Every tenth level doubles the seats, and costs much more than the others.
  constexpr int lastOrdinaryLevel = 9;
  constexpr float pause = 1;
  SetMoneyForPriceFraction(1e-6);
  Brumbold::Ui::BrumboldButton& button = *GetRow(0).GetBuyButton();
  Touch(button);
  RunSeconds(30);
  EXPECT_EQ(GetLevel(GetRow(0)), lastOrdinaryLevel);
  EXPECT_EQ(GetCaption(GetRow(0)), "Tap again");
  Lift(button);
  EXPECT_EQ(GetCaption(GetRow(0)), "Upgrade ×2");
  Tap(button);
  EXPECT_EQ(GetLevel(GetRow(0)), lastOrdinaryLevel) << "This tap follows too quickly.";
  RunSeconds(pause);
  Tap(button);
  EXPECT_EQ(GetLevel(GetRow(0)), lastOrdinaryLevel + 1);
  EXPECT_EQ(GetCaption(GetRow(0)), "Upgrade");
}

TEST_F(HeldButtonTest, SteadyQuickTapsBuyADoublingLevelAfterAMoment) {
  constexpr int lastOrdinaryLevel = 9;
  constexpr double timeBetweenTaps = 0.3;
  SetMoneyForPriceFraction(1e-6);
  Brumbold::Ui::BrumboldButton& button = *GetRow(0).GetBuyButton();
  while (GetLevel(GetRow(0)) < lastOrdinaryLevel) {
    Tap(button);
    RunSeconds(timeBetweenTaps);
  }
  Tap(button);
  EXPECT_EQ(GetLevel(GetRow(0)), lastOrdinaryLevel) << "This tap follows too quickly.";
  for (int tap = 0; tap < 3; ++tap) {
    RunSeconds(timeBetweenTaps);
    Tap(button);
  }
  EXPECT_GT(GetLevel(GetRow(0)), lastOrdinaryLevel);
}

TEST_F(HeldButtonTest, AsksForAnotherTapWhenItStopsBuying) {
  // The next level costs 24 % of the money. The button only spends up to a quarter, so it stops
  // after this level.
  SetMoneyForPriceFraction(0.24);
  Touch(*GetRow(0).GetBuyButton());
  RunSeconds(30);
  EXPECT_EQ(GetCaption(GetRow(0)), "Tap again");
  Lift(*GetRow(0).GetBuyButton());
  EXPECT_EQ(GetCaption(GetRow(0)), "Upgrade");
  const int level = GetLevel(GetRow(0));
  Tap(*GetRow(0).GetBuyButton());
  EXPECT_EQ(GetLevel(GetRow(0)), level + 1);
}

class GemUpgradesTest : public PurchaseMenusTest {
 protected:
  GemUpgradesTest() { Open<IAPUpgradesMenu>("Upgrades"); }

  IapUpgradeCell& GetRow(std::size_t index) const {
    return *Find("List/Cells")->GetChild(index)->GetComponent<IapUpgradeCell>();
  }
  int GetLevel(std::size_t index) const {
    return game_->hardCurrencyItems->GetHardCurrencyItemLevel(
        game_->tuning->GetHardCurrencyItemList().at(index));
  }
};

TEST_F(GemUpgradesTest, UpgradesCostGems) {
  game_->wallet->SetHardCurrency(0);
  Tap(*GetRow(0).buyButton);
  EXPECT_EQ(GetLevel(0), 0);
  game_->wallet->SetHardCurrency(1e9);
  Tap(*GetRow(0).buyButton);
  EXPECT_EQ(GetLevel(0), 1);
  EXPECT_EQ(GetLevel(1), 0);
  Tap(*GetRow(1).buyButton);
  EXPECT_EQ(GetLevel(1), 1);
}

TEST_F(GemUpgradesTest, HeldButtonSpendsAtMostAQuarterOfTheGems) {
  // The first two levels cost 5 and 20 gems, so both together exceed a quarter of the gems.
  game_->wallet->SetHardCurrency(80);
  Touch(*GetRow(0).buyButton);
  RunSeconds(30);
  EXPECT_EQ(GetLevel(0), 1);
  EXPECT_EQ(GetRow(0).costText->GetText(), "<size=72%>Tap again</size><br><sprite index=2> 20");
  Lift(*GetRow(0).buyButton);
  EXPECT_EQ(GetRow(0).costText->GetText(), "<size=72%>Upgrade</size><br><sprite index=2> 20");
}

TEST_F(GemUpgradesTest, HeldButtonBuysUntilTheLastLevel) {
  game_->wallet->SetHardCurrency(1e9);
  Touch(*GetRow(0).buyButton);
  EXPECT_EQ(GetLevel(0), 1);
  RunSeconds(30);
  const int lastLevel = game_->tuning->GetHardCurrencyItemList().front()->GetLevelCount() - 1;
  EXPECT_EQ(GetLevel(0), lastLevel);
  EXPECT_EQ(GetRow(0).costText->GetText(), "MAX");
  EXPECT_EQ(GetRow(0).progressBar->progress, 1);
}

// A press of a button. Both times are in seconds. `pause` follows the press.
struct Press {
  double held = 0.05;
  double pause = 0;
};

class PrestigeMenuTest : public PurchaseMenusTest {
 protected:
  // In seconds. A press only counts as an answer if the question "Are you sure?" has been visible
  // for one second.
  static constexpr double readingTime = 1.1;

  PrestigeMenuTest() : menu_(Open<PrestigeMenu>("Prestige")), cards_(Find("List/Cells")) {}

  void SatisfyRequirements() const {
    game_->wallet->SetCurrency(1e12);
    game_->areas->UnlockAreaNoCost("Area_Stand_N");
    menu_.Refresh();
  }
  // Returns the button of the next world's card.
  engine::Ref<Brumbold::Ui::BrumboldButton> GetButton() const {
    return Find(cards_->GetChild(1), "Buy/Button")->GetComponent<Brumbold::Ui::BrumboldButton>();
  }
  void PressButton(const Press& press = {}) {
    const engine::Ref<Brumbold::Ui::BrumboldButton> button = GetButton();
    Touch(*button);
    RunSeconds(press.held);
    Lift(*button);
    engine::PointerEventData click;
    button->OnPointerClick(click);
    RunSeconds(press.pause);
  }
  void MoveToNextWorld() {
    PressButton({.pause = readingTime});
    PressButton();
    ASSERT_EQ(GetWorld(), 1);
  }
  int GetWorld() const { return game_->worlds->GetWorld(); }

  PrestigeMenu& menu_;
  const engine::Ref<engine::SceneObject> cards_;
};

TEST_F(PrestigeMenuTest, NextWorldNeedsTheNorthStand) {
  game_->wallet->SetCurrency(1e12);
  menu_.Refresh();
  EXPECT_FALSE(GetButton()->IsInteractable());
  game_->areas->UnlockAreaNoCost("Area_Stand_N");
  menu_.Refresh();
  EXPECT_TRUE(GetButton()->IsInteractable());
}

TEST_F(PrestigeMenuTest, SecondPressMovesThePlayerAfterTheyHaveReadTheQuestion) {
  SatisfyRequirements();
  PressButton();
  constexpr std::size_t nextWorld = 1;
  EXPECT_EQ(GetText(cards_->GetChild(nextWorld), "Buy/Button/Caption"), "Sure? Tap again");
  RunSeconds(readingTime);
  EXPECT_EQ(GetWorld(), 0);
  PressButton();
  EXPECT_EQ(GetWorld(), 1);
  EXPECT_EQ(game_->wallet->GetCurrency(), game_->wallet->GetStartingCurrency(1));
}

TEST_F(PrestigeMenuTest, SteadyPressesMoveThePlayerAfterOneSecond) {
  SatisfyRequirements();
  // The question "Are you sure?" appears at the end of the first press, after 0.05 seconds. The
  // third press starts after 1 second, when the question has only been visible for 0.95 seconds.
  for (int press = 0; press < 4; ++press) {
    EXPECT_EQ(GetWorld(), 0);
    PressButton({.held = 0.05, .pause = 0.45});
  }
  EXPECT_EQ(GetWorld(), 1);
}

TEST_F(PrestigeMenuTest, AccidentalPressesDoNotMoveThePlayer) {
  const Press click;
  const std::pair<std::string, std::vector<Press>> accidents[] = {
      {"single click", {click}},
      {"quick clicks", std::vector<Press>(12, {.pause = 0.15})},
      {"slow triple click", {{.pause = 0.45}, {.pause = 0.45}, click}},
      {"double click with a long second press", {{.pause = 0.15}, {.held = 2}}},
      {"double click with a long first press", {{.held = 2, .pause = 0.2}, click}}};
  SatisfyRequirements();
  for (const auto& [name, presses] : accidents) {
    for (const Press& press : presses) {
      PressButton(press);
    }
    EXPECT_EQ(GetWorld(), 0) << name;
    // The question disappears after 5 seconds.
    RunSeconds(6);
  }
}

TEST_F(PrestigeMenuTest, PressAfterADoubleClickMovesThePlayer) {
  SatisfyRequirements();
  PressButton({.pause = 0.15});
  PressButton({.pause = readingTime});
  EXPECT_EQ(GetWorld(), 0);
  PressButton();
  EXPECT_EQ(GetWorld(), 1);
}

TEST_F(PrestigeMenuTest, CardOfTheOldWorldSlidesOut) {
  SatisfyRequirements();
  MoveToNextWorld();
  EXPECT_EQ(cards_->GetChildCount(), 3u) << "The old world's card is still sliding out.";
  RunSeconds(1);
  EXPECT_EQ(cards_->GetChildCount(), 2u);
}

TEST_F(PrestigeMenuTest, CardOfTheOldWorldDisappearsEvenIfTheMenuCloses) {
  SatisfyRequirements();
  MoveToNextWorld();
  // The menu has a card for the current world and one for the next.
  EXPECT_EQ(cards_->GetChildCount(), 2u + 1) << "The old world's card is still sliding out.";
  menu_.Close();
  RunSeconds(1);
  Open<PrestigeMenu>("Prestige");
  EXPECT_EQ(cards_->GetChildCount(), 2u);
}

TEST_F(PrestigeMenuTest, NewWorldWelcomesThePlayerAfterTheMenuHasClosed) {
  SatisfyRequirements();
  MoveToNextWorld();
  EXPECT_TRUE(GetMenus().GetCurrentMenu().As<PrestigeMenu>());
  menu_.Close();
  RunSeconds(1);
  EXPECT_TRUE(GetMenus().GetCurrentMenu().As<PrestigeToast>());
}

}  // namespace PurchaseMenusTests
}  // namespace Game
