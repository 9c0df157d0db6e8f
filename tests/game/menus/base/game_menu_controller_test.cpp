#include <cmath>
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
#include "template/widgets/still_part.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace GameMenuControllerTests {

// Records which layers are drawn into the still pictures behind the menus.
class TestRenderer final : public engine::TextureRenderer {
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
    int count = 0;
    for (const std::uint64_t play : getPlayed()) {
      count += before.contains(play) ? 0 : 1;
    }
    return count;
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
  EXPECT_EQ(CountSounds("close", [this] { PressBack(); }), 1);
  openMenu();
  EXPECT_EQ(
      CountSounds("close",
                  [&] { Touch(glm::vec2(menu->GetCloseButton()->GetTransform()->GetPosition())); }),
      1);
  EXPECT_FALSE(GetGame().scene->GetGameMenuController()->IsMenuOpen());
}

TEST_F(GameMenuControllerTest, BackKeyClosesTheTopmostMenu) {
  Boot();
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
  auto replacement = std::make_unique<TestRenderer>();
  const std::vector<engine::LayerMask>& seenLayers = replacement->seenLayers;
  engine::Services::Current().Replace<engine::TextureRenderer>(std::move(replacement));
  const engine::LayerMask& drawn = engine::Camera::GetMain()->cullingMask;
  const engine::LayerMask all = drawn;
  GetGame().menus->OpenMenu("RankMenu");
  RunSeconds(0.4);
  // The still picture has not covered the stadium yet.
  ASSERT_EQ(seenLayers.size(), 1u);
  EXPECT_EQ(drawn, all);
  GetGame().menus->OpenMenu("Info");
  RunSeconds(1);
  EXPECT_EQ(seenLayers, (std::vector<engine::LayerMask>{all, all}));
  EXPECT_EQ(drawn, engine::LayerMask{});
}

TEST_F(GameMenuControllerTest, MenuBackdropFadesInAtEachOpening) {
  Boot();
  const auto image = engine::GetService<engine::Scenes>()
                         .FindComponent<MenuBackdrop>(engine::Inactive::Include)
                         ->GetComponent<engine::RawImage>();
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

TEST_F(GameMenuControllerTest, DarkBackgroundAndCountersFadeInsteadOfSliding) {
  Boot();
  const auto menu = GetGame().menus->OpenMenu("Info").As<GameMenu>();
  const auto element = menu->GetTransform().As<engine::RectTransform>();
  const auto parts = menu->GetSceneObject()->GetComponentsInChildren<Template::StillPart>();
  ASSERT_EQ(parts.size(), 2u);
  const auto getPlaces = [&parts] {
    std::vector<float> places;
    for (const auto& part : parts) {
      places.push_back(std::round(part->GetTransform()->GetPosition().y));
    }
    return places;
  };
  const std::vector<float> begin = getPlaces();
  RunSeconds(0.15);
  EXPECT_LT(element->GetAnchoredPosition().y, -10);
  EXPECT_EQ(getPlaces(), begin);
  const auto group = parts[0]->GetComponent<engine::CanvasGroup>();
  EXPECT_GT(group->GetAlpha(), 0.1f);
  EXPECT_LT(group->GetAlpha(), 0.9f);
  RunSeconds(1);
  EXPECT_EQ(element->GetAnchoredPosition().y, 0);
  EXPECT_EQ(getPlaces(), begin);
  EXPECT_EQ(group->GetAlpha(), 1);
}

TEST_F(GameMenuControllerTest, DrawsNothingBehindAFullScreenMenu) {
  Boot();
  const auto screen = engine::GetService<engine::Scenes>().FindActiveObject("Hud");
  const engine::LayerMask seen = GetGame().scene->GetMainCam()->cullingMask;
  const auto isDrawn = [&] {
    const bool isDrawn = engine::CanvasGroup::GetAlphaAt(*screen) > 0;
    EXPECT_EQ(GetGame().scene->GetMainCam()->cullingMask, isDrawn ? seen : 0);
    return isDrawn;
  };
  const auto menu = GetGame().menus->OpenMenu("Info").As<GameMenu>();
  RunSeconds(0.2);
  EXPECT_TRUE(isDrawn()) << "The menu is still sliding in.";
  RunSeconds(1);
  EXPECT_FALSE(isDrawn());
  menu->Close();
  EXPECT_TRUE(isDrawn());
  GetGame().menus->OpenMenu("NotificationRequest");
  RunSeconds(1);
  EXPECT_TRUE(isDrawn()) << "This menu covers only a small part of the screen.";
}

}  // namespace GameMenuControllerTests
}  // namespace Game
