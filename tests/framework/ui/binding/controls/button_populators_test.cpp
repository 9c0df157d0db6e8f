#include "engine/animation/clip_player.h"
#include "engine/ui/mesh_text.h"
#include "framework/ui/binding/controls/ui_button_draggable_populator.h"
#include "tests/framework/ui/binding/control_fixture.h"

namespace Brumbold::Ui {
namespace ButtonPopulatorsTests {

using engine::Ref;

constexpr glm::vec2 middle{200, 200};

class ButtonPopulatorsTest : public tests::ControlFixture {
 protected:
  ButtonPopulatorsTest() {
    WriteData("resources/Animation/animation_button_lightclick.json",
              R"({ "type": "AnimationClip", "length": 1, "tracks": [ { "component": "Transform",
                  "member": "scale.x", "curve": [[0, 1, 1, 1], [1, 2, 1, 1]] } ] })");
    OpenPanel(R"([
        { "key": "UiDataStorageNodeButton", "value": [
            { "identifier": "buy", "animation": "LightClick" } ] },
        { "key": "UiDataStorageNodeDraggableButton", "value": [ { "identifier": "pull" } ] },
        { "key": "UiDataStorageNodeAntiButton", "value": [ { "identifier": "away" } ] } ])");
    button_ = Find<UiDataStorageNodeButton>("buy");
    button_->PressedDownAction().Add([this] { events_ += "down "; });
    button_->PressedUpAction().Add([this] { events_ += "up "; });
    button_->HeldAction().Add([this] { events_ += "held "; });
    button_->PressedActionWithData().Add([this](const engine::PointerEventData* data) {
      events_ += data != nullptr ? "press " : "key ";
    });
  }

  // Shows a button of 100 x 100 pixels in the middle of the screen.
  void ShowButton(const std::string& populator, const std::string& others = {}) {
    ShowControls(
        R"({ "name": "Buy", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
        "components": [ { "type": "Image", "colour": [1, 0, 0, 1] },
          { "type": "Button", "transition": "None" },
          { "type": "UiButtonPopulator", "button": "#Screen/Buy", "buttonData": "panel#buy" )" +
        populator + " } ] }" + others);
  }

  void PressBackKey() {
    for (const bool down : {true, false}) {
      engine::GetService<engine::Input>().Queue(
          engine::ButtonEvent{engine::InputButton::Back, down});
      RunFrames(1);
    }
  }
  std::string TakeEvents() { return std::exchange(events_, {}); }

  Ref<UiDataStorageNodeButton> button_;
  std::string events_;
};

TEST_F(ButtonPopulatorsTest, DistinguishesTapsFlicksDragsAndHolds) {
  ShowButton(R"(, "holdDownDuration": 0.5, "preventAccidentalSwipeTouch": true,
      "multiTouchCancelsButtonInteraction": true)");
  struct Case {
    const char* name;
    double wait;
    float distance;
    const char* events;
  };
  for (const Case& each : {
           Case{"tap", 0, 0, "down up press "},
           Case{"flick", 0.1, 30, "down up "},
           Case{"short flick", 0.1, 10, "down up press "},
           Case{"slow drag", 0.3, 30, "down up press "},
           Case{"hold", 0.6, 0, "down held up "},
       }) {
    Down(middle);
    RunFrames(1, each.wait);
    Move(middle + glm::vec2(each.distance, 0));
    Up();
    EXPECT_EQ(TakeEvents(), each.events) << each.name;
  }

  Down(middle);
  Down({10, 10}, 1);
  Up(1);
  Up();
  RunFrames(10);
  EXPECT_EQ(TakeEvents(), "down ") << "A second finger must cancel both the press and the hold.";
  Tap(middle);
  EXPECT_EQ(TakeEvents(), "down up press ");

  Down(middle);
  engine::GetService<engine::Input>().Queue(engine::TouchEvent{0, engine::TouchAction::Up});
  Down(middle, 1);
  Up(1);
  EXPECT_EQ(TakeEvents(), "down up press down up press ")
      << "If two fingers press one after the other, both must count.";
}

TEST_F(ButtonPopulatorsTest, DisablingTheButtonEndsTheHold) {
  ShowButton(R"(, "holdDownDuration": 0.5)");
  Down(middle);
  button_->pressEnabled.SetValue(false);
  RunFrames(1);
  Up();
  button_->pressEnabled.SetValue(true);
  RunFrames(10);
  EXPECT_EQ(TakeEvents(), "down ");

  Down(middle);
  FindObject("Buy")->SetActive(false);
  Up();
  FindObject("Buy")->SetActive(true);
  RunFrames(10);
  EXPECT_EQ(TakeEvents(), "down ");
}

TEST_F(ButtonPopulatorsTest, AThrowingHandlerIsCalledOnce) {
  ShowButton("");
  int calls = 0;
  button_->PressedDownActionWithData().Add([&calls](engine::PointerEventData*) {
    ++calls;
    throw engine::InvalidOperationError("broken");
  });
  Down(middle);
  RunFrames(3);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(TakeExceptions().size(), 1u);
  Up();
  EXPECT_EQ(TakeEvents(), "down up press ");
}

TEST_F(ButtonPopulatorsTest, TheBackKeyPressesOnlyUncoveredButtons) {
  using Mode = UiDataStorageNodeButton::BackButtonMode;
  ShowButton("", R"(, { "name": "Popup", "active": false,
      "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "Image" }, { "type": "Button" } ] })");
  struct Case {
    Mode mode;
    bool isCovered;
    const char* keyEvents;
    const char* tapEvents;
  };
  for (const Case& each : {
           Case{Mode::None, false, "", "down up press "},
           Case{Mode::Back, false, "down up key ", "down up press "},
           Case{Mode::BackOnly, false, "down up key ", ""},
           Case{Mode::Back, true, "", ""},
       }) {
    button_->backButtonMode = each.mode;
    FindObject("Popup")->SetActive(each.isCovered);
    PressBackKey();
    EXPECT_EQ(TakeEvents(), each.keyEvents);
    Tap(middle);
    EXPECT_EQ(TakeEvents(), each.tapEvents);
  }
}

TEST_F(ButtonPopulatorsTest, UsesTheDisabledColourIfAllowed) {
  const std::string label =
      R"(, { "name": "Label", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "BrumboldSdfText", "colour": [0, 0, 1, 1] } ] })";
  const std::string texts = R"(, "textList": [ { "text": "#Screen/Label" } ])";
  button_->disabledColour.SetValue({0, 1, 0, 1});
  struct Case {
    const char* flags;
    bool changes;
  };
  for (const Case& each : {
           Case{"", false},
           Case{R"(, "imageChangeFlags": "Colour")", true},
           Case{R"(, "imageChangeFlags": "Material")", false},
           // The older form of this flag.
           Case{R"(, "allowImageChanges": true)", true},
       }) {
    ShowButton(texts + each.flags, label);
    const auto image = FindComponent<engine::Image>("Buy");
    const auto text = FindComponent<BrumboldSdfText>("Label");
    EXPECT_EQ(image->GetColour(), (engine::Colour{1, 0, 0, 1}));
    EXPECT_EQ(text->GetColour(), (engine::Colour{0, 0, 1, 1}));
    button_->pressEnabled.SetValue(false);
    RunFrames(1);
    EXPECT_FALSE(FindComponent<engine::Button>("Buy")->IsInteractable());
    const engine::Colour disabled{0, 1, 0, 1};
    EXPECT_EQ(image->GetColour() == disabled, each.changes) << each.flags;
    EXPECT_EQ(text->GetColour() == disabled, each.changes) << each.flags;
    button_->pressEnabled.SetValue(true);
    FindObject("Screen")->SetActive(false);
  }
}

TEST_F(ButtonPopulatorsTest, EachPressRestartsTheAnimation) {
  ShowButton("");
  const auto width = [this] { return FindObject("Buy")->GetTransform()->GetLocalScale().x; };
  Tap(middle);
  RunFrames(1, 0.5);
  EXPECT_GT(width(), 1.4f);
  Down(middle);
  EXPECT_LT(width(), 1.1f);
  RunFrames(2, 1);
  EXPECT_EQ(width(), 2);
}

TEST_F(ButtonPopulatorsTest, ReportsDragsAndPressesOutsideTheButton) {
  ShowControls(
      R"({ "name": "Pull", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "Image" }, { "type": "Button" },
        { "type": "UiButtonDraggablePopulator", "button": "#Screen/Pull",
          "buttonData": "panel#pull" }, { "type": "AntiButton" },
        { "type": "UiAntiButtonPopulator", "antiButton": "#Screen/Pull",
          "antiButtonData": "panel#away" } ] })");
  const auto pull = Find<UiDataStorageNodeDraggableButton>("pull");
  const auto away = Find<UiDataStorageNodeAntiButton>("away");
  pull->DragAction().Add([this](const engine::PointerEventData* data) {
    events_ += std::to_string(static_cast<int>(data->position.x)) + " ";
  });
  away->PressedDownAction().Add([this] { events_ += "outside "; });
  Down(middle);
  Move({220, 200});
  Move({230, 200});
  pull->pressEnabled.SetValue(false);
  RunFrames(1);
  Move({240, 200});
  Up();
  EXPECT_EQ(TakeEvents(), "220 230 ");
  Tap({10, 10});
  EXPECT_EQ(TakeEvents(), "outside ");
}

}  // namespace ButtonPopulatorsTests
}  // namespace Brumbold::Ui
