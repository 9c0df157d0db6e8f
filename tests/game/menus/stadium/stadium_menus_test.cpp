/*
 * Checks how menus open, replace one another and close, and what the stadium behind them does
 * meanwhile. Transitions take simulated time, and a menu that is still sliding in can be neither
 * replaced nor closed, so the tests run half a second between steps unless the transition itself
 * is being tested. The general tests use the menu manager, the close button and the back key, some
 * of them for a whole list of menus. Further fixtures cover the building menu, the info menu and
 * the request for notifications, including what these change in the game.
 */
#include "engine/platform/input.h"
#include "engine/ui/controls/button.h"
#include "engine/world/camera.h"
#include "game/idle/customisation_profile.h"
#include "game/idle/game_scene.h"
#include "game/idle/menus.h"
#include "game/idle/world_input.h"
#include "game/menus/stadium/activity_area_menu.h"
#include "game/menus/stadium/building_menu.h"
#include "game/menus/stadium/info_menu.h"
#include "game/rules/areas.h"
#include "template/adverts/stand_in_screen.h"
#include "tests/game/menus/club_menu_fixture.h"

namespace Game {
namespace StadiumMenusTests {

// The tests of the close button and the back key loop over these keys, so a new menu is covered by
// them once it is added here. A key that OpenMenu() doesn't know makes it throw.
const std::string menuKeys[] = {
    "ActivityArea", "Building",    "CollectionMenu",      "Gacha",    "Info",
    "Management",   "MatchMaking", "NotificationRequest", "Prestige", "PrestigeToast",
    "RankMenu",     "Skills",      "TeamManagement",      "Upgrades"};

class StadiumMenusTest : public tests::ClubMenuFixture {
 protected:
  using ClubMenuFixture::ClubMenuFixture;

  // Queues the press and the release together and runs two short frames to handle them. Use
  // PressBackAndWait() if the menu must also have finished its slide.
  void PressBack() {
    engine::Input& input = engine::GetService<engine::Input>();
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, true});
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, false});
    RunFrames(2, 0.05);
  }
  void PressBackAndWait() {
    PressBack();
    RunSeconds(0.5);
  }
  bool IsStadiumInputEnabled() const { return game_->worldInput->IsInputEnabled(); }
};

TEST_F(StadiumMenusTest, OpeningMenuCannotBeReplacedOrClosed) {
  const auto info = GetMenus().OpenMenu("Info");
  // A refused request returns an empty handle instead of throwing.
  EXPECT_FALSE(GetMenus().OpenMenu("Management"));
  // This request is dropped, not postponed: the menu is still open when its slide has ended.
  GetMenus().CloseMenu();
  RunSeconds(0.5);
  EXPECT_EQ(GetMenus().GetCurrentMenu(), info);
  EXPECT_TRUE(GetMenus().IsMenuFullyOpened());
}

TEST_F(StadiumMenusTest, OpeningTheCurrentMenuAgainDoesNothing) {
  // Open() returns when the menu has opened fully, unlike OpenMenu(). The last check can therefore
  // tell whether the second request has started another slide.
  Open<InfoMenu>("Info");
  const auto info = GetMenus().GetCurrentMenu();
  EXPECT_EQ(GetMenus().OpenMenu("Info"), info);
  EXPECT_TRUE(GetMenus().IsMenuFullyOpened()) << "The menu must not slide in again.";
}

TEST_F(StadiumMenusTest, ReplacedMenuStaysVisibleUntilItHasSlidOut) {
  const auto& info = Open<InfoMenu>("Info");
  GetMenus().OpenMenu("Management");
  EXPECT_TRUE(info.GetSceneObject()->IsActiveSelf());
  RunSeconds(0.5);
  EXPECT_FALSE(info.GetSceneObject()->IsActiveSelf());
}

TEST_F(StadiumMenusTest, ClosedMenuIsReused) {
  const auto info = GetMenus().OpenMenu("Info");
  RunSeconds(0.5);
  GetMenus().CloseMenu();
  // Closing has two stages: IsMenuOpen() turns false at once, but IsMenuFullyClosed() turns true
  // only after the slide.
  EXPECT_FALSE(GetMenus().IsMenuOpen());
  EXPECT_FALSE(GetMenus().IsMenuFullyClosed()) << "The menu is still sliding out.";
  RunSeconds(0.5);
  EXPECT_TRUE(GetMenus().IsMenuFullyClosed());
  EXPECT_EQ(GetMenus().OpenMenu("Info"), info);
}

TEST_F(StadiumMenusTest, StadiumIgnoresInputWhileAMenuIsOpen) {
  EXPECT_TRUE(IsStadiumInputEnabled());
  GetMenus().OpenMenu("Info");
  // The stadium is blocked from the start of the slide, not from its end.
  EXPECT_FALSE(IsStadiumInputEnabled());
  RunSeconds(0.5);
  Open<GameMenu>("Management");
  EXPECT_FALSE(IsStadiumInputEnabled());
}

TEST_F(StadiumMenusTest, StadiumAcceptsInputAsSoonAsAMenuCloses) {
  // The three ways to close a menu are tried in turn: through the menu itself, through the manager
  // and by force. Each must give the input back before any time has run.
  Open<GameMenu>("Info").Close();
  EXPECT_TRUE(IsStadiumInputEnabled());
  RunSeconds(0.5);

  Open<GameMenu>("Info");
  GetMenus().CloseMenu();
  EXPECT_TRUE(IsStadiumInputEnabled());
  RunSeconds(0.5);

  Open<GameMenu>("Info");
  GetMenus().ForceCloseMenu();
  EXPECT_TRUE(IsStadiumInputEnabled());
}

TEST_F(StadiumMenusTest, ReportsTheCurrentMenuAfterEachTransition) {
  // Declared before the subscription, so that it outlives the callback that writes to it.
  std::vector<engine::Ref<IGameMenu>> reported;
  const auto subscription = GetMenus().TransitionDoneAction().Subscribe(
      [&reported](const engine::Ref<IGameMenu>& menu) { reported.push_back(menu); });
  const auto info = GetMenus().OpenMenu("Info");
  RunSeconds(0.5);
  const auto management = GetMenus().OpenMenu("Management");
  RunSeconds(0.5);
  GetMenus().CloseMenu();
  RunSeconds(0.5);
  // The empty handle at the end reports that no menu is left after the last transition.
  EXPECT_EQ(reported, (std::vector<engine::Ref<IGameMenu>>{info, management, nullptr}));
}

TEST_F(StadiumMenusTest, UnknownMenuThrowsAndOpensNothing) {
  EXPECT_THROW(GetMenus().OpenMenu("Nothing"), engine::ArgumentError);
  EXPECT_TRUE(GetMenus().IsMenuFullyClosed());
}

class VisibleStadiumTest : public StadiumMenusTest {
 protected:
  // Adds a main camera to the fixture's scene, so that a test can read which layers are drawn. The
  // text begins with a comma because it continues a list of objects.
  VisibleStadiumTest()
      : StadiumMenusTest(
            R"(, { "name": "Camera", "tag": "MainCamera", "components": [ { "type": "Camera" } ] })") {
  }
};

TEST_F(VisibleStadiumTest, ForceClosingAMenuShowsTheStadiumAtOnce) {
  // This reference follows the camera's mask as it changes, while the next line copies the value
  // from before the menu opens. Two references would compare the mask with itself.
  const engine::LayerMask& drawnLayers = game_->scene->GetMainCam()->cullingMask;
  const engine::LayerMask allLayers = drawnLayers;
  Open<GameMenu>("Info");
  RunSeconds(0.5);
  EXPECT_EQ(drawnLayers, engine::LayerMask{}) << "The menu hides the whole stadium.";
  GetMenus().ForceCloseMenu();
  // No time has run since the call, so a forced close must skip the slide and restore the camera
  // by itself.
  EXPECT_TRUE(GetMenus().IsMenuFullyClosed());
  EXPECT_EQ(drawnLayers, allLayers);
}

TEST_F(StadiumMenusTest, CloseButtonClosesEveryMenu) {
  for (const std::string& key : menuKeys) {
    SCOPED_TRACE(key);
    Open<GameMenu>(key);
    const auto menu = GetMenus().GetCurrentMenu();
    ASSERT_TRUE(menu);
    engine::PointerEventData click;
    menu->GetCloseButton()->OnPointerClick(click);
    RunSeconds(0.5);
    // Another menu may be open now, because the collection returns to the team menu.
    EXPECT_NE(GetMenus().GetCurrentMenu(), menu);
  }
}

TEST_F(StadiumMenusTest, BackKeyClosesEveryMenu) {
  for (const std::string& key : menuKeys) {
    SCOPED_TRACE(key);
    Open<GameMenu>(key);
    const auto menu = GetMenus().GetCurrentMenu();
    ASSERT_TRUE(menu);
    PressBackAndWait();
    EXPECT_NE(GetMenus().GetCurrentMenu(), menu);
    // The collection returns to the team menu, which must be closed, too.
    if (GetMenus().IsMenuOpen()) {
      PressBackAndWait();
    }
    EXPECT_TRUE(GetMenus().IsMenuFullyClosed());
    EXPECT_TRUE(IsStadiumInputEnabled());
  }
}

TEST_F(StadiumMenusTest, BackKeyDoesNotCloseAMenuThatIsStillOpening) {
  for (const std::string& key : menuKeys) {
    SCOPED_TRACE(key);
    // No time runs between this and the key press, so the press arrives during the slide. The menu
    // stays open afterwards, and the next key replaces it, which is allowed because it has opened
    // fully by then.
    const auto menu = GetMenus().OpenMenu(key);
    PressBackAndWait();
    EXPECT_EQ(GetMenus().GetCurrentMenu(), menu);
  }
}

TEST_F(StadiumMenusTest, BackKeyReturnsToTheFirstPageOfAMenu) {
  auto& menu = Open<InfoMenu>("Info");
  menu.OpenUniformMenu();
  RunSeconds(0.5);
  EXPECT_TRUE(menu.HasOverlay());
  // One press takes back one step: the page on top goes, and the menu under it stays.
  PressBackAndWait();
  EXPECT_FALSE(menu.HasOverlay());
  EXPECT_TRUE(IsOpen("Info"));
}

TEST_F(StadiumMenusTest, BackKeyDoesNotCloseAMenuBehindAnAdvert) {
  Open<InfoMenu>("Info");
  const auto advert = Template::StandInScreen::Show({}, [] {});
  // The advert is in front, so this press must not reach the menu. The same press after the advert
  // has closed shows that nothing else was holding the menu open.
  PressBack();
  EXPECT_TRUE(GetMenus().IsMenuOpen());
  advert->Close();
  RunSeconds(0.1);
  PressBack();
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

class BuildingMenuTest : public tests::ClubMenuFixture {
 protected:
  // Reaches the building menu through the upgrades of the south stand. The first wait is
  // necessary, because a menu that is still opening can't be replaced.
  BuildingMenuTest() {
    const auto upgrades = game_->menus->OpenPanel(AreaId::Area_Stand_S).As<ActivityAreaMenu>();
    RunSeconds(0.5);
    upgrades->OpenBuildingMenu();
    RunSeconds(0.5);
    menu_ = GetMenus().GetCurrentMenu().As<BuildingMenu>();
  }

  std::string GetTitle() const { return GetText(menu_->GetSceneObject(), "Window/Header/Title"); }
  // Returns the names of the buildings to which the camera has moved. There should be only one.
  std::vector<std::string> GetBuildingsInView() const {
    // Collects every match instead of stopping at the first, so a building that was not left
    // properly shows up as a second name. The names are localised so that they can be compared
    // with the title.
    std::vector<std::string> names;
    for (const auto& building : game_->scene->GetBuildingsController()->GetBuildings()) {
      if (building.As<tests::FakeBuilding>()->isMenuOpened) {
        names.push_back(
            game_->Localise(engine::GetEnumerationName(building->GetAreaId()), "buildings"));
      }
    }
    return names;
  }

  engine::Ref<BuildingMenu> menu_;
};

TEST_F(BuildingMenuTest, ArrowsLeadToTheNeighbouringBuildings) {
  EXPECT_EQ(GetTitle(), "South Stand");
  menu_->ScrollLeft();
  RunSeconds(0.5);
  // Which building is the neighbour doesn't matter here, only that the title and the camera agree
  // on it.
  EXPECT_NE(GetTitle(), "South Stand");
  EXPECT_EQ(GetBuildingsInView(), std::vector{GetTitle()});
  menu_->ScrollRight();
  RunSeconds(0.5);
  EXPECT_EQ(GetTitle(), "South Stand");
  EXPECT_EQ(GetBuildingsInView(), std::vector{GetTitle()});
}

class InfoMenuTest : public tests::ClubMenuFixture {
 protected:
  InfoMenuTest()
      : menu_(Open<InfoMenu>("Info")),
        nameField_(Find("Main/Team/Field/Text")->GetComponent<engine::TextGraphic>()) {}

  // Puts the name into the field without typing it. SetTeamName() then takes it from there.
  void EnterTeamName(const std::string& name) {
    nameField_->SetText(name);
    menu_.SetTeamName();
  }
  std::string GetTeamName() const { return game_->customisation->GetCustomName(); }

  // Must stay declared before nameField_, which is looked up in the menu that this member opens.
  InfoMenu& menu_;
  const engine::Ref<engine::TextGraphic> nameField_;
};

TEST_F(InfoMenuTest, AcceptsTeamNamesWithTwoToThirtyNineCharacters) {
  for (const std::size_t length : {2u, 39u}) {
    const std::string name(length, 'x');
    EnterTeamName(name);
    EXPECT_EQ(GetTeamName(), name);
  }
}

TEST_F(InfoMenuTest, KeepsTheOldTeamNameInsteadOfAWrongOne) {
  EnterTeamName("Old name");
  // One and 40 characters lie just outside the allowed range of 2 to 39. Five spaces lie within
  // it, so they must be refused for their content, not for their length.
  const std::string tooShort(1, 'y');
  const std::string tooLong(40, 'y');
  const std::string onlySpaces(5, ' ');
  for (const std::string& wrong : {tooShort, tooLong, onlySpaces}) {
    EnterTeamName(wrong);
    EXPECT_EQ(GetTeamName(), "Old name");
    // The field must show the old name again, too, or the player would think that the wrong one
    // had been accepted.
    EXPECT_EQ(nameField_->GetText(), "Old name");
  }
}

TEST_F(InfoMenuTest, ShowsTheMatchValueWithoutDecimals) {
  GetField().gameValue = 1000;
  menu_.Refresh();
  EXPECT_EQ(GetText("Main/MatchValue/Info"), "<sprite index=0>1000");
}

TEST_F(InfoMenuTest, RefreshesItselfWhenTheMatchValueChanges) {
  GetField().gameValue = 2000;
  // Nothing calls Refresh() here, so the menu must notice the new value by itself within this
  // time.
  RunSeconds(1.5);
  EXPECT_EQ(GetText("Main/MatchValue/Info"), "<sprite index=0>2000");
}

TEST_F(InfoMenuTest, SelectingAUniformSavesIt) {
  menu_.ToggleSelected(3);
  EXPECT_EQ(game_->customisation->GetCustomChosenUniform(), 3);
}

class NotificationRequestTest : public StadiumMenusTest {
 protected:
  // The arguments are keys, not texts: the button made with "enable_button" reads "Yes, please".
  void ShowRequest() {
    game_->ShowEnableNotificationsRequest("enable_notifications_title",
                                          "enable_construction_notifications", "enable_button");
    RunSeconds(0.5);
  }
  // Switches notifications on through the request itself. Without this, a test that expects them
  // to be off could pass because they had never been on.
  void EnableNotifications() {
    ShowRequest();
    Click("Accept");
    RunSeconds(0.5);
    ASSERT_TRUE(game_->AreNotificationsEnabled());
  }
};

TEST_F(NotificationRequestTest, AcceptingEnablesNotifications) {
  game_->SetNotificationsEnabled(false);
  ShowRequest();
  EXPECT_EQ(GetText("Accept/Label"), "Yes, please");
  Click("Accept");
  EXPECT_TRUE(game_->AreNotificationsEnabled());
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(NotificationRequestTest, ClosingTheRequestDisablesNotifications) {
  EnableNotifications();
  ShowRequest();
  engine::PointerEventData click;
  // Closing the request counts as a refusal, even if the player had accepted an earlier one.
  GetMenus().GetCurrentMenu()->GetCloseButton()->OnPointerClick(click);
  EXPECT_FALSE(game_->AreNotificationsEnabled());
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

TEST_F(NotificationRequestTest, BackKeyDisablesNotifications) {
  EnableNotifications();
  ShowRequest();
  // No half second follows, because the refusal and the closing must take effect with the key
  // press.
  PressBack();
  EXPECT_FALSE(game_->AreNotificationsEnabled());
  EXPECT_FALSE(GetMenus().IsMenuOpen());
}

}  // namespace StadiumMenusTests
}  // namespace Game
