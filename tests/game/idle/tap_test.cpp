#include <gtest/gtest.h>

#include "engine/ui/pointer/event_system.h"
#include "framework/persistence/save/save_game_manager.h"
#include "game/economy/areas.h"
#include "game/idle/game_scene.h"
#include "game/idle/menus.h"
#include "game/idle/world_input.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/program/fingers.h"
#include "game/program/touch_targets.h"
#include "game/rules/areas.h"
#include "game/stadium/buildings/concession_dude.h"
#include "game/stadium/buildings/shop_building.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace TapTests {

// What the following functions return if a tap opens no menu.
constexpr char noMenu[] = "";

class TapTest : public tests::StadiumFixture {
 protected:
  // Closes the menu that the last touch has opened, and returns its class or `noMenu`.
  std::string TakeMenu() {
    const auto menus = GetGame().scene->GetGameMenuController().As<GameMenuController>();
    const engine::Ref<GameMenu> menu = menus->GetCurrentMenu();
    GetGame().menus->CloseAllMenus();
    GetGame().worldInput->SetInputEnabled(true);
    // Wait until the camera has moved back from the building.
    RunSeconds(2);
    return menu ? TypeOfObject(*menu).GetShortName() : std::string(noMenu);
  }
  std::string TapOn(const std::string& name) {
    Touch(FindTouchTarget(name).position);
    return TakeMenu();
  }
  std::string TapOnPlayer() {
    TouchPlayer();
    return TakeMenu();
  }
  // Taps up to twenty times, because the HUD may hide a moving player or vendor at first.
  template <typename Attempt>
  bool TapUntil(const Attempt& tryTap) {
    return RunUntil(1, 0.05, tryTap);
  }
  template <typename Kind>
  static engine::Ref<Kind> GetBuilding(AreaId area) {
    return GetGame().scene->GetBuildingsController()->GetBuildingById(area).As<Kind>();
  }
  // Gives the building the earnings of this time, and waits until its coin has appeared.
  template <typename Shop>
  void LetEarn(Shop& shop, const std::string& area) {
    constexpr double seconds = 600;
    GetGame().GetSaveGameManager().SetDouble(area + "_world0_takings", seconds);
    shop.LoadTakings();
    RunSeconds(0.5);
  }
};

TEST_F(TapTest, StadiumTapsOpenMenus) {
  Boot();
  GetGame().areas->UnlockAreaNoCost("Area_Store_W1");
  RunSeconds(0.5);
  EXPECT_EQ(TapOn("Store_W1"), "ActivityAreaMenu");
  EXPECT_EQ(TapOn("Store_W2"), "ManagementMenu") << "An empty lot opens the menu that sells it.";
  EXPECT_EQ(TapOn("Management"), "ManagementMenu");
  std::string playerMenu;
  TapUntil([&] {
    playerMenu = TapOnPlayer();
    return playerMenu != noMenu;
  });
  EXPECT_EQ(playerMenu, "SkillsMenu");
  GetInvestorCar()->Appear();
  // Wait until the car has arrived.
  RunSeconds(60);
  EXPECT_EQ(TapOn("InvestorCar/Tap"), "VideoRewardPopup");
}

TEST_F(TapTest, TapsCollectMoneyInsteadOfOpeningMenus) {
  Boot();
  GetGame().areas->UnlockAreaNoCost("Area_Store_W1");
  GetGame().areas->UnlockAreaNoCost("Area_Vendor_SA1");
  const auto store = GetBuilding<ShopBuilding>(AreaId::Area_Store_W1);
  const auto vendor = GetBuilding<ConcessionDude>(AreaId::Area_Vendor_SA1);
  LetEarn(*store, "Area_Store_W1");
  LetEarn(*vendor, "Area_Vendor_SA1");
  const double takings = store->GetCurrentValue();
  EXPECT_EQ(TapOn("Store_W1"), noMenu);
  EXPECT_LT(store->GetCurrentValue(), takings);

  // Vendors pay even while nothing else can be tapped.
  GetGame().worldInput->ToggleBuildingTaps(false);
  EXPECT_EQ(TapOn("Store_W1"), noMenu);
  EXPECT_EQ(TapOnPlayer(), noMenu);
  ASSERT_TRUE(vendor->IsMoneyAvailable());
  EXPECT_TRUE(TapUntil([&] {
    EXPECT_EQ(TapOn("Vendor_SA1/Built/Figure"), noMenu);
    return !vendor->IsMoneyAvailable();
  }));
}

TEST_F(TapTest, TapsNextToACoinCollectItsMoney) {
  Boot();
  // Behind the vendor's coin is the lot of this store, where a tap would open a menu.
  GetGame().areas->UnlockAreaNoCost("Area_Vendor_SA1");
  const auto vendor = GetBuilding<ConcessionDude>(AreaId::Area_Vendor_SA1);
  // As wide as a thumb, on a screen of 1080 pixels.
  constexpr float thumb = 130;
  for (const glm::vec2 miss : {glm::vec2(-thumb / 2, 0), glm::vec2(thumb / 2, 0),
                               glm::vec2(0, thumb / 2), glm::vec2(0, -thumb / 2)}) {
    LetEarn(*vendor, "Area_Vendor_SA1");
    ASSERT_TRUE(vendor->IsMoneyAvailable());
    GetGame().worldInput->Tap(
        FindTouchTarget("Vendor_SA1/Built/Figure/Takings/Coin/Sign").position + miss);
    EXPECT_FALSE(vendor->IsMoneyAvailable()) << miss.x << ", " << miss.y;
    EXPECT_EQ(TakeMenu(), noMenu);
  }
}

TEST_F(TapTest, CoinsOfVendorsLeaveTheStoresFree) {
  Boot();
  for (const AreaId area : {AreaId::Area_Store_W1, AreaId::Area_Store_W2, AreaId::Area_Store_W3,
                            AreaId::Area_Store_W4}) {
    GetGame().areas->UnlockAreaNoCost(engine::GetEnumerationName(area));
  }
  for (const AreaId area : {AreaId::Area_Vendor_SA1, AreaId::Area_Vendor_SB1}) {
    GetGame().areas->UnlockAreaNoCost(engine::GetEnumerationName(area));
    LetEarn(*GetBuilding<ConcessionDude>(area), engine::GetEnumerationName(area));
  }
  for (const char* const store : {"Store_W1", "Store_W2", "Store_W3", "Store_W4"}) {
    EXPECT_EQ(TapOn(store), "ActivityAreaMenu") << store;
  }
}

TEST_F(TapTest, TapsMayIncludeASlightMovement) {
  Boot();
  const auto drag = [this](float pixels, double seconds) {
    const glm::vec2 place = FindTouchTarget("Store_W2").position;
    Fingers().Drag(place, place + glm::vec2(pixels, 0), seconds);
    RunSeconds(1);
    return TakeMenu();
  };
  constexpr float slightMovement = 20;
  constexpr float longMovement = 80;
  // The movement takes a single frame, or many frames if the player taps slowly.
  for (const double seconds : {0.02, 0.5}) {
    EXPECT_EQ(drag(slightMovement, seconds), "ManagementMenu") << seconds;
    EXPECT_EQ(drag(longMovement, seconds), noMenu) << seconds;
  }
}

TEST_F(TapTest, TapsDoNotCountWhileAnotherFingerDrags) {
  Boot();
  const glm::vec2 place = FindTouchTarget("Store_W2").position;
  const glm::vec2 otherPlace = place + glm::vec2(100);
  constexpr double tapSeconds = 0.2;
  constexpr double otherSeconds = 0.03;
  Fingers hand;
  // Both fingers touch the screen at the same time.
  hand.Press(place, tapSeconds);
  hand.Drag(otherPlace, otherPlace + glm::vec2(100), otherSeconds);
  RunSeconds(1);
  EXPECT_EQ(TakeMenu(), noMenu);
  // If the other finger only taps, the first finger's tap counts.
  hand.Press(place, tapSeconds);
  hand.Press(otherPlace, otherSeconds);
  RunSeconds(1);
  EXPECT_EQ(TakeMenu(), "ManagementMenu");
}

TEST_F(TapTest, DoubleClickOnAPopupDoesNotOpenTheStoreBehindIt) {
  Boot();
  const auto isMenuOpen = [] { return GetGame().scene->GetGameMenuController()->IsMenuOpen(); };
  Fingers finger;
  constexpr double pressSeconds = 0.05;
  // After an absence, a popup with a collect button welcomes the player back.
  LeaveGameFor(3600);
  const glm::vec2 collect = FindTouchTarget("Collect").position;
  finger.Press(collect, pressSeconds);
  RunSeconds(2);
  // Move the view so that the next popup's button is in front of a store.
  finger.Drag(FindTouchTarget("Store_W2").position, collect, 0.5);
  RunSeconds(2);
  LeaveGameFor(3600);
  // The first press of the double click closes the popup.
  finger.Press(collect, pressSeconds);
  RunSeconds(0.3);
  finger.Press(collect, pressSeconds);
  RunSeconds(1);
  EXPECT_FALSE(isMenuOpen());
  // Later presses reach the store, as soon as the batter's panel doesn't cover it.
  EXPECT_TRUE(TapUntil([&] {
    finger.Press(collect, pressSeconds);
    RunSeconds(1);
    return isMenuOpen();
  }));
}

TEST_F(TapTest, DoubleClickOnAVendorDoesNotHitWhatIsBehindThem) {
  Boot();
  GetGame().areas->UnlockAreaNoCost("Area_Vendor_SA1");
  RunSeconds(2);
  const glm::vec2 place = FindTouchTarget("Vendor_SA1/Built/Figure").position;
  // Tap the vendor directly, because the HUD may cover them.
  GetGame().worldInput->Tap(place);
  // The vendor may have walked on before the second press.
  Fingers().Press(place, 0.2);
  RunSeconds(0.1);
  constexpr int firstFinger = 0;
  const engine::PointerEventData* const pointer =
      engine::EventSystem::GetCurrent()->FindPointer(firstFinger);
  ASSERT_NE(pointer, nullptr);
  EXPECT_TRUE(pointer->isAccidental) << "The game must ignore the second press.";
}

}  // namespace TapTests
}  // namespace Game
