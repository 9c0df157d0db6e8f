#include "engine/animation/clip_player.h"
#include "engine/ui/mesh_text.h"
#include "framework/ui/binding/controls/ui_button_draggable_populator.h"
#include "tests/framework/ui/binding/control_fixture.h"

namespace Brumbold::Ui {
namespace ButtonPopulatorsTests {

using engine::Ref;
using Events = std::vector<std::string>;

constexpr glm::vec2 middle{200, 200};
constexpr glm::vec2 outside{10, 10};
constexpr int secondFinger = 1;

class ButtonPopulatorsTest : public tests::ControlFixture {
 protected:
  ButtonPopulatorsTest() {
    // The click animation doubles the button's width within a second.
    WriteData("resources/Animation/animation_button_lightclick.json",
              R"({ "type": "AnimationClip", "length": 1, "tracks": [ { "component": "Transform",
                  "member": "scale.x", "curve": [[0, 1, 1, 1], [1, 2, 1, 1]] } ] })");
    OpenPanel(R"([
        { "key": "UiDataStorageNodeButton", "value": [
            { "identifier": "buy", "animation": "LightClick" } ] },
        { "key": "UiDataStorageNodeDraggableButton", "value": [ { "identifier": "pull" } ] },
        { "key": "UiDataStorageNodeAntiButton", "value": [ { "identifier": "away" } ] } ])");
    button_ = Find<UiDataStorageNodeButton>("buy");
    button_->PressedDownAction().Add([this] { events_.push_back("down"); });
    button_->PressedUpAction().Add([this] { events_.push_back("up"); });
    button_->HeldAction().Add([this] { events_.push_back("held"); });
    button_->PressedActionWithData().Add([this](const engine::PointerEventData* data) {
      events_.push_back(data != nullptr ? "press" : "press by key");
    });
  }

  // Shows a red button of 100 x 100 pixels in the middle of the screen. `settings` are further
  // members of its UiButtonPopulator. `otherObjects` are drawn on top of the button.
  void ShowButton(const std::string& settings = {}, const std::string& otherObjects = {}) {
    ShowControls(
        R"({ "name": "Buy", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
        "components": [ { "type": "Image", "colour": [1, 0, 0, 1] },
          { "type": "Button", "transition": "None" },
          { "type": "UiButtonPopulator", "button": "#Screen/Buy", "buttonData": "panel#buy" )" +
        settings + " } ] }" + otherObjects);
  }

  void MoveBackKey(bool down) {
    engine::GetService<engine::Input>().Queue(engine::ButtonEvent{engine::InputButton::Back, down});
    RunFrames(1);
  }
  void PressBackKey() {
    MoveBackKey(true);
    MoveBackKey(false);
  }
  // Returns the events of the button "buy" since the last call.
  Events TakeEvents() { return std::exchange(events_, {}); }

  Ref<UiDataStorageNodeButton> button_;
  Events events_;
};

TEST_F(ButtonPopulatorsTest, DistinguishesPressesSwipesAndHolds) {
  ShowButton(R"(, "holdDownDuration": 0.5, "preventAccidentalSwipeTouch": true)");
  struct Case {
    const char* name;
    double secondsDown;
    float distance;
    Events events;
  };
  // By default, a swipe of more than 10 pixels in less than 0.25 seconds is accidental.
  for (const Case& each : {
           Case{"tap", 0, 0, {"down", "up", "press"}},
           Case{"fast swipe", 0.1, 30, {"down", "up"}},
           Case{"fast but short swipe", 0.1, 10, {"down", "up", "press"}},
           Case{"slow swipe", 0.3, 30, {"down", "up", "press"}},
           Case{"hold", 0.6, 0, {"down", "held", "up"}},
       }) {
    Down(middle);
    RunFrames(1, each.secondsDown);
    Move(middle + glm::vec2(each.distance, 0));
    Up();
    EXPECT_EQ(TakeEvents(), each.events) << each.name;
  }
}

TEST_F(ButtonPopulatorsTest, ASecondFingerCancelsThePress) {
  ShowButton(R"(, "holdDownDuration": 0.5, "multiTouchCancelsButtonInteraction": true)");
  Down(middle);
  Down(outside, secondFinger);
  Up(secondFinger);
  Up();
  // Wait until an unfinished hold would be reported.
  RunFrames(2, 1);
  EXPECT_EQ(TakeEvents(), Events{"down"}) << "A cancelled press must not report its end.";
  Tap(middle);
  EXPECT_EQ(TakeEvents(), (Events{"down", "up", "press"})) << "The next press must count again.";
}

TEST_F(ButtonPopulatorsTest, TwoFingersCanPressOneAfterTheOther) {
  ShowButton(R"(, "multiTouchCancelsButtonInteraction": true)");
  Down(middle);
  // Lift the first finger in the same frame in which the second one lands.
  const int firstFinger = 0;
  engine::GetService<engine::Input>().Queue(
      engine::TouchEvent{firstFinger, engine::TouchAction::Up});
  Down(middle, secondFinger);
  Up(secondFinger);
  EXPECT_EQ(TakeEvents(), (Events{"down", "up", "press", "down", "up", "press"}));
}

TEST_F(ButtonPopulatorsTest, DisablingTheButtonEndsTheHold) {
  ShowButton(R"(, "holdDownDuration": 0.5)");
  Down(middle);
  button_->pressEnabled.SetValue(false);
  RunFrames(1);
  Up();
  button_->pressEnabled.SetValue(true);
  // Wait until an unfinished hold would be reported.
  RunFrames(2, 1);
  EXPECT_EQ(TakeEvents(), Events{"down"});
}

TEST_F(ButtonPopulatorsTest, DeactivatingTheObjectEndsTheHold) {
  ShowButton(R"(, "holdDownDuration": 0.5)");
  Down(middle);
  FindObject("Buy")->SetActive(false);
  Up();
  // An unfinished hold would be over now, and reported as soon as the button is shown or later.
  RunFrames(1, 1);
  FindObject("Buy")->SetActive(true);
  RunFrames(2, 1);
  EXPECT_EQ(TakeEvents(), Events{"down"});
}

TEST_F(ButtonPopulatorsTest, DeactivatingTheObjectEndsThePressOfTheBackKey) {
  ShowButton();
  button_->backButtonMode = UiDataStorageNodeButton::BackButtonMode::Back;
  MoveBackKey(true);
  FindObject("Buy")->SetActive(false);
  PressBackKey();
  // The key was released in this frame, but it went down while the button was hidden.
  FindObject("Buy")->SetActive(true);
  EXPECT_EQ(TakeEvents(), Events{"down"});
}

TEST_F(ButtonPopulatorsTest, AThrowingHandlerIsCalledOncePerPress) {
  ShowButton();
  int calls = 0;
  button_->PressedDownActionWithData().Add([&calls](engine::PointerEventData*) {
    ++calls;
    throw engine::InvalidOperationError("broken");
  });
  Down(middle);
  // The handler must not be called again while the finger stays down.
  RunFrames(3);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(TakeExceptions().size(), 1u);
  Up();
  EXPECT_EQ(TakeEvents(), (Events{"down", "up", "press"}));
}

TEST_F(ButtonPopulatorsTest, TheModeSelectsTapsOrTheBackKeyOrBoth) {
  using Mode = UiDataStorageNodeButton::BackButtonMode;
  ShowButton();
  const Events tapEvents{"down", "up", "press"};
  const Events keyEvents{"down", "up", "press by key"};
  struct Case {
    Mode mode;
    Events eventsOfTap;
    Events eventsOfKey;
  };
  for (const Case& each : {
           Case{Mode::None, tapEvents, {}},
           Case{Mode::Back, tapEvents, keyEvents},
           Case{Mode::BackOnly, {}, keyEvents},
       }) {
    button_->backButtonMode = each.mode;
    Tap(middle);
    EXPECT_EQ(TakeEvents(), each.eventsOfTap) << engine::GetEnumerationName(each.mode);
    PressBackKey();
    EXPECT_EQ(TakeEvents(), each.eventsOfKey) << engine::GetEnumerationName(each.mode);
  }
}

TEST_F(ButtonPopulatorsTest, ACoveredButtonIgnoresTapsAndTheBackKey) {
  const std::string popupOnTop = R"(, { "name": "Popup",
      "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "Image" }, { "type": "Button" } ] })";
  const std::string noSettings;
  ShowButton(noSettings, popupOnTop);
  button_->backButtonMode = UiDataStorageNodeButton::BackButtonMode::Back;
  PressBackKey();
  Tap(middle);
  EXPECT_EQ(TakeEvents(), Events());
  // The back key closes the popup when it goes down. Its release must not press the button below.
  MoveBackKey(true);
  FindObject("Popup")->SetActive(false);
  MoveBackKey(false);
  EXPECT_EQ(TakeEvents(), Events());
  PressBackKey();
  EXPECT_EQ(TakeEvents(), (Events{"down", "up", "press by key"}));
  // Wait, because the second press of a double click doesn't reach a different object.
  RunFrames(1, 1);
  Tap(middle);
  EXPECT_EQ(TakeEvents(), (Events{"down", "up", "press"}));
}

// A red button with a blue label. Its data node has green as the disabled colour.
class DisabledButtonTest : public ButtonPopulatorsTest {
 protected:
  // `settings` are further members of the UiButtonPopulator, each after a comma.
  void ShowDisabledButton(const std::string& settings) {
    button_->disabledColour.SetValue(green);
    const std::string labelSetting = R"(, "textList": [ { "text": "#Screen/Label" } ])";
    ShowButton(
        labelSetting + settings,
        R"(, { "name": "Label", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
        "components": [ { "type": "BrumboldSdfText", "colour": [0, 0, 1, 1] } ] })");
    EXPECT_EQ(GetButtonColour(), red);
    EXPECT_EQ(GetLabelColour(), blue);
    button_->pressEnabled.SetValue(false);
    RunFrames(1);
    EXPECT_FALSE(FindComponent<engine::Button>("Buy")->IsInteractable());
  }
  engine::Colour GetButtonColour() const {
    return FindComponent<engine::Image>("Buy")->GetColour();
  }
  engine::Colour GetLabelColour() const {
    return FindComponent<BrumboldSdfText>("Label")->GetColour();
  }

  static constexpr engine::Colour red{1, 0, 0, 1};
  static constexpr engine::Colour green{0, 1, 0, 1};
  static constexpr engine::Colour blue{0, 0, 1, 1};
};

TEST_F(DisabledButtonTest, KeepsItsColoursByDefault) {
  ShowDisabledButton("");
  EXPECT_EQ(GetButtonColour(), red);
  EXPECT_EQ(GetLabelColour(), blue);
}

TEST_F(DisabledButtonTest, CanUseTheDisabledColour) {
  ShowDisabledButton(R"(, "imageChangeFlags": "Colour")");
  EXPECT_EQ(GetButtonColour(), green);
  EXPECT_EQ(GetLabelColour(), green);
}

TEST_F(DisabledButtonTest, KeepsItsColoursIfOnlyTheMaterialMayChange) {
  ShowDisabledButton(R"(, "imageChangeFlags": "Material")");
  EXPECT_EQ(GetButtonColour(), red);
  EXPECT_EQ(GetLabelColour(), blue);
}

TEST_F(DisabledButtonTest, UsesTheDisabledColourWithTheSettingOfOldDataFiles) {
  // Old data files have allowImageChanges instead of imageChangeFlags.
  ShowDisabledButton(R"(, "allowImageChanges": true)");
  EXPECT_EQ(GetButtonColour(), green);
  EXPECT_EQ(GetLabelColour(), green);
}

TEST_F(ButtonPopulatorsTest, EachPressRestartsTheAnimation) {
  ShowButton();
  // The animation scales the button from 1 to 2 within a second.
  const auto getScale = [this] { return FindObject("Buy")->GetTransform()->GetLocalScale().x; };
  Tap(middle);
  RunFrames(1, 0.5);
  EXPECT_GT(getScale(), 1.4f) << "The animation should be about half finished.";
  Down(middle);
  EXPECT_LT(getScale(), 1.1f) << "The animation should have started again.";
  RunFrames(2, 1);
  EXPECT_EQ(getScale(), 2);
}

TEST_F(ButtonPopulatorsTest, ReportsDragsWhileEnabled) {
  ShowControls(
      R"({ "name": "Pull", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "Image" }, { "type": "Button" },
        { "type": "UiButtonDraggablePopulator", "button": "#Screen/Pull",
          "buttonData": "panel#pull" } ] })");
  const auto pull = Find<UiDataStorageNodeDraggableButton>("pull");
  std::vector<float> reportedX;
  pull->DragAction().Add([&reportedX](const engine::PointerEventData* data) {
    reportedX.push_back(data->position.x);
  });
  // The button is at (200, 200), in the middle of the screen.
  Down(middle);
  Move({220, 200});
  Move({230, 200});
  // The player continues to drag, but the button is disabled.
  pull->pressEnabled.SetValue(false);
  RunFrames(1);
  Move({240, 200});
  Up();
  EXPECT_EQ(reportedX, std::vector<float>({220, 230}));
}

TEST_F(ButtonPopulatorsTest, AnAntiButtonReportsPressesOutsideOfIt) {
  ShowControls(
      R"({ "name": "Menu", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "Image" }, { "type": "Button" }, { "type": "AntiButton" },
        { "type": "UiAntiButtonPopulator", "antiButton": "#Screen/Menu",
          "antiButtonData": "panel#away" } ] })");
  int presses = 0;
  Find<UiDataStorageNodeAntiButton>("away")->PressedDownAction().Add([&presses] { ++presses; });
  Tap(middle);
  EXPECT_EQ(presses, 0);
  Tap(outside);
  EXPECT_EQ(presses, 1);
}

}  // namespace ButtonPopulatorsTests
}  // namespace Brumbold::Ui
