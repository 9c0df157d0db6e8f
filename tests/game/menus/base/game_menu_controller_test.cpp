#include <algorithm>
#include <set>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "engine/platform/input.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/world/render_texture.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"
#include "game/idle/menus.h"
#include "game/menus/base/game_menu.h"
#include "game/menus/base/menu_backdrop.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace GameMenuControllerTests {

// Records which layers the main camera draws into the screenshots for the menus' backdrop.
class ScreenshotRecorder final : public engine::TextureRenderer {
 public:
  void Render(const engine::Camera& camera, engine::RenderTexture& /*target*/) override {
    if (engine::Ref<const engine::Camera>(&camera) == engine::Camera::GetMain()) {
      seenLayers.push_back(camera.cullingMask);
    }
  }

  std::vector<engine::LayerMask> seenLayers;
};

class GameMenuControllerTest : public tests::StadiumFixture {
 protected:
  void PressBack() {
    engine::Input& input = engine::GetService<engine::Input>();
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, true});
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, false}, 0.1);
    RunSeconds(1);
  }
  // Returns how often the clip starts during the action.
  template <typename Action>
  static int CountSounds(const std::string& clip, const Action& action) {
    // Each start of a sound has its own ID.
    const auto getPlayed = [&clip] {
      std::set<std::uint64_t> played;
      for (const engine::AudioSource* source : engine::AudioSource::GetAllActive()) {
        if (source->clip && source->clip->GetName() == clip) {
          played.insert(source->GetPlayId());
        }
      }
      return played;
    };
    const std::set<std::uint64_t> before = getPlayed();
    action();
    return static_cast<int>(std::ranges::count_if(
        getPlayed(), [&before](std::uint64_t play) { return !before.contains(play); }));
  }
};

TEST_F(GameMenuControllerTest, EveryKindOfPressPlaysItsSoundOnce) {
  Boot();
  const auto openMenu = [this] {
    const auto menu = GetGame().menus->OpenMenu("TeamManagement").As<GameMenu>();
    RunSeconds(1);
    return menu;
  };
  const auto menu = openMenu();
  EXPECT_EQ(CountSounds("tap", [this] { Tap("Batting order"); }), 1);

  // The back key and the close button play the same sound.
  EXPECT_EQ(CountSounds("close", [this] { PressBack(); }), 1);
  openMenu();
  const glm::vec2 closeButton(menu->GetCloseButton()->GetTransform()->GetPosition());
  EXPECT_EQ(CountSounds("close", [&] { Touch(closeButton); }), 1);
  EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
}

TEST_F(GameMenuControllerTest, BackKeyClosesTheTopmostMenu) {
  Boot();
  // Open a menu on top of the settings, which belong to the main screen.
  Press(GetScreen().settingsButton);
  GetGame().menus->OpenMenu("Info");
  RunSeconds(1);

  PressBack();
  EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
  EXPECT_EQ(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::Settings);

  PressBack();
  EXPECT_EQ(GetGame().hud->GetMainScreen()->GetCurrentMenuState(), MenuState::None);
}

TEST_F(GameMenuControllerTest, StadiumIsVisibleBehindAReplacementMenu) {
  Boot();
  auto recorder = std::make_unique<ScreenshotRecorder>();
  const std::vector<engine::LayerMask>& screenshots = recorder->seenLayers;
  engine::Services::Current().Replace<engine::TextureRenderer>(std::move(recorder));
  const engine::LayerMask& drawnLayers = engine::Camera::GetMain()->cullingMask;
  const engine::LayerMask stadium = drawnLayers;

  // Each menu's backdrop is a screenshot of the stadium. The controller takes it when the menu has
  // slid in. At this moment, the first menu's backdrop is still fading in over the stadium.
  GetGame().menus->OpenMenu("RankMenu");
  RunSeconds(0.4);
  ASSERT_EQ(screenshots.size(), 1u);
  EXPECT_EQ(drawnLayers, stadium);

  // The end of this fade must not hide the stadium from the next menu's screenshot.
  GetGame().menus->OpenMenu("Info");
  RunSeconds(1);
  EXPECT_EQ(screenshots, (std::vector<engine::LayerMask>{stadium, stadium}));
  EXPECT_EQ(drawnLayers, engine::LayerMask{}) << "The backdrop covers the stadium now.";
}

TEST_F(GameMenuControllerTest, MenuBackdropFadesInAtEachOpening) {
  Boot();
  const auto image = engine::GetService<engine::Scenes>()
                         .FindComponent<MenuBackdrop>(engine::Inactive::Include)
                         ->GetComponent<engine::RawImage>();
  // From 0 for transparent to 255 for opaque.
  const auto getDrawnAlpha = [&] { return int(image->GetMesh().vertices.at(0).colour.alpha); };
  for (int opening = 1; opening <= 2; ++opening) {
    GetGame().menus->OpenMenu("RankMenu");
    ASSERT_TRUE(RunUntil(1, 0.05, [&] { return image->IsActiveAndEnabled(); }));
    EXPECT_EQ(getDrawnAlpha(), 0) << "in the first frame, opening " << opening;
    RunSeconds(1);
    EXPECT_EQ(getDrawnAlpha(), 255);
    GetGame().scene->GetGameMenuController()->CloseMenu();
    RunSeconds(1);
  }
}

TEST_F(GameMenuControllerTest, DrawsNothingBehindAFullScreenMenu) {
  Boot();
  const auto mainScreen = engine::GetService<engine::Scenes>().FindActiveObject("Hud");
  const engine::LayerMask& drawnLayers = GetGame().scene->GetMainCam()->cullingMask;
  const engine::LayerMask stadium = drawnLayers;
  constexpr bool visible = true;
  constexpr bool hidden = false;
  const auto expectStadium = [&](bool isVisible, const char* reason) {
    EXPECT_EQ(drawnLayers, isVisible ? stadium : engine::LayerMask{}) << reason;
    EXPECT_EQ(engine::CanvasGroup::GetAlphaAt(*mainScreen) > 0, isVisible) << reason;
  };
  const auto menu = GetGame().menus->OpenMenu("Info").As<GameMenu>();
  RunSeconds(0.2);
  expectStadium(visible, "The menu is still sliding in.");
  RunSeconds(1);
  expectStadium(hidden, "The menu covers the whole screen.");
  menu->Close();
  expectStadium(visible, "The menu is sliding out.");
  RunSeconds(0.5);
  ASSERT_TRUE(GetGame().menus->OpenMenu("NotificationRequest"));
  RunSeconds(0.5);
  expectStadium(visible, "This menu covers only a small part of the screen.");
}

}  // namespace GameMenuControllerTests
}  // namespace Game
