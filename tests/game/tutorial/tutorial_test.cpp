#include "game/tutorial/tutorial_controller.h"

#include <gtest/gtest.h>

#include "engine/assets/authored_reader.h"
#include "engine/base/object_heap.h"
#include "engine/platform/input.h"
#include "framework/ui/data/selector_nodes.h"
#include "game/match/field_manager.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/program/touch_targets.h"
#include "tests/game/stadium_fixture.h"

namespace Game {
namespace TutorialTests {

// A new player, who does just what he is told.
class TutorialTest : public tests::StadiumFixture {
 protected:
  void Begin() {
    application_.Start("First");
    WaitForTutorial();
  }
  void WaitForTutorial() {
    Pass(6);
    // Crowds take most of the test's time, and have no part in it.
    engine::Destroy(engine::GetService<engine::Scenes>().FindActiveObject("Visitors"));
  }

  static TutorialController& GetTutorial() {
    return *GetGame().GetTutorialController().As<TutorialController>();
  }
  static std::string GetStep() {
    return GetTutorial().IsRunning() ? GetTutorial().GetCurrentPhase()->GetCurrentState()->GetId()
                                     : std::string();
  }

  void Swipe(const glm::vec2& from, const glm::vec2& to) {
    engine::Input& input = engine::GetService<engine::Input>();
    engine::TouchEvent event{0, engine::TouchAction::Down};
    event.contact.position = from;
    input.Queue(event);
    event.action = engine::TouchAction::Move;
    event.contact.position = to;
    input.Queue(event, 0.05);
    event.action = engine::TouchAction::Up;
    input.Queue(event, 0.1);
    Pass(0.3);
  }
  // False when it is not there.
  bool TapOn(const std::string& target) {
    try {
      Touch(FindTouchTarget(target).position);
      return true;
    } catch (const engine::KeyNotFoundError&) {
      return false;
    }
  }
  void PressBack() {
    engine::Input& input = engine::GetService<engine::Input>();
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, true});
    input.Queue(engine::ButtonEvent{engine::InputButton::Back, false}, 0.1);
    Pass(1);
  }

  // The coach, with what he says.
  static engine::Ref<engine::SceneObject> FindPanel() {
    return engine::FindBelow(*engine::GetService<engine::Scenes>().FindActiveObject("Tutorial"),
                             "Screen/Coach/Panel");
  }
  // The middle of the mask's hole.
  static std::optional<glm::vec2> FindHole() {
    const auto mask = engine::GetService<engine::Scenes>().FindComponent<UIBlocker>();
    if (!mask) {
      return std::nullopt;
    }
    const auto corners = [&mask](std::size_t panel) {
      return mask->GetSceneObject()
          ->GetChild(panel)
          ->GetTransform()
          .As<engine::RectTransform>()
          ->GetWorldCorners();
    };
    return glm::vec2(corners(2)[2].x + corners(3)[0].x, corners(0)[2].y + corners(1)[0].y) / 2.0f;
  }

  void Obey() {
    const std::string step = GetStep();
    if (const std::optional<glm::vec2> hole = FindHole()) {
      Touch(*hole);
    } else if (step == "hello_tap") {
      Touch({540, 900});
    } else if (step == "look_swipe") {
      Swipe({400, 1000}, {600, 1000});
    } else if (step == "stand") {
      TapOn("SouthStand");
    } else if (step == "match") {
      TapOn("Find opponent") || TapOn("Play ball!");
    } else if (step == "vendor") {
      TapOn("Vendors");
      TapOn("Button#1");
    }
    Pass(0.5);
  }
  bool ObeyUntil(const std::function<bool()>& done) {
    for (int deed = 0; deed < 150 && !done(); ++deed) {
      Obey();
    }
    return done();
  }
  bool ObeyUntilStep(const std::string& step) {
    return ObeyUntil([&step] { return GetStep() == step; });
  }
  static bool IsComplete(const char* phase) {
    return GetGame().GetSaveGameManager().GetInt(std::string("tutorial_phase_") + phase, 0) == 1;
  }
  static void ExpectFreePlayer() {
    EXPECT_FALSE(FindHole());
    EXPECT_TRUE(GetGame().IsInputEnabled());
    EXPECT_TRUE(GetScreen().uAButtonsActiveSelector->GetCurrentBooleanState());
    EXPECT_TRUE(GetScreen().settingsButton->pressEnabled.GetValue());
    EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
  }
};

TEST_F(TutorialTest, WhoDoesAsHeIsToldPlaysHisFirstMatchAndHiresAVendor) {
  Begin();
  IdleGameManager& game = GetGame();
  ASSERT_TRUE(ObeyUntil([] { return IsComplete("match") && !GetTutorial().IsRunning(); }))
      << GetStep();
  EXPECT_EQ(game.GetUpgradeLevel(AreaId::Area_Stand_S, "stand_seats_b1"), 1);
  EXPECT_EQ(game.GetUpgradeLevel(AreaId::Area_Stand_S, "stand_seats_a1"), 2);
  EXPECT_GE(game.GetMatchCount(), 1);
  ExpectFreePlayer();

  // The next lesson waits for the money that it needs.
  Pass(3);
  EXPECT_FALSE(GetTutorial().IsRunning());
  game.SetCurrency(game.GetCurrency() + 50);
  ASSERT_TRUE(ObeyUntil([] { return GetTutorial().AllTutorialsDone(); })) << GetStep();
  EXPECT_TRUE(game.GetAreaUnlocked(AreaId::Area_Vendor_SA1));
  Pass(1);
  ExpectFreePlayer();
}

TEST_F(TutorialTest, BrokenOffItGoesOnWithTheLessonThatWasNotLearnt) {
  Begin();
  for (const auto& [step, next] : std::vector<std::pair<const char*, const char*>>{
           {"look_swipe", "hello_tap"}, {"seats", "stand"}, {"row", "team"}, {"match", "league"}}) {
    ASSERT_TRUE(ObeyUntilStep(step)) << step << ", but " << GetStep();
    GetGame().RestartTemplate();
    WaitForTutorial();
    ASSERT_TRUE(ObeyUntilStep(next)) << next << ", but " << GetStep();
  }
  ASSERT_TRUE(ObeyUntil([] { return IsComplete("match") && !GetTutorial().IsRunning(); }));
  ExpectFreePlayer();
}

}  // namespace TutorialTests
}  // namespace Game
