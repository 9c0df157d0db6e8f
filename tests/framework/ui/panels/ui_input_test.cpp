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
using Events = std::vector<std::string>;

// Points on the controls that UiInputTest::AddTargetsAndRecordTaps creates. The label is part of
// the button.
const glm::vec2 onLabel(10, 10);
const glm::vec2 onButton(80, 80);
const glm::vec2 onOtherButton(150, 50);
const glm::vec2 onImage(250, 50);
const glm::vec2 onInvisibleImage(350, 50);
const glm::vec2 onNothing(50, 300);

class UiInputTest : public tests::PointerFixture {
 protected:
  UiInputTest() { module_ = StartEventSystem<StandaloneInputModuleExtended>(); }

  // Adds controls, and records valid taps in events_.
  void AddTargetsAndRecordTaps() {
    const Ref<SceneObject> button = AddImage("Button", canvas_, {0, 0, 100, 100});
    button->AddComponent<BrumboldButton>();
    AddImage("Label", button, {0, 0, 50, 50});
    AddImage("OtherButton", canvas_, {100, 0, 100, 100})->AddComponent<engine::Button>();
    AddImage("Image", canvas_, {200, 0, 100, 100});
    AddImage("Invisible", canvas_, {300, 0, 100, 100})->SetTag("InvisibleUI");
    module_->ValidTapOnUiObjectEvent().Add(
        [this](const StandaloneInputModuleExtended::TouchedObjectInfo& info) {
          events_.push_back(info.touchedObject->GetName() +
                            (info.IsPressable() ? " (pressable)" : ""));
        });
  }

  Ref<UiPanel> StartPanel() {
    WriteData("scenes/Panel.json", R"({ "objects": [ { "name": "Panel", "transform":
        { "type": "RectTransform" }, "components": [ { "type": "Canvas" },
        { "type": "CanvasGroup" }, { "type": "UiPanel", "occluders": [ "#Panel" ] },
        { "type": "GraphicRaycaster", "uiPanel": "#Panel" }, { "type": "Image" },
        { "type": "Occluder", "image": "#Panel" } ] } ] })");
    application_.Start("Panel");
    RunFrames(1);
    return engine::GetService<engine::Scenes>().FindComponent<UiPanel>();
  }

  Ref<StandaloneInputModuleExtended> module_;
  Events events_;
};

TEST_F(UiInputTest, ATapMustStartAndEndOnTheSameControl) {
  AddTargetsAndRecordTaps();
  struct Case {
    glm::vec2 down;
    glm::vec2 up;
    Events taps;
  };
  for (const Case& each : std::vector<Case>{
           {onLabel, onLabel, {"Label (pressable)"}},
           // The label is part of the button.
           {onLabel, onButton, {"Button (pressable)"}},
           {onLabel, onOtherButton, {}},
           {onImage, onImage, {"Image"}},
           {onImage, onLabel, {}},
           {onInvisibleImage, onInvisibleImage, {}},
           {onNothing, onNothing, {}},
           {onNothing, onLabel, {}},
       }) {
    Down(each.down);
    // In a real tap, the finger moves a little.
    Move(each.up + glm::vec2(5));
    Up();
    EXPECT_EQ(events_, each.taps) << "from x = " << each.down.x << " to x = " << each.up.x;
    events_.clear();
  }
}

TEST_F(UiInputTest, TwoFingersCanTapAtTheSameTime) {
  AddTargetsAndRecordTaps();
  constexpr int firstFinger = 1;
  constexpr int secondFinger = 2;
  Down(onLabel, firstFinger);
  Down(onImage, secondFinger);
  Up(secondFinger);
  Up(firstFinger);
  EXPECT_EQ(events_, (Events{"Image", "Label (pressable)"}));
}

TEST_F(UiInputTest, AMouseClickIsATap) {
  AddTargetsAndRecordTaps();
  engine::Input& input = engine::GetService<engine::Input>();
  input.Queue(engine::MouseMoveEvent{onOtherButton});
  RunFrames(1);
  input.Queue(engine::ButtonEvent{engine::InputButton::MouseLeft, true});
  input.Queue(engine::ButtonEvent{engine::InputButton::MouseLeft, false});
  RunFrames(2);
  EXPECT_EQ(events_, Events{"OtherButton (pressable)"});
}

TEST_F(UiInputTest, AHeldButtonRepeatsFasterAndFaster) {
  const Ref<BrumboldButton> button =
      AddImage("Button", canvas_, {0, 0, 100, 100})->AddComponent<BrumboldButton>();
  // The number of the current frame. The first one is run by Down.
  int frame = 1;
  std::vector<int> repeatFrames;
  button->PressHasRepeated().Add([&repeatFrames, &frame](bool) { repeatFrames.push_back(frame); });
  // A frame length that adds up without rounding errors.
  frameSeconds_ = 1.0 / 64;
  Down({10, 10});
  while (frame < 64) {
    ++frame;
    RunFrames(1, frameSeconds_);
  }
  // The press repeats when more than 0.5, 0.75 and 0.95 seconds (32, 48 and 60.8 frames) are over.
  EXPECT_EQ(repeatFrames, (std::vector<int>{33, 49, 61}));
}

TEST_F(UiInputTest, PressEventsTellWhetherThePressIsValid) {
  const Ref<BrumboldButton> button =
      AddImage("Button", canvas_, {0, 0, 100, 100})->AddComponent<BrumboldButton>();
  const auto record = [this](engine::Event<bool>& event, const std::string& name) {
    event.Add([this, name](bool valid) { events_.push_back((valid ? "" : "invalid ") + name); });
  };
  record(button->PressHasStarted(), "start");
  record(button->PressHasRepeated(), "repeat");
  record(button->PressHasEnded(), "end");

  Tap({10, 10});
  EXPECT_EQ(events_, (Events{"start", "end"}));

  // The finger leaves the button. The press doesn't repeat there, even after a second.
  events_.clear();
  Down({10, 10});
  Move({200, 200});
  RunFrames(20, 0.05);
  Up();
  EXPECT_EQ(events_, (Events{"start", "invalid end"}));

  // The window loses the focus during the press.
  events_.clear();
  Down({10, 10});
  engine::GetService<engine::Input>().Queue(engine::TouchEvent{0, engine::TouchAction::Cancel});
  RunFrames(1);
  EXPECT_EQ(events_, (Events{"start", "invalid end"}));

  // The button is disabled. It is held for 0.6 seconds, and repeats after 0.5 and 0.75 seconds.
  events_.clear();
  button->SetInteractable(false);
  Down({10, 10});
  RunFrames(12, 0.05);
  Up();
  EXPECT_EQ(events_, (Events{"invalid start", "invalid repeat", "invalid end"}));
}

TEST_F(UiInputTest, AButtonShowsTheIconOfItsState) {
  const Ref<SceneObject> object = AddImage("Button", canvas_, {0, 0, 100, 100});
  const std::vector<Ref<SceneObject>> icons{AddElement("icon_on", object, {}),
                                            AddElement("icon_off", object, {}),
                                            AddElement("icon_down", object, {})};
  const Ref<BrumboldButton> button = object->AddComponent<BrumboldButton>();
  RunFrames(1);
  const auto getShownIcons = [&icons] {
    std::vector<std::string> shown;
    for (const Ref<SceneObject>& icon : icons) {
      if (icon->IsActiveSelf()) {
        shown.push_back(icon->GetName());
      }
    }
    return shown;
  };
  EXPECT_EQ(getShownIcons(), std::vector<std::string>{"icon_on"});
  Down({10, 10});
  EXPECT_EQ(getShownIcons(), std::vector<std::string>{"icon_down"});
  Up();
  EXPECT_EQ(getShownIcons(), std::vector<std::string>{"icon_on"});
  button->SetInteractable(false);
  EXPECT_EQ(getShownIcons(), std::vector<std::string>{"icon_off"});
}

TEST_F(UiInputTest, AnAntiButtonReportsPressesElsewhere) {
  // The item is above the menu, not inside its area, but it still belongs to the menu.
  const Ref<SceneObject> menu = AddImage("Menu", canvas_, {0, 0, 100, 100});
  AddImage("Item", menu, {0, 100, 100, 100});
  const Ref<AntiButton> antiButton = menu->AddComponent<AntiButton>();
  antiButton->OnPressedDown().Add([this] { events_.push_back("down"); });
  antiButton->OnPressedUp().Add([this] { events_.push_back("up"); });
  const glm::vec2 onMenu(50, 50);
  const glm::vec2 onItem(50, 150);
  const glm::vec2 elsewhere(300, 300);
  Tap(onMenu);
  Tap(onItem);
  EXPECT_EQ(events_, Events());
  Tap(elsewhere);
  EXPECT_EQ(events_, (Events{"down", "up"}));
}

TEST_F(UiInputTest, OnlyAnOpaqueImageOccludes) {
  const Ref<UiPanel> panel = StartPanel();
  const Ref<Occluder> occluder = panel->OccluderList()[0];
  const Ref<engine::CanvasGroup> group = panel->GetComponent<engine::CanvasGroup>();
  const engine::Rectangle wholeScreen{0, 0, 400, 400};
  engine::Rectangle area;
  EXPECT_TRUE(occluder->GetOccludedArea(area));
  EXPECT_EQ(area, wholeScreen);
  group->SetAlpha(0.99f);
  EXPECT_FALSE(occluder->GetOccludedArea(area));
  EXPECT_EQ(area, engine::Rectangle());
  group->SetAlpha(1);
  EXPECT_TRUE(occluder->GetOccludedArea(area));
  panel->GetComponent<engine::Image>()->SetEnabled(false);
  EXPECT_FALSE(occluder->GetOccludedArea(area)) << "A disabled image is not drawn.";
}

TEST_F(UiInputTest, APanelListsItsRaycastersUntilTheyAreDestroyed) {
  const Ref<UiPanel> panel = StartPanel();
  ASSERT_EQ(panel->RaycasterList().size(), 1u);
  const Ref<GraphicRaycaster> raycaster = panel->RaycasterList()[0];
  std::vector<engine::RaycastResult> results;
  raycaster->Raycast({50, 50}, results);
  EXPECT_EQ(results.size(), 1u) << "The raycaster must find the panel's image.";
  engine::Destroy(raycaster);
  RunFrames(1);
  EXPECT_TRUE(panel->RaycasterList().empty());
}

}  // namespace UiInputTests
}  // namespace Brumbold::Ui
