#include <gtest/gtest.h>

#include "engine/ui/pointer/event_system.h"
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
#include "template/panels/template_ui_manager.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace TapTests {

class TapTest : public tests::StadiumFixture {
 protected:
  // Closes the menu that the last touch has opened, and returns its class, or an empty text if
  // there was none.
  std::string TakeMenu() {
    const auto menus = GetGame().scene->GetGameMenuController().As<GameMenuController>();
    const engine::Ref<GameMenu> menu = menus->GetCurrentMenu();
    GetGame().menus->CloseAllMenus();
    GetGame().worldInput->SetInputEnabled(true);
    // Wait until the camera has moved back from the building.
    RunSeconds(2);
    return menu ? TypeOfObject(*menu).GetShortName() : std::string();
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
};

TEST_F(TapTest, StadiumTapsOpenMenusOrCollectMoney) {
  Boot();
  IdleGame& game = GetGame();
  game.areas->UnlockAreaNoCost("Area_Store_W1");
  game.areas->UnlockAreaNoCost("Area_Vendor_SA1");
  RunSeconds(0.5);
  const auto store = GetBuilding<ShopBuilding>(AreaId::Area_Store_W1);
  int openings = 0;
  const engine::Subscription heard = game.GetUiManager()->SoundHasTriggered().Subscribe(
      [&openings](Brumbold::Ui::ButtonSound sound, const std::string&) {
        openings += sound == Brumbold::Ui::ButtonSound::Open ? 1 : 0;
      });
  EXPECT_EQ(TapOn("Store_W1"), "ActivityAreaMenu");
  EXPECT_EQ(TapOn("Store_W2"), "ManagementMenu");
  EXPECT_EQ(TapOn("Management"), "ManagementMenu");
  std::string menu;
  EXPECT_TRUE(TapUntil([&] { return !(menu = TapOnPlayer()).empty(); }));
  EXPECT_EQ(menu, "SkillsMenu");

  GetInvestorCar()->Appear();
  RunSeconds(60);
  EXPECT_EQ(TapOn("InvestorCar/Tap"), "VideoRewardPopup");
  EXPECT_EQ(openings, 5);

  // A store that has earned money pays it out instead of opening its menu. Vendors pay even while
  // nothing else can be tapped.
  const double takings = store->GetCurrentValue();
  EXPECT_EQ(TapOn("Store_W1"), "");
  EXPECT_LT(store->GetCurrentValue(), takings);
  game.worldInput->ToggleBuildingTaps(false);
  EXPECT_EQ(TapOn("Store_W1"), "");
  EXPECT_EQ(TapOnPlayer(), "");
  const auto vendor = GetBuilding<ConcessionDude>(AreaId::Area_Vendor_SA1);
  ASSERT_TRUE(vendor->IsMoneyAvailable());
  EXPECT_TRUE(TapUntil([&] {
    EXPECT_EQ(TapOn("Vendor_SA1/Built/Figure"), "");
    return !vendor->IsMoneyAvailable();
  }));
  EXPECT_EQ(openings, 5);
}

TEST_F(TapTest, TapsMayIncludeASlightMovement) {
  Boot();
  const auto drag = [this](float distance, double seconds) {
    const glm::vec2 place = FindTouchTarget("Store_W2").position;
    Fingers().Drag(place, place + glm::vec2(distance, 0), seconds);
    RunSeconds(1);
    return TakeMenu();
  };
  // The drag takes a single frame, or many frames if the player taps slowly.
  for (const double seconds : {0.02, 0.5}) {
    EXPECT_EQ(drag(20, seconds), "ManagementMenu") << seconds;
    EXPECT_EQ(drag(80, seconds), "") << seconds;
  }

  // If a thumb rests on the building while another finger drags, no menu opens. If the other finger
  // only taps, the thumb's tap still counts.
  Fingers hand;
  const glm::vec2 place = FindTouchTarget("Store_W2").position;
  hand.Press(place, 0.2);
  hand.Drag(place + glm::vec2(100), place + glm::vec2(200), 0.03);
  RunSeconds(1);
  EXPECT_EQ(TakeMenu(), "");
  hand.Press(place, 0.2);
  hand.Press(place + glm::vec2(100), 0.03);
  RunSeconds(1);
  EXPECT_EQ(TakeMenu(), "ManagementMenu");
}

TEST_F(TapTest, SecondPressOfADoubleClickHitsNothingNew) {
  Boot();
  const auto isMenuOpen = [] { return GetGame().scene->GetGameMenuController()->IsMenuOpen(); };
  Fingers finger;
  LeaveGameFor(3600);
  const glm::vec2 collect = FindTouchTarget("Collect").position;
  finger.Press(collect, 0.05);
  RunSeconds(2);
  // Move the view so that the next popup's button is in front of a store.
  finger.Drag(FindTouchTarget("Store_W2").position, collect, 0.5);
  RunSeconds(2);
  LeaveGameFor(3600);
  finger.Press(collect, 0.05);
  RunSeconds(0.3);
  finger.Press(collect, 0.05);
  RunSeconds(1);
  EXPECT_FALSE(isMenuOpen());
  finger.Press(collect, 0.05);
  RunSeconds(1);
  EXPECT_TRUE(isMenuOpen());
  TakeMenu();

  // A vendor may have walked on before the second press, which must not hit what is behind them.
  GetGame().areas->UnlockAreaNoCost("Area_Vendor_SA1");
  RunSeconds(2);
  const glm::vec2 place = FindTouchTarget("Vendor_SA1/Built/Figure").position;
  GetGame().worldInput->Tap(place);
  finger.Press(place, 0.2);
  RunSeconds(0.1);
  const engine::PointerEventData* const pointer = engine::EventSystem::GetCurrent()->FindPointer(0);
  EXPECT_TRUE(pointer != nullptr && pointer->isAccidental);
}

}  // namespace TapTests
}  // namespace Game
