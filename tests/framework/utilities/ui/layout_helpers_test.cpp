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

TEST_F(LayoutHelpersTest, RadialLayoutSpreadsChildrenOverTheArc) {
  const Ref<RectTransform> wheel = CreateElement("Wheel");
  wheel->SetSizeDelta({200, 100});
  std::vector<Ref<RectTransform>> spokes;
  for (int index = 0; index < 5; ++index) {
    spokes.push_back(CreateElement("Spoke", wheel->GetSceneObject()));
  }
  spokes[2]->GetSceneObject()->SetActive(false);
  const Ref<RadialLayoutGroup> group = wheel->GetSceneObject()->AddComponent<RadialLayoutGroup>();
  // Checks the angles of the active spokes, clockwise from the top.
  const auto expectAngles = [&spokes](const std::vector<float>& angles) {
    std::size_t activeIndex = 0;
    for (const Ref<RectTransform>& spoke : spokes) {
      if (spoke->GetSceneObject()->IsActiveSelf()) {
        const glm::quat expected = engine::AngleAxis(-angles[activeIndex], engine::forwardAxis);
        EXPECT_NEAR(engine::AngleBetween(spoke->GetLocalRotation(), expected), 0, 0.1f)
            << activeIndex;
        ++activeIndex;
      }
    }
  };
  expectAngles({0, 90, 180, 270});
  // The first spoke is half as wide as the wheel, and reaches from the centre to the top edge.
  EXPECT_EQ(spokes[0]->GetRectangle(), (engine::Rectangle{-50, 0, 100, 50}));
  EXPECT_EQ(spokes[0]->GetPosition(), glm::vec3(0));
  EXPECT_GT(spokes[1]->GetUp().x, 0.99f) << "The second spoke must point to the right.";
  EXPECT_EQ(spokes[2]->GetLocalRotation(), engine::noRotation)
      << "Inactive spokes must not be arranged.";

  group->SetAngle(180);
  RunFrames(1);
  expectAngles({0, 60, 120, 180});
  group->SetAngleOffset(10);
  for (const int index : {1, 3, 4}) {
    spokes[index]->GetSceneObject()->SetActive(false);
  }
  RunFrames(1);
  expectAngles({10});
}

TEST_F(LayoutHelpersTest, FitsAGridToAnotherElement) {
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
  const Ref<SceneObject> object = engine::GetService<engine::Scenes>().FindActiveObject("Grid");
  const Ref<engine::GridLayoutGroup> grid = object->GetComponent<engine::GridLayoutGroup>();
  const Ref<RectTransform> element = object->GetTransform().As<RectTransform>();
  constexpr float spacing = 10;
  constexpr float padding = 5 + 5;
  // Three cells share the other element's height of 300. They are 1.21 times as high as wide.
  constexpr float cellWidth = (300 - 2 * spacing - padding) / 3;
  constexpr float cellHeight = 1.21f * cellWidth;
  EXPECT_NEAR(grid->GetCellSize().x, cellWidth, 1e-4f);
  EXPECT_NEAR(grid->GetCellSize().y, cellHeight, 1e-4f);
  EXPECT_NEAR(element->GetSizeDelta().x, 500, 1e-4f);
  // The seven children need three rows.
  EXPECT_NEAR(element->GetSizeDelta().y, 3 * (cellHeight + spacing) + padding, 1e-3f);

  // Seven cells share the other element's width of 500.
  grid->SetStartAxis(engine::LayoutAxis::Horizontal);
  grid->SetConstraintCount(7);
  object->GetComponent<DynamicGridSizeSetter>()->Adjust();
  EXPECT_NEAR(grid->GetCellSize().x, (500 - 6 * spacing - padding) / 7, 1e-4f);
  EXPECT_EQ(element->GetSizeDelta().y, 300)
      << "The grid must be at least as high as the other element.";

  // The grid follows when the other element becomes wider.
  engine::GetService<engine::Scenes>()
      .FindActiveObject("Match")
      ->GetComponent<RectTransform>()
      ->SetSizeDelta({780, 300});
  RunFrames(1);
  EXPECT_NEAR(grid->GetCellSize().x, (780 - 6 * spacing - padding) / 7, 1e-4f);
}

TEST_F(LayoutHelpersTest, ARadialTimerFacesTheCameraAndTellsItsAnimatorWhetherItIsShown) {
  WriteData("resources/Timer.json", R"({ "type": "AnimatorController",
    "parameters": [ { "name": "Active", "type": "Boolean" } ] })");
  WriteData("scenes/Timer.json", R"({ "objects": [
    { "name": "Timer", "components": [ { "type": "Image" },
        { "type": "Animator", "controller": "Timer" },
        { "type": "RadialTimer", "radialImage": "#Timer", "animator": "#Timer" } ] },
    { "name": "Eye", "tag": "MainCamera", "transform": { "position": [3, 0, 0] } } ] })");
  application_.Start("Timer");
  engine::Scenes& scenes = engine::GetService<engine::Scenes>();
  const Ref<SceneObject> object = scenes.FindActiveObject("Timer");
  const Ref<RadialTimer> timer = object->GetComponent<RadialTimer>();
  const Ref<engine::Animator> animator = object->GetComponent<engine::Animator>();
  constexpr int active = engine::Animator::GetParameterId("Active");

  timer->UpdateTimer(0.5f, true);
  EXPECT_TRUE(animator->GetBool(active));
  EXPECT_EQ(object->GetTransform()->GetLocalRotation(), engine::noRotation)
      << "There is no camera to turn to yet.";

  // Change the parameter, to find out whether the timer sets it again.
  animator->SetBool(active, false);
  scenes.FindActiveObject("Eye")->AddComponent<engine::Camera>();
  timer->UpdateTimer(1.5f, true);
  EXPECT_FALSE(animator->GetBool(active))
      << "The timer is still shown, so it must not set the parameter again.";
  EXPECT_EQ(object->GetComponent<engine::Image>()->GetFillAmount(), 1);
  EXPECT_EQ(timer->GetFillAmmount(), 1.5f);
  EXPECT_NEAR(object->GetTransform()->GetForward().x, 1, 1e-6f)
      << "The timer must face the camera, which is at its right.";

  animator->SetBool(active, true);
  timer->UpdateTimer(0.5f, false);
  EXPECT_FALSE(animator->GetBool(active));
  EXPECT_EQ(object->GetComponent<engine::Image>()->GetFillAmount(), 0);
}

}  // namespace LayoutHelpersTests
}  // namespace Brumbold
