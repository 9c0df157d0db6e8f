#include "engine/platform/input.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/toggle.h"
#include "engine/world/camera.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/areas.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
#include "game/idle/boosts.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/game_scene.h"
#include "game/idle/menus.h"
#include "game/idle/world_input.h"
#include "game/menus/stadium/activity_area_menu.h"
#include "game/menus/stadium/building_menu.h"
#include "game/menus/stadium/iap_upgrades_menu.h"
#include "game/menus/stadium/info_menu.h"
#include "game/menus/stadium/management_menu.h"
#include "game/menus/stadium/notification_request_popup.h"
#include "game/menus/stadium/prestige_menu.h"
#include "game/rules/areas.h"
#include "game/rules/store_type.h"
#include "template/adverts/stand_in_screen.h"
#include "tests/game/menus/club_menu_fixture.h"

namespace Game {
namespace StadiumMenusTests {

using UpgradeState = UpgradeCell::UpgradeState;

class StadiumMenusTest : public tests::ClubMenuFixture {
 protected:
  static void Touch(Brumbold::Ui::BrumboldButton& button) {
    engine::PointerEventData data;
    button.OnPointerEnter(data);
    button.OnPointerDown(data);
  }
  static void Lift(Brumbold::Ui::BrumboldButton& button) {
    engine::PointerEventData data;
    button.OnPointerUp(data);
  }
  static void Tap(Brumbold::Ui::BrumboldButton& button) {
    Touch(button);
    Lift(button);
  }
  void PressBack() {
    engine::Input& input = engine::GetService<engine::Input>();
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, true});
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, false});
    RunFrames(2, 0.05);
  }
  ActivityAreaMenu& OpenArea(AreaId area) {
    const auto menu = game_->menus->OpenPanel(area).As<ActivityAreaMenu>();
    RunSeconds(0.5);
    return *menu;
  }
};

TEST_F(StadiumMenusTest, OpensOneMenuAtATimeAndReusesIt) {
  GameMenuController& menus = GetMenus();
  std::vector<engine::Ref<IGameMenu>> arrivals;
  const auto arrived = menus.TransitionDoneAction().Subscribe(
      [&](const engine::Ref<IGameMenu>& menu) { arrivals.push_back(menu); });
  const engine::LayerMask mask =
      game_->scene->GetMainCam() ? game_->scene->GetMainCam()->cullingMask : 0;

  const auto info = menus.OpenMenu("Info").As<GameMenu>();
  EXPECT_FALSE(game_->worldInput->IsInputEnabled());
  EXPECT_FALSE(menus.OpenMenu("Management"));
  menus.CloseMenu();
  EXPECT_EQ(menus.GetCurrentMenu(), info);
  EXPECT_FALSE(game_->worldInput->IsInputEnabled());
  RunSeconds(0.5);
  EXPECT_TRUE(menus.IsMenuFullyOpened());
  EXPECT_EQ(menus.OpenMenu("Info"), info);
  EXPECT_TRUE(menus.IsMenuFullyOpened());

  const auto management = menus.OpenMenu("Management").As<GameMenu>();
  EXPECT_TRUE(info->GetSceneObject()->IsActiveSelf());
  RunSeconds(0.5);
  EXPECT_FALSE(info->GetSceneObject()->IsActiveSelf());
  EXPECT_FALSE(game_->worldInput->IsInputEnabled());
  management->Close();
  EXPECT_FALSE(menus.IsMenuOpen());
  EXPECT_FALSE(menus.IsMenuFullyClosed());
  EXPECT_TRUE(game_->worldInput->IsInputEnabled());
  RunSeconds(0.5);
  EXPECT_EQ(arrivals, (std::vector<engine::Ref<IGameMenu>>{info, management, nullptr}));

  EXPECT_EQ(menus.OpenMenu("Info"), info);
  RunSeconds(0.5);
  menus.CloseMenu();
  EXPECT_TRUE(game_->worldInput->IsInputEnabled());
  RunSeconds(0.5);
  menus.OpenMenu("Info");
  RunSeconds(0.5);
  menus.ForceCloseMenu();
  EXPECT_TRUE(game_->worldInput->IsInputEnabled());
  EXPECT_TRUE(menus.IsMenuFullyClosed());
  if (game_->scene->GetMainCam()) {
    EXPECT_EQ(game_->scene->GetMainCam()->cullingMask, mask);
  }
  EXPECT_THROW(menus.OpenMenu("Nothing"), engine::ArgumentError);
  EXPECT_TRUE(menus.IsMenuFullyClosed());
}

TEST_F(StadiumMenusTest, CloseButtonAndBackKeyCloseEveryMenu) {
  for (const std::string key :
       {"ActivityArea", "Building", "CollectionMenu", "Gacha", "Info", "Management", "MatchMaking",
        "NotificationRequest", "Prestige", "PrestigeToast", "RankMenu", "Skills", "TeamManagement",
        "Upgrades"}) {
    SCOPED_TRACE(key);
    const auto menu = game_->menus->OpenMenu(key).As<GameMenu>();
    ASSERT_TRUE(menu);
    // The menu is still opening, so it ignores the back key.
    PressBack();
    RunSeconds(0.5);
    ASSERT_EQ(GetMenus().GetCurrentMenu(), menu);
    engine::PointerEventData click;
    menu->GetCloseButton()->OnPointerClick(click);
    RunSeconds(0.5);
    EXPECT_NE(GetMenus().GetCurrentMenu(), menu);
    game_->menus->OpenMenu(key);
    RunSeconds(0.5);
    PressBack();
    RunSeconds(0.5);
    EXPECT_NE(GetMenus().GetCurrentMenu(), menu);
    if (GetMenus().IsMenuOpen()) {
      PressBack();
      RunSeconds(0.5);
    }
    EXPECT_TRUE(GetMenus().IsMenuFullyClosed());
    EXPECT_TRUE(game_->worldInput->IsInputEnabled());
  }
}

TEST_F(StadiumMenusTest, BackKeyDoesNotCloseACoveredMenu) {
  Open<InfoMenu>("Info").OpenUniformMenu();
  RunSeconds(0.5);
  PressBack();
  RunSeconds(0.5);
  EXPECT_TRUE(IsOpen("Info"));
  const auto advert = engine::GetService<Template::StandInScreens>().Show({}, [] {});
  PressBack();
  EXPECT_TRUE(GetMenus().IsMenuOpen());
  advert->Close();
  RunSeconds(0.1);
  PressBack();
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(StadiumMenusTest, BuildingMenuScrollsThroughBuildingsAndOpensUpgrades) {
  OpenArea(AreaId::Area_Stand_S).OpenBuildingMenu();
  RunSeconds(0.5);
  auto& menu = *GetMenus().GetCurrentMenu().As<BuildingMenu>();
  const auto getTitle = [&] { return GetText(menu.GetSceneObject(), "Window/Header/Title"); };
  // Returns the name of the building that is shown behind the menu.
  const auto getSeen = [this] {
    std::string seen;
    for (const auto& building : game_->scene->GetBuildingsController()->GetBuildings()) {
      if (building.As<tests::FakeBuilding>()->isMenuOpened) {
        seen += game_->Localise(engine::GetEnumerationName(building->GetAreaId()), "buildings");
      }
    }
    return seen;
  };
  EXPECT_EQ(getTitle(), "South Stand");
  menu.ScrollLeft();
  RunSeconds(0.5);
  EXPECT_NE(getTitle(), "South Stand");
  EXPECT_EQ(getSeen(), getTitle());
  menu.ScrollRight();
  menu.OpenUpgrades();
  RunSeconds(0.5);
  EXPECT_EQ(getSeen(), "South Stand");
  EXPECT_EQ(game_->menus->GetCurrentBuilding()->GetAreaId(), AreaId::Area_Stand_S);
  EXPECT_TRUE(IsOpen("ActivityArea"));
}

TEST_F(StadiumMenusTest, PressingBuyUnlocksAnAreaForItsPrice) {
  auto& menu = Open<ManagementMenu>("Management");
  const auto cell = [&](AreaId area) {
    for (const auto& each : menu.GetUpgradeCells()) {
      if (each.As<ManagementCell>()->GetAreaId() == area) {
        return each.As<ManagementCell>();
      }
    }
    return engine::Ref<ManagementCell>();
  };
  const double price = game_->areas->GetAreaUnlockCost("Area_Stand_W");
  game_->wallet->SetCurrency(price - 1);
  menu.Refresh();
  EXPECT_EQ(cell(AreaId::Area_Stand_S)->GetState(), UpgradeState::maxedOut);
  EXPECT_EQ(cell(AreaId::Area_Stand_W)->GetState(), UpgradeState::cantafford);
  Tap(*cell(AreaId::Area_Stand_W)->buyButton);
  EXPECT_FALSE(game_->areas->GetAreaUnlocked(AreaId::Area_Stand_W));

  game_->scene->GetBuildingsController().As<tests::FakeStadium>()->affordable = DepartmentId::Food;
  menu.Refresh();
  EXPECT_TRUE(IsShown("Tabs/Food/New"));
  EXPECT_FALSE(IsShown("Tabs/Stands/New"));

  // After switching to another tab and back, a press of the button must still buy the area only
  // once.
  menu.SetToggle(DepartmentId::Food);
  EXPECT_EQ(menu.GetUpgradeCells().back()->GetState(), UpgradeState::locked);
  menu.SetToggle(DepartmentId::Stands);
  game_->wallet->SetCurrency(price * 2);
  menu.Refresh();
  Tap(*cell(AreaId::Area_Stand_W)->buyButton);
  EXPECT_TRUE(game_->areas->GetAreaUnlocked(AreaId::Area_Stand_W));
  EXPECT_EQ(game_->wallet->GetCurrency(), price);
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(StadiumMenusTest, MessagesSelectTabsAndScrollToRows) {
  const auto& menu = *Open<ManagementMenu>("Management").GetSceneObject();
  menu.SendMessage("SetToggle", "Food");
  EXPECT_TRUE(Find("Tabs/Food")->GetComponent<engine::Toggle>()->IsOn());
  const auto rows = Find("List/Cells")->GetTransform().As<engine::RectTransform>();
  rows->SetAnchoredPosition({0, 900});
  menu.SendMessage("ScrollTo", "Area_Vendor");
  EXPECT_LT(rows->GetAnchoredPosition().y, 200);
}

TEST_F(StadiumMenusTest, EmptyLotsOpenThePageSellingTheirBuilding) {
  for (const engine::Ref<IBuilding>& lot : game_->scene->GetBuildingsController()->GetBuildings()) {
    if (game_->tuning->GetArea(lot->GetAreaId())->areaClass == AreaClass::Area_Store) {
      lot.As<tests::FakeBuilding>()->isBuilt = false;
      const auto menu = game_->menus->OpenPanel(lot->GetAreaId()).As<ManagementMenu>();
      RunSeconds(0.5);
      EXPECT_EQ(menu->GetUpgradeCells().front()->id.substr(0, 10), "Area_Store");
      return;
    }
  }
  FAIL() << "The stadium has no stores.";
}

TEST_F(StadiumMenusTest, BuyingAStoreFirstAsksWhatItSells) {
  game_->areas->UnlockAreaNoCost("Area_Stand_W");
  game_->areaUpgrades->UpgradeNoCost("stand_seats_a2", AreaId::Area_Stand_W,
                                     game_->worlds->GetWorld(), game_->zones->GetZone());
  game_->wallet->SetCurrency(1e9);
  auto& menu = Open<ManagementMenu>("Management");
  menu.SetToggle(DepartmentId::Stores);
  const auto store = menu.GetUpgradeCells().front();
  const std::string area = store->id;
  const std::string promised = GetText(store->GetSceneObject(), "Level/Text");
  EXPECT_EQ(promised, "<sprite index=0>20/min");
  Tap(*store->buyButton);
  EXPECT_TRUE(IsShown("StoreTypes"));
  EXPECT_FALSE(game_->areas->GetAreaUnlocked(area));
  Find("StoreTypes/List/Cells")->GetChild(1)->GetComponent<TypeSelectCell>()->Select();
  EXPECT_TRUE(game_->areas->GetAreaUnlocked(area));
  EXPECT_EQ(game_->areas->GetAreaCustomType(area), StoreType::Food02);
  EXPECT_FALSE(GetMenus().IsMenuOpen());

  RunSeconds(0.5);
  Open<ManagementMenu>("Management");
  EXPECT_EQ(GetText(store->GetSceneObject(), "Level/Text"), promised);
}

TEST_F(StadiumMenusTest, ShowsAVendorsIncomeForTheExistingSeats) {
  auto& menu = Open<ManagementMenu>("Management");
  menu.SetToggle(DepartmentId::Food);
  const auto vendor = menu.GetUpgradeCells().front()->GetSceneObject();
  EXPECT_EQ(GetText(vendor, "Level/Text"), "<sprite index=0>1.2/min");
  game_->areaUpgrades->UpgradeNoCost("stand_seats_a1", AreaId::Area_Stand_S,
                                     game_->worlds->GetWorld(), game_->zones->GetZone());
  menu.Refresh();
  EXPECT_EQ(GetText(vendor, "Level/Text"), "<sprite index=0>2.5/min");
}

TEST_F(StadiumMenusTest, ABuildingsPageShowsActiveBoosts) {
  const auto getIncome = [this](AreaId area) {
    OpenArea(area);
    const std::string income = GetText(GetMenus().GetCurrentMenu()->GetSceneObject(),
                                       "Window/Header/Figures/Second/Value");
    GetMenus().ForceCloseMenu();
    return income;
  };
  const AdsControllerOffer boost{RewardedVideoType::EarningsBoostStack, 2};
  EXPECT_EQ(getIncome(AreaId::Area_Stand_S), "<sprite index=0>10 this game");
  EXPECT_EQ(getIncome(AreaId::Area_Store_W1), "<sprite index=0>20/min");
  game_->boosts->ActivateRVPowerup(boost, 0);
  EXPECT_EQ(getIncome(AreaId::Area_Stand_S), "<sprite index=0>20 this game");
  EXPECT_EQ(getIncome(AreaId::Area_Store_W1), "<sprite index=0>20/min ×2");
  game_->boosts->DectivateRVPowerup(boost);
  EXPECT_EQ(getIncome(AreaId::Area_Store_W1), "<sprite index=0>20/min");
}

TEST_F(StadiumMenusTest, AHeldButtonBuysUntilTheLastLevel) {
  constexpr AreaId area = AreaId::Area_Stand_W;
  game_->areas->UnlockAreaNoCost("Area_Stand_W");
  auto& menu = OpenArea(area);
  const auto first = menu.GetCells().at(0);
  const auto third = menu.GetCells().at(2);
  game_->wallet->SetCurrency(0);
  RunSeconds(0.2);
  EXPECT_EQ(first->GetState(), ActivityItemCell::State::CannotAfford);
  EXPECT_EQ(third->GetState(), ActivityItemCell::State::Locked);
  EXPECT_EQ(GetText(third->GetSceneObject(), "Locked/Reason"), "Build this first: Lower Deck 2");

  game_->wallet->SetCurrency(1e30);
  RunSeconds(0.2);
  const int level = game_->areaUpgrades->GetUpgradeLevel(area, first->GetUpgradeId());
  Touch(*first->GetBuyButton());
  EXPECT_EQ(game_->areaUpgrades->GetUpgradeLevel(area, first->GetUpgradeId()), level + 1);
  EXPECT_FALSE(menu.GetScrollRect()->IsEnabled());
  RunSeconds(60);
  const int maximum = game_->areaUpgrades->GetMaximumUpgradeLevel(area, first->GetUpgradeId());
  EXPECT_EQ(game_->areaUpgrades->GetUpgradeLevel(area, first->GetUpgradeId()), maximum);
  EXPECT_EQ(first->GetState(), ActivityItemCell::State::MaxedOut);
  EXPECT_TRUE(menu.GetScrollRect()->IsEnabled());
  const auto second = menu.GetCells().at(1);
  Tap(*second->GetBuyButton());
  EXPECT_EQ(game_->areaUpgrades->GetUpgradeLevel(area, second->GetUpgradeId()), 1);

  // The menu reuses the buy button for the next building. The button must work there, although it
  // was never released.
  menu.Close();
  RunSeconds(0.5);
  OpenArea(AreaId::Area_Training_01);
  const auto& cell = *menu.GetCells().at(0);
  const int before =
      game_->areaUpgrades->GetUpgradeLevel(AreaId::Area_Training_01, cell.GetUpgradeId());
  Tap(*cell.GetBuyButton());
  EXPECT_EQ(game_->areaUpgrades->GetUpgradeLevel(AreaId::Area_Training_01, cell.GetUpgradeId()),
            before + 1);

  GetMenus().ForceCloseMenu();
  game_->menus->OpenPanel("ActivityArea");
  RunSeconds(0.5);
  EXPECT_TRUE(menu.GetCells().empty());
}

TEST_F(StadiumMenusTest, HoldingTheButtonSpendsAtMostAQuarter) {
  constexpr AreaId area = AreaId::Area_Stand_S;
  const auto cell = OpenArea(area).GetCells().at(0);
  const auto getLevel = [&] {
    return game_->areaUpgrades->GetUpgradeLevel(area, cell->GetUpgradeId());
  };
  // The price as a fraction of the player's money.
  for (const double price : {0.9, 0.24, 0.001}) {
    const int before = getLevel();
    const double money =
        game_->areaUpgrades->GetUpgradeCost(area, cell->GetUpgradeId(), game_->worlds->GetWorld(),
                                            game_->zones->GetZone()) /
        price;
    game_->wallet->SetCurrency(money);
    RunSeconds(0.2);
    Touch(*cell->GetBuyButton());
    EXPECT_EQ(getLevel(), before + 1);
    RunSeconds(5);
    // Money that comes in during the hold is not spent.
    game_->wallet->SetCurrency(game_->wallet->GetCurrency() + money);
    RunSeconds(25);
    const double spent = 2 * money - game_->wallet->GetCurrency();
    if (price > 0.125) {
      EXPECT_EQ(getLevel(), before + 1);
    } else {
      EXPECT_GT(spent, money * 0.2);
      EXPECT_LE(spent, money * 0.25);
    }
    EXPECT_EQ(GetText(cell->GetSceneObject(), "Button/Caption"), "Tap again");
    Lift(*cell->GetBuyButton());
    EXPECT_EQ(GetText(cell->GetSceneObject(), "Button/Caption"), "Upgrade");
  }
  const int level = getLevel();
  Tap(*cell->GetBuyButton());
  EXPECT_EQ(getLevel(), level + 1);
}

TEST_F(StadiumMenusTest, NextWorldNeedsAnAreaAndConfirmation) {
  auto& menu = Open<PrestigeMenu>("Prestige");
  const auto cards = Find("List/Cells");
  const auto button = [&](std::size_t card) {
    return Find(cards->GetChild(card), "Buy/Button")->GetComponent<Brumbold::Ui::BrumboldButton>();
  };
  game_->wallet->SetCurrency(1e12);
  menu.Refresh();
  EXPECT_FALSE(button(1)->IsInteractable());
  game_->areas->UnlockAreaNoCost("Area_Stand_N");
  menu.Refresh();
  EXPECT_TRUE(button(1)->IsInteractable());

  const auto tap = [&](double pause, double held = 0.05) {
    const engine::Ref<Brumbold::Ui::BrumboldButton> pressed = button(1);
    Touch(*pressed);
    RunSeconds(held);
    Lift(*pressed);
    engine::PointerEventData data;
    pressed->OnPointerClick(data);
    RunSeconds(pause - held);
  };
  // These taps do not confirm the move: single ones, quick ones, a slow double or triple click, and
  // a double click that begins or ends with a held press.
  tap(6);
  for (int quick = 0; quick < 12; ++quick) {
    tap(0.2);
  }
  RunSeconds(6);
  tap(0.5);
  tap(0.5);
  tap(6);
  tap(0.2);
  tap(6, 2);
  tap(2.2, 2);
  tap(0.2);
  EXPECT_EQ(GetText(cards->GetChild(1), "Buy/Button/Caption"), "Sure? Tap again");
  RunSeconds(1);
  EXPECT_EQ(game_->worlds->GetWorld(), 0);
  tap(0.05);
  EXPECT_EQ(game_->worlds->GetWorld(), 1);
  EXPECT_EQ(game_->wallet->GetCurrency(), game_->wallet->GetStartingCurrency(1));
  EXPECT_EQ(cards->GetChildCount(), 3u);
  RunSeconds(1);
  EXPECT_EQ(cards->GetChildCount(), 2u);

  // The card of the previous world also disappears if the menu closes during its animation.
  game_->wallet->SetCurrency(1e12);
  game_->areas->UnlockAreaNoCost("Area_Stand_N");
  // Four taps at a steady pace also confirm the move.
  for (int steady = 0; steady < 4; ++steady) {
    EXPECT_EQ(game_->worlds->GetWorld(), 1);
    tap(0.5);
  }
  EXPECT_EQ(game_->worlds->GetWorld(), 2);
  menu.Close();
  RunSeconds(1);
  EXPECT_TRUE(GetMenus().GetCurrentMenu().As<PrestigeToast>());
  Open<PrestigeMenu>("Prestige");
  EXPECT_EQ(cards->GetChildCount(), 2u);
}

TEST_F(StadiumMenusTest, TheTeamsNameHasTwoToThirtyNineCharacters) {
  auto& menu = Open<InfoMenu>("Info");
  const auto name = [this] { return game_->customisation->GetCustomName(); };
  const auto field = Find("Main/Team/Field/Text")->GetComponent<engine::TextGraphic>();
  for (const std::size_t length : {2u, 39u}) {
    field->SetText(std::string(length, 'x'));
    menu.SetTeamName();
    EXPECT_EQ(name().size(), length);
  }
  for (const std::string& wrong :
       {std::string(1, 'y'), std::string(40, 'y'), std::string(5, ' ')}) {
    field->SetText(wrong);
    menu.SetTeamName();
    EXPECT_EQ(name(), std::string(39, 'x'));
    EXPECT_EQ(field->GetText(), name());
  }
  EXPECT_EQ(GetText("Main/MatchValue/Info"), "<sprite index=0>1000");
  menu.ToggleSelected(3);
  EXPECT_EQ(game_->customisation->GetCustomChosenUniform(), 3);

  GetField().gameValue = 10;
  RunSeconds(1.5);
  EXPECT_EQ(GetText("Main/HitBonus/Info"), "<sprite index=0>0.5")
      << "Small bonuses must be shown with decimals.";
}

TEST_F(StadiumMenusTest, StoresTheAnswerToTheNotificationRequest) {
  enum class Answer { Accept, Close, BackKey };
  for (const Answer answer : {Answer::Accept, Answer::Close, Answer::Accept, Answer::BackKey}) {
    game_->ShowEnableNotificationsRequest("enable_notifications_title",
                                          "enable_construction_notifications", "enable_button");
    RunSeconds(0.5);
    const auto popup = GetMenus().GetCurrentMenu();
    EXPECT_EQ(GetText("Accept/Label"), "Yes, please");
    engine::PointerEventData click;
    if (answer == Answer::Accept) {
      Find("Accept")->GetComponent<engine::Button>()->OnPointerClick(click);
    } else if (answer == Answer::BackKey) {
      PressBack();
    } else {
      popup->GetCloseButton()->OnPointerClick(click);
    }
    EXPECT_EQ(game_->AreNotificationsEnabled(), answer == Answer::Accept);
    EXPECT_FALSE(GetMenus().IsMenuOpen());
    RunSeconds(0.5);
  }
}

TEST_F(StadiumMenusTest, SellsGemUpgradesWhileTheGemsLast) {
  const auto item = game_->tuning->GetHardCurrencyItemList().front();
  game_->wallet->SetHardCurrency(0);
  Open<IAPUpgradesMenu>("Upgrades");
  const auto row = Find("List/Cells")->GetChild(0)->GetComponent<IapUpgradeCell>();
  Tap(*row->buyButton);
  EXPECT_EQ(game_->hardCurrencyItems->GetHardCurrencyItemLevel(item), 0);
  game_->wallet->SetHardCurrency(100);
  Touch(*row->buyButton);
  RunSeconds(30);
  EXPECT_EQ(game_->hardCurrencyItems->GetHardCurrencyItemLevel(item), 1)
      << "The second level costs more than a quarter of the gems, so it needs another tap.";
  EXPECT_EQ(row->costText->GetText(), "<size=72%>Tap again</size><br><sprite index=2> 20");
  Lift(*row->buyButton);
  EXPECT_EQ(row->costText->GetText(), "<size=72%>Upgrade</size><br><sprite index=2> 20");
  game_->wallet->SetHardCurrency(1e9);
  Touch(*row->buyButton);
  EXPECT_EQ(game_->hardCurrencyItems->GetHardCurrencyItemLevel(item), 2);
  RunSeconds(30);
  EXPECT_EQ(game_->hardCurrencyItems->GetHardCurrencyItemLevel(item), item->GetLevelCount() - 1);
  EXPECT_EQ(row->costText->GetText(), "MAX");
  EXPECT_EQ(row->progressBar->progress, 1);
  Lift(*row->buyButton);
  Tap(*Find("List/Cells")->GetChild(1)->GetComponent<IapUpgradeCell>()->buyButton);
  EXPECT_EQ(game_->hardCurrencyItems->GetHardCurrencyItemLevel(
                game_->tuning->GetHardCurrencyItemList().at(1)),
            1);
}

}  // namespace StadiumMenusTests
}  // namespace Game
