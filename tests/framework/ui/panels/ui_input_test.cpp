#include "engine/base/object_heap.h"
#include "engine/ui/canvas_group.h"
#include "framework/ui/panels/graphic_raycaster.h"
#include "framework/ui/panels/occluder.h"
#include "framework/ui/panels/ui_panel.h"
#include "framework/ui/widgets/anti_button.h"
#include "framework/ui/widgets/brumbold_button.h"
#include "framework/ui/widgets/standalone_input_module_extended.h"
#include "tests/engine/ui/pointer_fixture.h"

namespace Brumbold::Ui {
namespace UiInputTests {

using engine::Ref;
using engine::SceneObject;

class UiInputTest : public tests::PointerFixture {
 protected:
  UiInputTest() { module_ = StartEventSystem<StandaloneInputModuleExtended>(); }

  Ref<StandaloneInputModuleExtended> module_;
};

TEST_F(UiInputTest, ATapMustStartAndEndOnTheSameControl) {
  const Ref<SceneObject> button = AddImage("Button", canvas_, {0, 0, 100, 100});
  button->AddComponent<BrumboldButton>();
  AddImage("Label", button, {0, 0, 50, 50});
  AddImage("Other", canvas_, {100, 0, 100, 100})->AddComponent<engine::Button>();
  AddImage("Plain", canvas_, {200, 0, 100, 100});
  AddImage("Invisible", canvas_, {300, 0, 100, 100})->SetTag("InvisibleUI");
  std::string taps;
  const engine::Subscription listener = module_->ValidTapOnUiObjectEvent().Subscribe(
      [&taps](const StandaloneInputModuleExtended::TouchedObjectInfo& info) {
        taps += info.touchedObject->GetName() + (info.IsPressable() ? "+ " : " ");
      });
  struct Case {
    glm::vec2 down;
    glm::vec2 up;
    const char* taps;
  };
  for (const Case& each : std::vector<Case>{
           {{10, 10}, {20, 20}, "Label+ "},
           {{10, 10}, {80, 80}, "Button+ "},
           {{10, 10}, {150, 50}, ""},
           {{250, 50}, {260, 50}, "Plain "},
           {{250, 50}, {10, 10}, ""},
           {{350, 50}, {350, 60}, ""},
           {{50, 300}, {60, 300}, ""},
           {{50, 300}, {10, 10}, ""},
       }) {
    Down(each.down);
    Move(each.up);
    Up();
    EXPECT_EQ(std::exchange(taps, {}), each.taps);
  }

  Down({10, 10}, 1);
  Down({250, 50}, 2);
  Up(2);
  Up(1);
  EXPECT_EQ(std::exchange(taps, {}), "Plain Label+ ");

  engine::Input& input = engine::GetService<engine::Input>();
  input.Queue(engine::MouseMoveEvent{{120, 50}});
  RunFrames(1);
  input.Queue(engine::ButtonEvent{engine::InputButton::MouseLeft, true});
  input.Queue(engine::ButtonEvent{engine::InputButton::MouseLeft, false});
  RunFrames(2);
  EXPECT_EQ(taps, "Other+ ");
}

TEST_F(UiInputTest, AHeldButtonRepeatsFasterAndFaster) {
  const Ref<BrumboldButton> button =
      AddImage("Button", canvas_, {0, 0, 100, 100})->AddComponent<BrumboldButton>();
  std::string events;
  int frame = 0;
  const auto listen = [&](engine::Event<bool>& event, const std::string& name) {
    event.Add([&events, &frame, name](bool valid) {
      events += name + std::to_string(frame) + (valid ? " " : "! ");
    });
  };
  listen(button->PressHasStarted(), "start");
  listen(button->PressHasRepeated(), "");
  listen(button->PressHasEnded(), "end");
  // A frame length that adds up without rounding errors.
  frameSeconds_ = 1.0 / 64;
  const auto hold = [this, &frame](int frames) {
    for (int count = 0; count < frames; ++count) {
      ++frame;
      RunFrames(1, frameSeconds_);
    }
  };

  frame = 1;
  Down({10, 10});
  hold(63);
  // The press repeats after 0.5, 0.75 and 0.95 seconds.
  EXPECT_EQ(std::exchange(events, {}), "start1 33 49 61 ");
  Move({200, 200});
  hold(64);
  Up();
  EXPECT_EQ(std::exchange(events, {}), "end128! ");

  frame = 1;
  Down({10, 10});
  Up();
  EXPECT_EQ(std::exchange(events, {}), "start1 end1 ");
  button->SetInteractable(false);
  Down({10, 10});
  hold(32);
  Up();
  EXPECT_EQ(events, "start1! 33! end33! ");
}

TEST_F(UiInputTest, AButtonShowsTheIconOfItsState) {
  const Ref<SceneObject> object = AddImage("Button", canvas_, {0, 0, 100, 100});
  const Ref<SceneObject> on = AddElement("icon_on", object, {});
  const Ref<SceneObject> off = AddElement("icon_off", object, {});
  const Ref<SceneObject> down = AddElement("icon_down", object, {});
  const Ref<BrumboldButton> button = object->AddComponent<BrumboldButton>();
  RunFrames(1);
  const auto getShown = [&] {
    return std::string(on->IsActiveSelf() ? "on " : "") + (off->IsActiveSelf() ? "off " : "") +
           (down->IsActiveSelf() ? "down " : "");
  };
  EXPECT_EQ(getShown(), "on ");
  Down({10, 10});
  EXPECT_EQ(getShown(), "down ");
  Up();
  EXPECT_EQ(getShown(), "on ");
  button->SetInteractable(false);
  EXPECT_EQ(getShown(), "off ");
}

TEST_F(UiInputTest, AnAntiButtonReportsPressesElsewhere) {
  const Ref<SceneObject> menu = AddImage("Menu", canvas_, {0, 0, 100, 100});
  AddImage("Item", menu, {0, 100, 100, 100});
  const Ref<AntiButton> antiButton = menu->AddComponent<AntiButton>();
  std::string events;
  antiButton->OnPressedDown().Add([&events] { events += "down "; });
  antiButton->OnPressedUp().Add([&events] { events += "up "; });
  Tap({50, 50});
  Tap({50, 150});
  EXPECT_EQ(events, "");
  Tap({300, 300});
  EXPECT_EQ(events, "down up ");
}

TEST_F(UiInputTest, OnlyAnOpaqueImageOccludes) {
  WriteData("scenes/Panel.json", R"({ "objects": [ { "name": "Panel", "transform":
      { "type": "RectTransform" }, "components": [ { "type": "Canvas" }, { "type": "CanvasGroup" },
      { "type": "UiPanel", "occluders": [ "#Panel" ] },
      { "type": "GraphicRaycaster", "uiPanel": "#Panel" }, { "type": "Image" },
      { "type": "Occluder", "image": "#Panel" } ] } ] })");
  application_.Start("Panel");
  RunFrames(1);
  const Ref<UiPanel> panel = engine::GetService<engine::Scenes>().FindComponent<UiPanel>();
  const Ref<Occluder> occluder = panel->OccluderList()[0];
  engine::Rectangle area;
  EXPECT_TRUE(occluder->GetOccludedArea(area));
  EXPECT_EQ(area, (engine::Rectangle{0, 0, 400, 400}));
  panel->GetComponent<engine::CanvasGroup>()->SetAlpha(0.99f);
  EXPECT_FALSE(occluder->GetOccludedArea(area));
  EXPECT_EQ(area, engine::Rectangle());
  panel->GetComponent<engine::CanvasGroup>()->SetAlpha(1);
  EXPECT_TRUE(occluder->GetOccludedArea(area));
  panel->GetComponent<engine::Image>()->SetEnabled(false);
  EXPECT_FALSE(occluder->GetOccludedArea(area));

  panel->GetComponent<engine::Image>()->SetEnabled(true);
  ASSERT_EQ(panel->RaycasterList().size(), 1u);
  std::vector<engine::RaycastResult> results;
  panel->RaycasterList()[0]->Raycast({50, 50}, results);
  EXPECT_EQ(results.size(), 1u);
  engine::Destroy(panel->RaycasterList()[0]);
  RunFrames(1);
  EXPECT_TRUE(panel->RaycasterList().empty());
}

}  // namespace UiInputTests
}  // namespace Brumbold::Ui
