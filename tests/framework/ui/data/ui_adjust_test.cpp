#include "engine/platform/screen.h"
#include "framework/ui/data/adjust/canvas_scaler_adjuster.h"
#include "framework/ui/data/adjust/rect_transform_adjusters.h"
#include "framework/ui/data/adjust/ui_adjust_scene_controller.h"
#include "tests/application_fixture.h"

namespace Brumbold::Ui::UiAdjust {
namespace UiAdjustTests {

class UiAdjustTest : public tests::ApplicationFixture {
 protected:
  // Opens a scene that is adjusted to this type of display. "None" means the device's own type,
  // which has no notch.
  void Open(const std::string& forcedType) {
    // Only the first matching entry of a list counts, so "Bar" never uses its second one.
    WriteData("scenes/Bar.json", R"({ "objects": [
        { "name": "Controller", "components": [
            { "type": "UiAdjustSceneController", "forceAdjustType": ")" +
                                     forcedType + R"(" } ] },
        { "name": "Bar", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
          "components": [
            { "type": "UiAdjustAnchoredPosition", "adjustInfos": [
                { "screenOrientation": "Portrait", "adjustDelta": [1, 2, 3] },
                { "screenOrientation": "Portrait", "adjustDelta": [50, 50, 50] } ] } ] },
        { "name": "Edges", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
          "components": [
            { "type": "CanvasScaler", "matchWidthOrHeight": 0.25 },
            { "type": "UiAdjustCanvasScalerWidthHeightMatch", "adjustInfos": [
                { "screenOrientation": "LandscapeLeft", "adjustDelta": 0.5 } ] },
            { "type": "UiAdjustUiAnchor", "adjustInfos": [
                { "screenOrientation": "LandscapeLeft",
                  "adjustDelta": { "left": 10, "right": -10, "top": -40, "bottom": 0 } } ] } ] }
        ] })");
    StartEmptyScene();
    engine::GetService<engine::Scenes>().LoadAdditive("Bar");
    RunFrames(3);
  }

  static engine::RectTransform& Find(const std::string& name) {
    return *engine::GetService<engine::Scenes>()
                .FindActiveObject(name)
                ->GetComponent<engine::RectTransform>();
  }
  void SetOrientation(engine::ScreenOrientation orientation) {
    engine::GetService<engine::Screen>().orientation = orientation;
    RunFrames(1);
  }
};

TEST_F(UiAdjustTest, AdjustsElementsToTheScreenOrientation) {
  Open("iPhoneX");
  // In portrait orientation, the scene moves "Bar" by (1, 2) and leaves "Edges" unchanged.
  const glm::vec2 movedBar(1, 2);
  const glm::vec2 authoredSize(100, 100);
  EXPECT_EQ(Find("Bar").GetAnchoredPosition(), movedBar);
  EXPECT_EQ(Find("Edges").GetSizeDelta(), authoredSize);

  // In landscape orientation, it leaves "Bar" unchanged. It moves the left and right edges of
  // "Edges" by 10 and the upper one by 40. Without this, each edge is 50 away from the centre.
  SetOrientation(engine::ScreenOrientation::LandscapeLeft);
  EXPECT_EQ(Find("Bar").GetAnchoredPosition(), glm::vec2(0));
  EXPECT_EQ(Find("Edges").GetOffsetMin(), glm::vec2(-50 + 10, -50));
  EXPECT_EQ(Find("Edges").GetOffsetMax(), glm::vec2(50 - 10, 50 - 40));

  SetOrientation(engine::ScreenOrientation::Portrait);
  EXPECT_EQ(Find("Bar").GetAnchoredPosition(), movedBar);
  EXPECT_EQ(Find("Edges").GetSizeDelta(), authoredSize);
}

TEST_F(UiAdjustTest, ReplacesTheScalersMatchInLandscapeOrientation) {
  Open("iPhoneX");
  const auto scaler = Find("Edges").GetComponent<engine::CanvasScaler>();
  const float authoredMatch = 0.25f;
  const float landscapeMatch = 0.5f;
  EXPECT_EQ(scaler->GetMatchWidthOrHeight(), authoredMatch);
  SetOrientation(engine::ScreenOrientation::LandscapeLeft);
  EXPECT_EQ(scaler->GetMatchWidthOrHeight(), landscapeMatch);
  SetOrientation(engine::ScreenOrientation::Portrait);
  EXPECT_EQ(scaler->GetMatchWidthOrHeight(), authoredMatch);
}

TEST_F(UiAdjustTest, TreatsAWideWindowAsLandscape) {
  Open("iPhoneX");
  engine::GetService<engine::Screen>().SetSize(1920, 1080);
  RunFrames(1);
  EXPECT_EQ(Find("Edges").GetOffsetMin(), glm::vec2(-50 + 10, -50));
}

TEST_F(UiAdjustTest, DoesNotAdjustScreensWithoutANotch) {
  Open("None");
  // Turn the device there and back, because each change of orientation could adjust the bar.
  SetOrientation(engine::ScreenOrientation::LandscapeLeft);
  SetOrientation(engine::ScreenOrientation::Portrait);
  EXPECT_EQ(Find("Bar").GetAnchoredPosition(), glm::vec2(0));
}

}  // namespace UiAdjustTests
}  // namespace Brumbold::Ui::UiAdjust
