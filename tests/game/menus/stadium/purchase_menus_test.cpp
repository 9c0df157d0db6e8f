/*
 * Drives the menus that spend money or gems through their buttons and checks the result in the
 * economy behind them: the wallet, the unlocked areas, the upgrade levels and the current world. A
 * shared fixture imitates a finger on a button, and derived fixtures open a menu in their
 * constructors and look up its rows or cards. A test typically sets the money, lets the menu take
 * note of it by a refresh or by running time, and then presses a button. Simulated time matters
 * because menus slide, held buttons go on buying and the prestige question expires.
 */
#include "engine/ui/controls/toggle.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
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
  // Leaves the finger on the button, so that a test can run time while it is held.
  static void Touch(Brumbold::Ui::BrumboldButton& button) {
    engine::PointerEventData finger;
    button.OnPointerEnter(finger);
    button.OnPointerDown(finger);
  }
  // The event is a new one rather than the one from Touch(), so it has to be marked as eligible
  // for a click here.
  static void Lift(Brumbold::Ui::BrumboldButton& button) {
    engine::PointerEventData finger;
    finger.eligibleForClick = true;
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
  // Applies to the world and zone the player is in now, and lets a test meet a requirement without
  // paying for it.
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
  // The refresh updates the states of the rows at once, so a test can check them without running
  // time.
  void SetMoney(double money) const {
    game_->wallet->SetCurrency(money);
    menu_.Refresh();
  }

  ManagementMenu& menu_;
};

TEST_F(ManagementMenuTest, RowsShowWhetherThePlayerCanBuyTheirAreas) {
  const double price = game_->areas->GetAreaUnlockCost("Area_Stand_W");
  // The two amounts lie on either side of the limit. With a price of 500, the row must say
  // cantafford at 499 and upgradeable at exactly 500.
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
  // The button is tapped although the row shows that the money is too little, so the purchase
  // itself has to refuse.
  Tap(*GetRow(AreaId::Area_Stand_W).buyButton);
  EXPECT_FALSE(game_->areas->GetAreaUnlocked(AreaId::Area_Stand_W));
}

TEST_F(ManagementMenuTest, SellsAnAreaOnceAfterChangesOfTheTab) {
  const double price = game_->areas->GetAreaUnlockCost("Area_Stand_W");
  // The tabs share their rows. A row must not connect its button again each time it is reused.
  menu_.SetToggle(DepartmentId::Food);
  menu_.SetToggle(DepartmentId::Stands);
  // Twice the price leaves enough for a second purchase by mistake. With a price of 500, one tap
  // must take the wallet from 1000 to 500, while a button connected twice could charge twice.
  SetMoney(price * 2);
  Tap(*GetRow(AreaId::Area_Stand_W).buyButton);
  EXPECT_TRUE(game_->areas->GetAreaUnlocked(AreaId::Area_Stand_W));
  EXPECT_EQ(game_->wallet->GetCurrency(), price);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(ManagementMenuTest, MarksTheTabsOnWhichThePlayerCanBuySomething) {
  // The fake stadium is told which department has something affordable, so the amount in the
  // wallet plays no part here.
  game_->scene->GetBuildingsController().As<tests::FakeStadium>()->affordable = DepartmentId::Food;
  menu_.Refresh();
  EXPECT_TRUE(IsShown("Tabs/Food/New"));
  EXPECT_FALSE(IsShown("Tabs/Stands/New"));
}

TEST_F(ManagementMenuTest, SetToggleMessageSelectsATab) {
  const auto foodTab = Find("Tabs/Food")->GetComponent<engine::Toggle>();
  EXPECT_FALSE(foodTab->IsOn());
  // The message carries the tab's name as text, unlike the direct calls with a DepartmentId in the
  // other tests.
  menu_.GetSceneObject()->SendMessage("SetToggle", "Food");
  EXPECT_TRUE(foodTab->IsOn());
}

TEST_F(ManagementMenuTest, ScrollToMessageScrollsToAnArea) {
  menu_.SetToggle(DepartmentId::Food);
  const auto rows = Find("List/Cells")->GetTransform().As<engine::RectTransform>();
  // The list starts far from the top, so the check below can only pass if the message really moves
  // it.
  rows->SetAnchoredPosition({0, 900});
  menu_.GetSceneObject()->SendMessage("ScrollTo", "Area_Vendor");
  EXPECT_LT(rows->GetAnchoredPosition().y, 200) << "The first vendor is at the top of the list.";
}

class StorePurchaseTest : public ManagementMenuTest {
 protected:
  StorePurchaseTest() {
    // The first store needs these seats.
    game_->areas->UnlockAreaNoCost("Area_Stand_W");
    UpgradeForFree(AreaId::Area_Stand_W, "stand_seats_a2");
    game_->wallet->SetCurrency(1e9);
    // The base class has already opened the menu. Selecting the tab last fills its rows when the
    // seats and the money are in place, so no further refresh is needed.
    menu_.SetToggle(DepartmentId::Stores);
    store_ = menu_.GetUpgradeCells().front();
  }

  // Does nothing if the type is not on offer. The test then fails because the area stays locked.
  void ChooseType(StoreType type) const {
    for (const auto& cell :
         Find("StoreTypes/List/Cells")->GetComponentsInChildren<TypeSelectCell>()) {
      if (cell->GetStoreType() == type) {
        cell->Select();
      }
    }
  }

  engine::Ref<UpgradeCell> store_;
};

TEST_F(StorePurchaseTest, IsCompletedByChoosingWhatTheStoreSells) {
  // Copied before the purchase, so that the later checks don't depend on a row of a menu that has
  // closed.
  const std::string area = store_->id;
  Tap(*store_->buyButton);
  EXPECT_TRUE(IsShown("StoreTypes"));
  // The tap only opens the list of types. The area is bought when one of them is chosen.
  EXPECT_FALSE(game_->areas->GetAreaUnlocked(area));
  ChooseType(StoreType::Food02);
  EXPECT_TRUE(game_->areas->GetAreaUnlocked(area));
  EXPECT_EQ(game_->areas->GetAreaCustomType(area), StoreType::Food02);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(PurchaseMenusTest, ShowsTheIncomeOfABuilding) {
  const auto getIncome = [this](AreaId area) {
    OpenArea(area);
    const std::string income = GetText(GetMenus().GetCurrentMenu()->GetSceneObject(),
                                       "Window/Header/Figures/Second/Value");
    // Closes the menu without a slide, so the next call can open another building's menu straight
    // away.
    GetMenus().ForceCloseMenu();
    return income;
  };
  // The stand has 10 seats, and each earns two coins per match.
  EXPECT_EQ(getIncome(AreaId::Area_Stand_S), "<sprite index=0>20");
  EXPECT_EQ(getIncome(AreaId::Area_Store_W1), "<sprite index=0>250/min");
}

class AreaUpgradesTest : public PurchaseMenusTest {
 protected:
  AreaUpgradesTest() {
    // The stand is unlocked before its menu opens, so the rows describe a stand that has been
    // built.
    game_->areas->UnlockAreaNoCost("Area_Stand_W");
    menu_ = &OpenArea(AreaId::Area_Stand_W);
  }

  // Waits until the menu shows the new amount.
  void SetMoney(double money) {
    game_->wallet->SetCurrency(money);
    // Unlike in ManagementMenuTest, nothing is refreshed by hand: the open menu has to notice the
    // change by itself.
    RunSeconds(0.2);
  }
  const ActivityItemCell& GetRow(std::size_t index) const { return *menu_->GetCells().at(index); }
  // Reads the level for the building whose menu is open. The same row therefore yields another
  // level after the menu has moved to another building.
  int GetLevel(const ActivityItemCell& row) const {
    return game_->areaUpgrades->GetUpgradeLevel(game_->menus->GetCurrentBuilding()->GetAreaId(),
                                                row.GetUpgradeId());
  }

  // A handle instead of a reference, because it is set in the constructor's body, after the stand
  // has been unlocked.
  engine::Ref<ActivityAreaMenu> menu_;
};

TEST_F(AreaUpgradesTest, RowsDescribeAnUpgradeOrShowWhyItIsNotForSale) {
  SetMoney(0);
  EXPECT_EQ(GetRow(0).GetState(), ActivityItemCell::State::CannotAfford);
  // The expected text has a no-break space before the ellipsis. An ordinary space would make the
  // comparison fail.
  EXPECT_EQ(GetText(GetRow(0).GetSceneObject(), "Description"),
            "Double seats at level 10, 20\u00A0… 50!");
  EXPECT_EQ(GetRow(2).GetState(), ActivityItemCell::State::Locked);
  EXPECT_EQ(GetText(GetRow(2).GetSceneObject(), "Description"),
            "Build this first:\nLower Deck, Section 2");
}

TEST_F(AreaUpgradesTest, HeldButtonBuysUntilTheLastLevel) {
  // With this much money, only the last level can end the purchases.
  SetMoney(1e30);
  const ActivityItemCell& row = GetRow(0);
  const int level = GetLevel(row);
  Touch(*row.GetBuyButton());
  // The first level is bought by the press itself, before any time has run. Holding the button
  // buys the others.
  EXPECT_EQ(GetLevel(row), level + 1);
  EXPECT_FALSE(menu_->GetScrollRect()->IsEnabled()) << "The list must not move under the finger.";
  RunSeconds(60);
  EXPECT_EQ(GetLevel(row),
            game_->areaUpgrades->GetMaximumUpgradeLevel(AreaId::Area_Stand_W, row.GetUpgradeId()));
  EXPECT_EQ(row.GetState(), ActivityItemCell::State::MaxedOut);
  // The finger was never lifted, so reaching the last level must be enough to let the list scroll
  // again.
  EXPECT_TRUE(menu_->GetScrollRect()->IsEnabled());
}

TEST_F(AreaUpgradesTest, OtherButtonsWorkAfterAHeldOneHasDisappeared) {
  SetMoney(1e30);
  // This button disappears at the last level, so it is never released.
  Touch(*GetRow(0).GetBuyButton());
  RunSeconds(60);
  ASSERT_EQ(GetRow(0).GetState(), ActivityItemCell::State::MaxedOut);
  Tap(*GetRow(1).GetBuyButton());
  // One level shows that the abandoned hold neither blocks this tap nor goes on buying with it.
  EXPECT_EQ(GetLevel(GetRow(1)), 1);

  // The menu reuses the row for the next building.
  menu_->Close();
  RunSeconds(0.5);
  OpenArea(AreaId::Area_Training_01);
  // Read again for the new building, whose first upgrade needn't start at level 0.
  const int level = GetLevel(GetRow(0));
  Tap(*GetRow(0).GetBuyButton());
  EXPECT_EQ(GetLevel(GetRow(0)), level + 1);
}

TEST_F(AreaUpgradesTest, MenuIsEmptyWithoutABuilding) {
  EXPECT_FALSE(menu_->GetCells().empty());
  GetMenus().ForceCloseMenu();
  // Opens the same menu by its key instead of by an area, so it has no building to show. The rows
  // of the last building must not remain.
  game_->menus->OpenPanel("ActivityArea");
  RunSeconds(0.5);
  EXPECT_TRUE(menu_->GetCells().empty());
}

TEST_F(AreaUpgradesTest, HeldButtonBuysUntilTheMoneyIsTooLittleForTheNextLevel) {
  const ActivityItemCell& row = GetRow(0);
  // Gives the price of whichever level comes next at the time of the call. The first call sets the
  // budget, and the last one gives the price at which buying must have stopped.
  const auto getPrice = [&] {
    return game_->areaUpgrades->GetUpgradeCost(AreaId::Area_Stand_W, row.GetUpgradeId(),
                                               game_->worlds->GetWorld(), game_->zones->GetZone());
  };
  const int level = GetLevel(row);
  // Enough for several levels, as each costs more than the one before.
  SetMoney(getPrice() * 10);
  Touch(*row.GetBuyButton());
  RunSeconds(30);
  // More than one level proves that holding the button bought something after the press.
  EXPECT_GT(GetLevel(row), level + 1);
  EXPECT_LT(game_->wallet->GetCurrency(), getPrice());
}

class GemUpgradesTest : public PurchaseMenusTest {
 protected:
  GemUpgradesTest() { Open<IAPUpgradesMenu>("Upgrades"); }

  // Rows and items are matched by their index: row 0 is taken to show the first item of the tuning
  // list, which GetLevel(0) reads. Both must keep the same order.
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
  // Buying in one row must leave the other row's item alone.
  EXPECT_EQ(GetLevel(1), 0);
  Tap(*GetRow(1).buyButton);
  EXPECT_EQ(GetLevel(1), 1);
}

TEST_F(GemUpgradesTest, HeldButtonBuysUntilTheLastLevel) {
  game_->wallet->SetHardCurrency(1e9);
  Touch(*GetRow(0).buyButton);
  EXPECT_EQ(GetLevel(0), 1);
  RunSeconds(30);
  // Levels count from 0, so an item with 6 levels ends at level 5.
  const int lastLevel = game_->tuning->GetHardCurrencyItemList().front()->GetLevelCount() - 1;
  EXPECT_EQ(GetLevel(0), lastLevel);
  EXPECT_EQ(GetRow(0).costText->GetText(), "MAX");
  EXPECT_EQ(GetRow(0).progressBar->progress, 1);
}

class PrestigeMenuTest : public PurchaseMenusTest {
 protected:
  // In seconds. A press only counts as an answer if the question "Are you sure?" has been visible
  // for one second.
  static constexpr double readingTime = 1.1;

  PrestigeMenuTest() : menu_(Open<PrestigeMenu>("Prestige")), cards_(Find("List/Cells")) {}

  // Meets both conditions for the move, the money and the north stand. The refresh then makes the
  // button usable.
  void SatisfyRequirements() const {
    game_->wallet->SetCurrency(1e12);
    game_->areas->UnlockAreaNoCost("Area_Stand_N");
    menu_.Refresh();
  }
  // Returns the button of the next world's card.
  engine::Ref<Brumbold::Ui::BrumboldButton> GetButton() const {
    return Find(cards_->GetChild(1), "Buy/Button")->GetComponent<Brumbold::Ui::BrumboldButton>();
  }
  // Each call is one complete click and runs no time, so the tests decide how long the player
  // waits between two presses.
  void PressButton() const {
    engine::PointerEventData click;
    GetButton()->OnPointerClick(click);
  }
  // Call SatisfyRequirements() first. A failed assertion leaves only this helper, and the calling
  // test goes on.
  void MoveToNextWorld() {
    PressButton();
    RunSeconds(readingTime);
    PressButton();
    ASSERT_EQ(GetWorld(), 1);
  }
  int GetWorld() const { return game_->worlds->GetWorld(); }

  // Must stay declared before cards_: members are initialised in this order, and the list is
  // looked up in the menu that this one opens.
  PrestigeMenu& menu_;
  const engine::Ref<engine::SceneObject> cards_;
};

TEST_F(PrestigeMenuTest, NextWorldNeedsTheNorthStand) {
  game_->wallet->SetCurrency(1e12);
  menu_.Refresh();
  // Money alone is not enough, however much there is.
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
  // Reading the question changes nothing. Only the second press moves the player.
  EXPECT_EQ(GetWorld(), 0);
  PressButton();
  EXPECT_EQ(GetWorld(), 1);
  // The old world's money is not carried over: the starting amount of world 1 replaces the 1e12
  // coins.
  EXPECT_EQ(game_->wallet->GetCurrency(), game_->wallet->GetStartingCurrency(1));
}

TEST_F(PrestigeMenuTest, DoubleClickDoesNotMoveThePlayer) {
  SatisfyRequirements();
  PressButton();
  // Shorter than the one second for which the question must have been visible, so the second press
  // is no answer.
  RunSeconds(0.2);
  PressButton();
  EXPECT_EQ(GetWorld(), 0);
}

TEST_F(PrestigeMenuTest, QuestionDisappearsAfterFiveSeconds) {
  SatisfyRequirements();
  PressButton();
  // Six seconds outlast the question, so the second press finds nothing to answer.
  RunSeconds(6);
  PressButton();
  EXPECT_EQ(GetWorld(), 0);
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
  // Closes the menu in the middle of the slide. The old card must not be left over as a third one
  // when the menu opens again.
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
  // The test doesn't open this toast. It has to follow by itself once the prestige menu is out of
  // the way.
  EXPECT_TRUE(GetMenus().GetCurrentMenu().As<PrestigeToast>());
}

}  // namespace PurchaseMenusTests
}  // namespace Game
