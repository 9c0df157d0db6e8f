#include "game/program/touch_script.h"

#include "engine/ui/controls/button.h"
#include "engine/ui/mesh_text.h"
#include "game/program/picture_series.h"
#include "game/program/scripted_finger.h"
#include "tests/engine/ui/pointer_fixture.h"

namespace Game {
namespace TouchScriptTests {

TEST(TouchScriptTest, ReportsFaultySteps) {
  for (const auto& [script, complaint] : std::vector<std::pair<const char*, const char*>>{
           {"tap A at 1; poke B at 2", "\"poke B at 2\", \"poke\" is none of"},
           {"tap Big button at 2", "needs quotes"},
           {"tap A at soon", "\"soon\" stands where the time should"},
           {"hold A at 2", "\"at\" stands where the seconds should"},
           {"tap A", "is missing"},
           {"tap 'A at 2", "A quote has no end"},
           {"tap A at 2 tap B at 3", "\"tap\" is too much"}}) {
    try {
      ReadTouchScript(script);
      ADD_FAILURE() << script;
    } catch (const engine::ArgumentError& error) {
      EXPECT_NE(std::string(error.what()).find(complaint), std::string::npos) << error.what();
    }
  }
}

TEST(PictureTimesTest, CanBeRangesAndAreSorted) {
  EXPECT_EQ(ReadPictureTimes("4,2..2.3/0.1"), (std::vector<double>{2, 2.1, 2.2, 2.3, 4}));
  EXPECT_EQ(ReadPictureTimes("0..1/0.5"), (std::vector<double>{0, 0.5, 1}));
}

TEST(PictureTimesTest, MustBeValidAndAtMost200) {
  const char* const noTime = "";
  const char* const negativeTime = "-1";
  const char* const missingSecondTime = "2,";
  const char* const missingStep = "2..3";
  const char* const stepOfZero = "2..3/0";
  const char* const endBeforeStart = "3..2/0.1";
  const char* const tooManyPictures = "1..9999/0.1";
  const char* const twice101Pictures = "0..1/0.01,0..1/0.01";
  for (const char* faulty : {noTime, negativeTime, missingSecondTime, missingStep, stepOfZero,
                             endBeforeStart, tooManyPictures, twice101Pictures}) {
    EXPECT_THROW(ReadPictureTimes(faulty), engine::ArgumentError) << faulty;
  }
}

class ScriptedFingerTest : public tests::PointerFixture {
 protected:
  ScriptedFingerTest() { StartEventSystem(); }

  // Adds a button that appends `report` to `clicked_`. `place` starts at the lower left corner.
  void AddButton(const char* name, const engine::Rectangle& place, const std::string& report) {
    const auto object = AddImage(name, canvas_, place);
    subscriptions_.push_back(object->AddComponent<engine::Button>()->Clicked().Subscribe(
        [this, report] { clicked_.push_back(report); }));
  }

  // Returns the positions of the finger in each frame.
  std::vector<glm::vec2> Play(const char* script, double seconds) {
    ScriptedFinger finger(ReadTouchScript(script));
    std::vector<glm::vec2> places;
    constexpr double frame = 1.0 / 60;
    for (int number = 1; number * frame <= seconds; ++number) {
      finger.Play(number * frame);
      RunFrames(1, frame);
      for (const engine::Touch& touch : engine::GetService<engine::Input>().GetTouches()) {
        places.push_back(touch.position);
      }
    }
    return places;
  }

  std::vector<std::string> clicked_;
  std::vector<engine::Subscription> subscriptions_;
};

TEST_F(ScriptedFingerTest, FindsObjectsByNamePathTextNumberAndPlace) {
  AddButton("A", {0, 300, 100, 100}, "A");
  AddButton("B", {100, 300, 100, 100}, "first B");
  AddButton("B", {200, 300, 100, 100}, "second B");
  const auto label = AddElement("Label", canvas_->GetChild(0), {10, 10, 80, 80});
  label->AddComponent<engine::MeshText>()->SetText("Buy it");
  // The text is on A. The last tap is on the first B, because the screen is 400 pixels high, and
  // scripts count y from its top.
  Play("tap Canvas/A at 0.1; tap 'Buy it' at 0.3; tap B#2 at 0.5; tap 150,50 at 0.7", 1);
  EXPECT_EQ(clicked_, (std::vector<std::string>{"A", "A", "second B", "first B"}));
}

TEST_F(ScriptedFingerTest, ReportsAMissingObjectAndListsExistingOnes) {
  AddButton("Sell", {0, 300, 100, 100}, "Sell");
  Play("tap Buy at 0.1; tap Sell at 0.2", 0.5);
  EXPECT_EQ(clicked_, std::vector<std::string>{"Sell"});
  const std::vector<std::string> reports = TakeExceptions();
  ASSERT_EQ(reports.size(), 1u);
  EXPECT_NE(reports[0].find("\"tap Buy at 0.1\" touched nothing"), std::string::npos);
  // The middle of the button, from the upper left corner of the screen, which is 400 pixels high.
  EXPECT_NE(reports[0].find("Sell  50,50"), std::string::npos) << reports[0];
}

TEST_F(ScriptedFingerTest, DragsMoveEvenlyInPictureCoordinates) {
  // The finger moves to the left by 40 pixels, and up by 60.
  const std::vector<glm::vec2> places = Play("drag 100,300 -40,-60 0.1 at 0.1", 0.5);
  // 0.1 seconds are 6 frames, after the frame in which the finger touches the screen.
  ASSERT_EQ(places.size(), 1 + 6u);
  // The screen is 400 pixels high. In the script, y counts from its top. In the game, it counts
  // from the bottom.
  EXPECT_EQ(places.front(), glm::vec2(100, 400 - 300));
  EXPECT_NEAR(places[3].y, 100 + 60 / 2, 0.1);
  EXPECT_EQ(places.back(), glm::vec2(100 - 40, 100 + 60));
}

}  // namespace TouchScriptTests
}  // namespace Game
