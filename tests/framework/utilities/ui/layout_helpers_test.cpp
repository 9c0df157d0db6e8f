/*
 * Checks three helpers for the user interface: a group that fans out its children around a centre,
 * a setter that fits a grid to another element, and a timer that fills an image. Their fixtures
 * build on one that starts an empty scene. The radial layout tests then create elements in code,
 * while the grid and timer tests write JSON files and start the scene stored in them. Tests run a
 * frame after changing the group's angles or the size of the matched element, so that the layout
 * can follow.
 */
#include "engine/maths/rotation.h"
#include "framework/utilities/ui/dynamic_grid_size_setter.h"
#include "framework/utilities/ui/radial_layout_group.h"
#include "framework/utilities/ui/radial_timer.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace LayoutHelpersTests {

using engine::RectTransform;
using engine::Ref;
using engine::SceneObject;

class LayoutHelpersTest : public tests::ApplicationFixture {
 protected:
  LayoutHelpersTest() { StartEmptyScene(); }

  static Ref<RectTransform> CreateElement(const std::string& name,
                                          const Ref<SceneObject>& parent = {}) {
    const Ref<SceneObject> object = engine::GetService<engine::Scenes>().CreateObject(name);
    object->SetParent(parent);
    return object->AddComponent<RectTransform>();
  }
};

// A radial layout that is 200 wide and 100 high.
class RadialLayoutTest : public LayoutHelpersTest {
 protected:
  void AddSpokes(int count) {
    for (int index = 0; index < count; ++index) {
      spokes_.push_back(CreateElement("Spoke", wheel_->GetSceneObject()));
    }
  }
  Ref<RadialLayoutGroup> AddGroup() {
    // Adding the group arranges the spokes at once, without a frame. So the size has to be set
    // before, and the spokes must exist by then.
    wheel_->SetSizeDelta({200, 100});
    return wheel_->GetSceneObject()->AddComponent<RadialLayoutGroup>();
  }
  // Checks the angles of the active spokes, clockwise from the top.
  void ExpectAngles(const std::vector<float>& angles) {
    // Inactive spokes are skipped without using up an angle: if the third of five is off, the
    // fourth is compared with angles[2]. The list needs an entry for each active spoke.
    std::size_t activeIndex = 0;
    for (const Ref<RectTransform>& spoke : spokes_) {
      if (spoke->GetSceneObject()->IsActiveSelf()) {
        const glm::quat expected = engine::AngleAxis(-angles[activeIndex], engine::forwardAxis);
        EXPECT_NEAR(engine::AngleBetween(spoke->GetLocalRotation(), expected), 0, 0.1f)
            << activeIndex;
        ++activeIndex;
      }
    }
  }

  const Ref<RectTransform> wheel_ = CreateElement("Wheel");
  std::vector<Ref<RectTransform>> spokes_;
};

TEST_F(RadialLayoutTest, SpreadsActiveChildrenOverTheArc) {
  AddSpokes(5);
  spokes_[2]->GetSceneObject()->SetActive(false);
  const Ref<RadialLayoutGroup> group = AddGroup();
  // By default, the four active spokes share a full circle.
  ExpectAngles({0, 90, 180, 270});
  EXPECT_GT(spokes_[1]->GetUp().x, 0.99f) << "The second spoke must point to the right.";
  EXPECT_EQ(spokes_[2]->GetLocalRotation(), engine::noRotation)
      << "Inactive spokes must not be arranged.";

  // In a smaller arc, the last spoke is at its end.
  group->SetAngle(180);
  // Gives the group a frame to use the new angle. The four spokes have 3 gaps in an open arc, so
  // they are 180 / 3 = 60 apart. A full circle has 4 gaps of 360 / 4 = 90, because a spoke at 360
  // would cover the first one.
  RunFrames(1);
  ExpectAngles({0, 60, 120, 180});
}

TEST_F(RadialLayoutTest, SpokesReachFromTheCentreToTheEdge) {
  AddSpokes(4);
  AddGroup();
  // The first spoke is half as wide as the wheel, and points to the top.
  EXPECT_EQ(spokes_[0]->GetRectangle(), (engine::Rectangle{-50, 0, 100, 50}));
  // The rectangle goes from y = 0 to 50, which is half of the wheel's height of 100. With its
  // origin at the centre, the spoke turns about its inner end.
  EXPECT_EQ(spokes_[0]->GetPosition(), glm::vec3(0));
}

TEST_F(RadialLayoutTest, ASingleSpokeIsAtTheAngleOffset) {
  AddSpokes(1);
  const Ref<RadialLayoutGroup> group = AddGroup();
  // One spoke leaves no gaps to divide the 180 degrees by, so the arc must not matter and only the
  // offset counts.
  group->SetAngle(180);
  group->SetAngleOffset(10);
  RunFrames(1);
  ExpectAngles({10});
}

// A grid with seven children, which fits itself to an element of 500 x 300.
class DynamicGridTest : public LayoutHelpersTest {
 protected:
  DynamicGridTest() {
    WriteData("scenes/Grid.json", R"({ "objects": [
      { "name": "Match", "transform": { "type": "RectTransform", "sizeDelta": [500, 300] } },
      { "name": "Grid", "transform": { "type": "RectTransform" },
        "components": [
          { "type": "GridLayoutGroup", "startAxis": "Vertical", "constraintCount": 3,
            "spacing": [0, 10], "padding": { "top": 5, "bottom": 5 } },
          { "type": "DynamicGridSizeSetter", "transformToMatch": "#Match", "gridLayout": "#Grid" } ],
        "children": [ { "name": "1" }, { "name": "2" }, { "name": "3" }, { "name": "4" },
                      { "name": "5" }, { "name": "6" }, { "name": "7" } ] } ] })");
    application_.Start("Grid");
    object_ = engine::GetService<engine::Scenes>().FindActiveObject("Grid");
    grid_ = object_->GetComponent<engine::GridLayoutGroup>();
  }

  // Puts all children side by side.
  void ArrangeInOneRow() {
    grid_->SetStartAxis(engine::LayoutAxis::Horizontal);
    grid_->SetConstraintCount(7);
    // Applies the new settings at once, so a test can read the sizes without running a frame.
    object_->GetComponent<DynamicGridSizeSetter>()->Adjust();
  }
  glm::vec2 GetSize() const { return object_->GetTransform().As<RectTransform>()->GetSizeDelta(); }

  static constexpr float spacing = 10;
  static constexpr float padding = 5 + 5;

  Ref<SceneObject> object_;
  Ref<engine::GridLayoutGroup> grid_;
};

TEST_F(DynamicGridTest, ColumnsShareTheHeightOfTheOtherElement) {
  // The other element is 500 wide and 300 high.
  constexpr float cellWidth = (300 - 2 * spacing - padding) / 3;
  // By default, cells are 1.21 times as high as wide.
  constexpr float cellHeight = 1.21f * cellWidth;
  EXPECT_NEAR(grid_->GetCellSize().x, cellWidth, 1e-4f);
  EXPECT_NEAR(grid_->GetCellSize().y, cellHeight, 1e-4f);
  // The width is taken over from the other element, but the height follows from the rows. Cells
  // are (300 - 20 - 10) / 3 = 90 wide and 108.9 high, so the height is 3 * (108.9 + 10) + 10 =
  // 366.7. A space is counted after the last row too.
  EXPECT_NEAR(GetSize().x, 500, 1e-4f);
  // The seven children need three rows.
  EXPECT_NEAR(GetSize().y, 3 * (cellHeight + spacing) + padding, 1e-3f);
}

TEST_F(DynamicGridTest, ARowSharesTheWidthOfTheOtherElement) {
  ArrangeInOneRow();
  // The other element is 500 wide and 300 high. The row has 7 cells, with 6 spaces between them.
  EXPECT_NEAR(grid_->GetCellSize().x, (500 - 6 * spacing - padding) / 7, 1e-4f);
  // The cells are about 61.4 wide and 74.3 high, so one row needs only 74.3 + 10 + 10 = 94.3, and
  // the other element's height wins.
  EXPECT_EQ(GetSize().y, 300) << "The grid must be at least as high as the other element.";
}

TEST_F(DynamicGridTest, FollowsTheSizeOfTheOtherElement) {
  ArrangeInOneRow();
  engine::GetService<engine::Scenes>()
      .FindActiveObject("Match")
      ->GetComponent<RectTransform>()
      ->SetSizeDelta({780, 300});
  // Adjust isn't called again, so the setter has to notice the new size during this frame. The
  // cells become (780 - 60 - 10) / 7 = 101.4 wide.
  RunFrames(1);
  // The row has 7 cells, with 6 spaces between them.
  EXPECT_NEAR(grid_->GetCellSize().x, (780 - 6 * spacing - padding) / 7, 1e-4f);
}

class RadialTimerTest : public LayoutHelpersTest {
 protected:
  RadialTimerTest() {
    WriteData("resources/Timer.json", R"({ "type": "AnimatorController",
      "parameters": [ { "name": "Active", "type": "Boolean" } ] })");
    WriteData("scenes/Timer.json", R"({ "objects": [
      { "name": "Timer", "components": [ { "type": "Image" },
          { "type": "Animator", "controller": "Timer" },
          { "type": "RadialTimer", "radialImage": "#Timer", "animator": "#Timer" } ] },
      { "name": "Eye", "tag": "MainCamera", "transform": { "position": [3, 0, 0] } } ] })");
    application_.Start("Timer");
    object_ = engine::GetService<engine::Scenes>().FindActiveObject("Timer");
    timer_ = object_->GetComponent<RadialTimer>();
  }

  Ref<SceneObject> object_;
  Ref<RadialTimer> timer_;
};

TEST_F(RadialTimerTest, FacesTheCamera) {
  constexpr bool show = true;
  timer_->UpdateTimer(0.5f, show);
  EXPECT_EQ(object_->GetTransform()->GetLocalRotation(), engine::noRotation)
      << "There is no camera to turn to yet.";
  engine::GetService<engine::Scenes>().FindActiveObject("Eye")->AddComponent<engine::Camera>();
  // No frame runs here, so UpdateTimer itself turns the timer. It must look for the camera again,
  // although the first call found none. The way from the origin to (3, 0, 0) is along x, so the
  // forward direction becomes (1, 0, 0).
  timer_->UpdateTimer(0.5f, show);
  EXPECT_NEAR(object_->GetTransform()->GetForward().x, 1, 1e-6f) << "The camera is at its right.";
}

TEST_F(RadialTimerTest, SetsTheAnimatorsParameterOnlyWhenItAppearsOrDisappears) {
  const Ref<engine::Animator> animator = object_->GetComponent<engine::Animator>();
  constexpr int active = engine::Animator::GetParameterId("Active");
  constexpr bool show = true;
  timer_->UpdateTimer(0.5f, show);
  EXPECT_TRUE(animator->GetBool(active));

  // Change the parameter, to find out whether the timer sets it again.
  animator->SetBool(active, false);
  timer_->UpdateTimer(0.6f, show);
  EXPECT_FALSE(animator->GetBool(active)) << "The timer is still shown.";

  // The parameter is still false from the step before. It is set to true so that the false below
  // can only come from the timer.
  animator->SetBool(active, true);
  timer_->UpdateTimer(0.5f, !show);
  EXPECT_FALSE(animator->GetBool(active));
}

TEST_F(RadialTimerTest, ItsImageShowsTheProgress) {
  const Ref<engine::Image> image = object_->GetComponent<engine::Image>();
  constexpr bool show = true;
  timer_->UpdateTimer(1.5f, show);
  EXPECT_EQ(image->GetFillAmount(), 1) << "The image can't be more than full.";
  EXPECT_EQ(timer_->GetFillAmmount(), 1.5f) << "The timer itself must keep the given value.";
  // Hiding empties the image whatever progress is given, here 0.5.
  timer_->UpdateTimer(0.5f, !show);
  EXPECT_EQ(image->GetFillAmount(), 0);
}

}  // namespace LayoutHelpersTests
}  // namespace Brumbold
