#include "game/tutorial/tutorial_controller.h"

#include <gtest/gtest.h>

#include "engine/assets/authored_reader.h"
#include "engine/base/object_heap.h"
#include "framework/ui/data/selector_nodes.h"
#include "game/match/field_manager.h"
#include "game/menus/base/game_menu_controller.h"
#include "game/soak/pupil.h"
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

  // The coach, with what he says.
  static engine::Ref<engine::SceneObject> FindPanel() {
    return engine::FindBelow(*engine::GetService<engine::Scenes>().FindActiveObject("Tutorial"),
                             "Screen/Coach/Panel");
  }
  bool ObeyUntil(const std::function<bool()>& done) {
    for (int deed = 0; deed < 150 && !done(); ++deed) {
      pupil_.Obey(GetTutorial());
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
    EXPECT_FALSE(Soak::Pupil::FindHole());
    EXPECT_TRUE(GetGame().IsInputEnabled());
    EXPECT_TRUE(GetScreen().uAButtonsActiveSelector->GetCurrentBooleanState());
    EXPECT_TRUE(GetScreen().settingsButton->pressEnabled.GetValue());
    EXPECT_FALSE(FindPanel()->IsActiveInHierarchy());
  }

  Soak::Pupil pupil_{[this](double seconds) { Pass(seconds); }};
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
