#include <string>
#include <vector>

#include "engine/platform/on_screen_keyboard.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/controls/button.h"
#include "engine/ui/controls/input_field.h"
#include "engine/ui/controls/scroll_view.h"
#include "engine/ui/controls/scrollbar.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/controls/toggle_group.h"
#include "engine/ui/text_graphic.h"
#include "tests/engine/ui/pointer_fixture.h"

namespace engine {
namespace ControlsTests {

class ControlsTest : public tests::PointerFixture {
 protected:
  ControlsTest() { StartEventSystem(); }

  // Loads controls from data, because many of their members have no setters.
  Ref<SceneObject> Load(const std::string& objects) {
    WriteData("scenes/Controls.json", R"({ "objects": [ { "name": "Screen", "transform":
        { "type": "RectTransform" }, "components": [ { "type": "Canvas" },
        { "type": "CanvasRaycaster" } ], "children": [ )" +
                                          objects + " ] } ] }");
    application_.Start("Controls");
    RunFrames(1);
    return GetService<Scenes>().FindActiveObject("Screen")->GetChild(0);
  }

  // Adds a button in the lower left corner, which covers the points from (0, 0) to (100, 100).
  Ref<Button> AddButton() {
    return AddImage("Button", canvas_, {0, 0, 100, 100})->AddComponent<Button>();
  }
  // Adds a text field in the same place.
  Ref<InputField> AddInputField() {
    return AddImage("Field", canvas_, {0, 0, 100, 100})->AddComponent<InputField>();
  }
};

TEST_F(ControlsTest, ButtonFadesToItsPressedColour) {
  // The button covers the points from (0, 0) to (100, 100).
  const Ref<Button> button = AddButton();
  const Ref<Image> image = button->GetComponent<Image>();
  const SelectableColours colours;
  Down({10, 10});
  // The fading begins in the next frame.
  EXPECT_EQ(image->GetTint(), colours.normal);
  RunFrames(1, colours.fadeDuration / 2);
  EXPECT_NEAR(image->GetTint().red, (colours.normal.red + colours.pressed.red) / 2, 0.02f);
  RunFrames(1, colours.fadeDuration / 2);
  EXPECT_EQ(image->GetTint().red, colours.pressed.red);
}

TEST_F(ControlsTest, ButtonIsClickedWhenTheFingerIsLiftedOnIt) {
  // The button covers the points from (0, 0) to (100, 100), so (200, 200) is beside it.
  const Ref<Button> button = AddButton();
  int clicks = 0;
  button->Clicked().Add([&clicks] { ++clicks; });

  Down({10, 10});
  EXPECT_EQ(button->GetState(), SelectionState::Pressed);
  // Beside the button, the finger no longer presses it. But the button stays selected until the
  // player presses something else.
  Move({200, 200});
  EXPECT_EQ(button->GetState(), SelectionState::Selected);
  Up();
  EXPECT_EQ(clicks, 0);

  Tap({10, 10});
  EXPECT_EQ(clicks, 1);
  Tap({200, 200});
  EXPECT_EQ(button->GetState(), SelectionState::Normal);
  EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, ButtonIgnoresTapsUnlessItAndItsGroupAreInteractable) {
  // The button covers the points from (0, 0) to (100, 100).
  const Ref<Button> button = AddButton();
  int clicks = 0;
  button->Clicked().Add([&clicks] { ++clicks; });

  const Ref<CanvasGroup> group = canvas_->AddComponent<CanvasGroup>();
  group->SetInteractable(false);
  EXPECT_EQ(button->GetState(), SelectionState::Disabled);
  Tap({10, 10});
  EXPECT_EQ(clicks, 0);

  group->SetInteractable(true);
  Tap({10, 10});
  EXPECT_EQ(clicks, 1);
  button->SetInteractable(false);
  Tap({10, 10});
  EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, ButtonIsTintedWhileItIsNotInteractable) {
  const Ref<Button> button = AddButton();
  const Ref<Image> image = button->GetComponent<Image>();
  const SelectableColours colours;
  button->SetInteractable(false);
  RunFrames(1, colours.fadeDuration);
  EXPECT_EQ(image->GetTint().alpha, colours.disabled.alpha);

  // Without the button component, the image has its own colour again.
  button->SetEnabled(false);
  EXPECT_EQ(image->GetTint(), white);
}

class ToggleGroupTest : public ControlsTest {
 protected:
  ToggleGroupTest() {
    panel_ = Load(R"({ "name": "Panel", "transform": { "type": "RectTransform" },
        "components": [ { "type": "ToggleGroup" } ], "children": [
        { "name": "A", "components": [ { "type": "Toggle", "group": "#Screen/Panel" } ] },
        { "name": "B", "components": [ { "type": "Toggle", "group": "#Screen/Panel" } ] },
        { "name": "C", "components": [ { "type": "Toggle", "group": "#Screen/Panel" } ] } ] })");
    group_ = panel_->GetComponent<ToggleGroup>();
    first_ = panel_->GetChild(0)->GetComponent<Toggle>();
    second_ = panel_->GetChild(1)->GetComponent<Toggle>();
    third_ = panel_->GetChild(2)->GetComponent<Toggle>();
  }

  enum class Hiding { DeactivatesPanel, DisablesGroup };
  void Hide(Hiding hiding) {
    if (hiding == Hiding::DeactivatesPanel) {
      panel_->SetActive(false);
    } else {
      group_->SetEnabled(false);
    }
  }
  void ShowAgain() {
    panel_->SetActive(true);
    group_->SetEnabled(true);
  }

  Ref<SceneObject> panel_;
  Ref<ToggleGroup> group_;
  Ref<Toggle> first_;
  Ref<Toggle> second_;
  Ref<Toggle> third_;
};

TEST_F(ToggleGroupTest, KeepsExactlyOneToggleOn) {
  EXPECT_TRUE(first_->IsOn());
  PointerEventData click;
  second_->OnPointerClick(click);
  EXPECT_TRUE(second_->IsOn());
  EXPECT_FALSE(first_->IsOn());
  // The only toggle that is on can't be turned off.
  second_->OnPointerClick(click);
  EXPECT_TRUE(second_->IsOn());
}

TEST_F(ToggleGroupTest, ToggleTurnsTheOthersOffWhenItJoinsTheGroup) {
  ASSERT_TRUE(first_->IsOn());
  second_->SetGroup(nullptr);
  second_->SetOn(true);
  EXPECT_TRUE(first_->IsOn());
  second_->SetGroup(group_);
  EXPECT_FALSE(first_->IsOn());
}

TEST_F(ToggleGroupTest, SeveralTogglesCanBeOnWhileTheGroupIsHidden) {
  second_->SetOn(true);
  panel_->SetActive(false);
  first_->SetOn(true);
  EXPECT_TRUE(second_->IsOn());
  // When the group is shown again, only the latest one stays on.
  panel_->SetActive(true);
  EXPECT_TRUE(first_->IsOn());
  EXPECT_FALSE(second_->IsOn());
}

TEST_F(ToggleGroupTest, OnlyTheToggleThatIsTurnedOffAndOnAgainReportsIt) {
  std::vector<bool> firstChanges;
  int otherChanges = 0;
  first_->ValueChanged().Add([&](bool isOn) { firstChanges.push_back(isOn); });
  second_->ValueChanged().Add([&](bool) { ++otherChanges; });
  ASSERT_TRUE(first_->IsOn());
  // This also turns off the last toggle that is on, which the player can't do.
  group_->TurnAllOff();
  first_->SetOn(true);
  EXPECT_EQ(firstChanges, (std::vector<bool>{false, true}));
  EXPECT_EQ(otherChanges, 0);
}

TEST_F(ToggleGroupTest, KeepsTheLatestToggleOnWhenShownAgain) {
  struct Case {
    // What happens while the group is hidden: these toggles are turned on, then these off.
    std::vector<Ref<Toggle>> turnedOn;
    std::vector<Ref<Toggle>> turnedOff;
    bool allowsSwitchOff = false;
    // The only toggle that is on afterwards. Empty if all are off.
    Ref<Toggle> expected;
  };
  // Each case begins with the toggle that the previous case has left on. If all toggles were turned
  // off, the group turns on its first one, unless it allows that all are off.
  const std::vector<Case> cases = {
      {.turnedOn = {second_, third_, first_}, .expected = first_},
      {.turnedOn = {first_, third_, second_}, .expected = second_},
      {.turnedOn = {third_}, .turnedOff = {second_}, .expected = third_},
      {.turnedOff = {first_, second_, third_}, .expected = first_},
      {.turnedOff = {first_, second_, third_}, .allowsSwitchOff = true, .expected = nullptr},
      {.turnedOn = {third_, second_}, .allowsSwitchOff = true, .expected = second_},
  };
  for (std::size_t index = 0; index < cases.size(); ++index) {
    const Case& each = cases[index];
    group_->SetAllowsSwitchOff(each.allowsSwitchOff);
    for (const Hiding hiding : {Hiding::DeactivatesPanel, Hiding::DisablesGroup}) {
      Hide(hiding);
      for (const Ref<Toggle>& toggle : each.turnedOn) {
        toggle->SetOn(true);
      }
      for (const Ref<Toggle>& toggle : each.turnedOff) {
        toggle->SetOn(false);
      }
      ShowAgain();
      RunFrames(1);
      for (const Ref<Toggle>& toggle : {first_, second_, third_}) {
        EXPECT_EQ(toggle->IsOn(), toggle == each.expected)
            << toggle->GetName() << " in case " << index
            << (hiding == Hiding::DeactivatesPanel ? ", panel" : ", group");
      }
    }
  }
}

TEST_F(ControlsTest, SliderFollowsTheFinger) {
  // The slider is 200 pixels wide and in the middle of the screen, so it reaches from 100 to 300.
  const Ref<SceneObject> object = Load(R"({ "name": "Slider", "transform": {
      "type": "RectTransform", "sizeDelta": [200, 40] },
      "components": [ { "type": "Image" }, { "type": "Slider", "maximum": 10,
          "wholeNumbers": true, "handle": "#Screen/Slider/Handle" } ],
      "children": [ { "name": "Handle", "transform": { "type": "RectTransform",
          "sizeDelta": [20, 20] }, "components": [ { "type": "Image" } ] } ] })");
  const Ref<Slider> slider = object->GetComponent<Slider>();
  std::vector<float> values;
  slider->ValueChanged().Add([&values](float value) { values.push_back(value); });
  Down({200, 200});
  Move({255, 200});
  Move({500, 200});
  Up();
  // The first press is in the middle, at 5. (255 - 100) / 200 * 10 is 7.75, which is rounded to 8.
  // The last point is beyond the slider's end.
  EXPECT_EQ(values, (std::vector<float>{5, 8, 10}));
  EXPECT_EQ(object->GetChild(0)->GetTransform()->GetPosition().x, 300);
}

class ScrollViewTest : public ControlsTest {
 protected:
  // A view of 100 by 100 pixels, with content of 100 by 300. At first, the view shows the content's
  // upper end.
  ScrollViewTest() {
    const Ref<SceneObject> object = AddImage("View", canvas_, {0, 0, 100, 100});
    content_ = AddElement("Content", object, {0, yAtUpperEnd, 100, 300})
                   ->GetTransform()
                   .As<RectTransform>();
    view_ = object->AddComponent<ScrollView>();
    view_->SetContent(content_);
    RunFrames(1);
  }

  glm::vec2 TurnWheelAndGetPosition(const glm::vec2& steps) {
    Input& input = GetService<Input>();
    input.Queue(MouseMoveEvent{{50, 50}});
    input.Queue(MouseScrollEvent{steps});
    RunFrames(1);
    return content_->GetAnchoredPosition();
  }

  // The normalised scroll position of the upper end.
  static constexpr glm::vec2 upperEnd{0, 1};
  // The content's y position while the view shows its upper or lower end.
  static constexpr float yAtUpperEnd = 100 - 300;
  static constexpr float yAtLowerEnd = 0;
  // The finger has to move this far before the content follows, because it might still be a tap.
  static constexpr float dragThreshold = 10;
  // The default distance that the content moves for each step of the wheel.
  static constexpr float wheelStep = 120;

  Ref<ScrollView> view_;
  Ref<RectTransform> content_;
};

TEST_F(ScrollViewTest, FlungContentKeepsScrollingUntilItStops) {
  EXPECT_EQ(view_->GetNormalisedPosition(), upperEnd);
  // Swipe upwards, and a little to the right.
  Down({50, 10});
  Move({50, 30});
  Move({50, 50});
  Move({80, 70});
  EXPECT_EQ(content_->GetAnchoredPosition().y, yAtUpperEnd + (70 - 10) - dragThreshold);
  Up();
  const float released = content_->GetAnchoredPosition().y;
  RunFrames(10, 0.01);
  EXPECT_GT(content_->GetAnchoredPosition().y, released + 10);
  // After 5 seconds, the content has come to rest.
  RunFrames(500, 0.01);
  EXPECT_EQ(view_->GetVelocity(), glm::vec2(0));
  // The content is as wide as the view, so it has moved back after the finger pulled it sideways.
  EXPECT_NEAR(content_->GetAnchoredPosition().x, 0, 0.01);
}

TEST_F(ScrollViewTest, ContentSpringsBackAfterItWasPulledBeyondItsEnd) {
  Down({50, 90});
  Move({50, 80});
  Move({50, 20});
  // The content moves beyond its end, but not as far as the finger.
  constexpr float withoutResistance = yAtUpperEnd - (90 - 20) + dragThreshold;
  EXPECT_LT(content_->GetAnchoredPosition().y, yAtUpperEnd - 10);
  EXPECT_GT(content_->GetAnchoredPosition().y, withoutResistance);
  EXPECT_GT(view_->GetNormalisedPosition().y, 1);
  Up();
  RunFrames(300, 0.01);
  EXPECT_NEAR(view_->GetNormalisedPosition().y, 1, 1e-3);
}

TEST_F(ScrollViewTest, SwipeDistanceIsIndependentOfTheFrameRate) {
  constexpr float start = 10;
  constexpr float distance = 60;
  // At a lower frame rate, the same swipe consists of fewer and longer moves.
  for (const int moves : {1, 2, 5}) {
    view_->SetNormalisedPosition(upperEnd);
    Down({50, start});
    for (int move = 1; move < moves; ++move) {
      Move({50, start + distance * static_cast<float>(move) / static_cast<float>(moves)});
    }
    MoveAndLift({50, start + distance});
    EXPECT_NEAR(content_->GetAnchoredPosition().y, yAtUpperEnd + distance - dragThreshold, 1e-3)
        << moves;
    // The content must keep moving, even if the finger has moved in a single frame.
    const float released = content_->GetAnchoredPosition().y;
    RunFrames(10, 0.01);
    EXPECT_GT(content_->GetAnchoredPosition().y, released + 5) << moves;
  }
}

TEST_F(ScrollViewTest, WheelScrollsNoFurtherThanTheEnd) {
  EXPECT_EQ(TurnWheelAndGetPosition({0, -1}), glm::vec2(0, yAtUpperEnd + wheelStep));
  EXPECT_EQ(TurnWheelAndGetPosition({0, -1}), glm::vec2(0, yAtLowerEnd));
  EXPECT_EQ(TurnWheelAndGetPosition({0, 1}), glm::vec2(0, yAtLowerEnd - wheelStep));
  EXPECT_EQ(TurnWheelAndGetPosition({0, 5}), glm::vec2(0, yAtUpperEnd));
}

TEST_F(ScrollViewTest, WheelScrollsSidewaysIfTheViewCannotScrollUpAndDown) {
  view_->SetVertical(false);
  content_->SetSizeDelta({400, 100});
  content_->SetAnchoredPosition({0, 0});
  // Turning the wheel down or to the right moves the content to the left, and turning it up moves
  // the content back.
  EXPECT_EQ(TurnWheelAndGetPosition({0, -1}), glm::vec2(-wheelStep, 0));
  EXPECT_EQ(TurnWheelAndGetPosition({1, 0}), glm::vec2(-2 * wheelStep, 0));
  EXPECT_EQ(TurnWheelAndGetPosition({0, 1}), glm::vec2(-wheelStep, 0));
}

TEST_F(ControlsTest, ScrollbarShowsAndMovesTheContent) {
  const Ref<SceneObject> object = Load(R"({ "name": "View", "transform": {
      "type": "RectTransform", "sizeDelta": [200, 100] },
      "components": [ { "type": "ScrollView", "vertical": false, "content": "#Screen/View/Content",
          "horizontalScrollbar": "#Screen/View/Bar" } ],
      "children": [
          { "name": "Content", "transform": { "type": "RectTransform", "sizeDelta": [800, 100] } },
          { "name": "Bar", "transform": { "type": "RectTransform", "sizeDelta": [200, 20] },
            "components": [ { "type": "Image" },
                            { "type": "Scrollbar", "handle": "#Screen/View/Bar/Handle" } ],
            "children": [ { "name": "Handle", "transform": { "type": "RectTransform" } } ] } ] })");
  const Ref<Scrollbar> bar = object->GetChild(1)->GetComponent<Scrollbar>();
  // The view shows the middle of the content, and 200 of its 800 pixels.
  EXPECT_EQ(bar->GetValue(), 0.5f);
  EXPECT_EQ(bar->GetSize(), 0.25f);
  // The bar reaches from 100 to 300 pixels, and its handle is 50 pixels wide. Drag the middle of
  // the handle to its last possible position.
  Down({200, 200});
  Move({275, 200});
  Up();
  EXPECT_EQ(object->GetComponent<ScrollView>()->GetNormalisedPosition().x, 1);
}

TEST_F(ControlsTest, InputFieldRemovesForbiddenCharacters) {
  struct Case {
    InputContentType type;
    const char* typed;
    const char* kept;
  };
  const Ref<InputField> field = AddInputField();
  for (const Case& each : std::vector<Case>{
           {InputContentType::Standard, "a\nb \u00e9", "ab \u00e9"},
           {InputContentType::IntegerNumber, "-1-2.5x", "-125"},
           {InputContentType::DecimalNumber, "1.2.5", "1.25"},
           {InputContentType::Alphanumeric, "a-1 \u00e9", "a1"},
           {InputContentType::Name, "Zo\u00eb 2", "Zo\u00eb "},
           {InputContentType::EmailAddress, "a b@c@d.e", "ab@cd.e"},
           {InputContentType::Pin, "12a4", "124"},
       }) {
    field->SetContentType(each.type);
    field->SetText(each.typed);
    EXPECT_EQ(field->GetText(), each.kept) << GetEnumerationName(each.type);
  }
}

TEST_F(ControlsTest, InputFieldRemovesForbiddenCharactersFromTheKeyboard) {
  const Ref<InputField> field = AddInputField();
  field->SetContentType(InputContentType::Alphanumeric);
  Tap({50, 50});  // Opens the keyboard for the field.
  OnScreenKeyboard& keyboard = GetService<OnScreenKeyboard>();
  ASSERT_NE(keyboard.GetOpenEntry(), nullptr);
  keyboard.SetText("a!!");
  RunFrames(1);
  EXPECT_EQ(keyboard.GetOpenEntry()->text, "a");
  // The forbidden characters are gone, so a single backspace deletes the last visible one.
  keyboard.Erase();
  RunFrames(1);
  EXPECT_EQ(field->GetText(), "");
}

TEST_F(ControlsTest, PasswordFieldShowsAsterisksAndACaret) {
  const Ref<SceneObject> object = Load(R"({ "name": "Field", "transform": {
      "type": "RectTransform", "sizeDelta": [200, 100] },
      "components": [ { "type": "Image" }, { "type": "InputField", "characterLimit": 3,
          "contentType": "Password", "textGraphic": "#Screen/Field/Text" } ],
      "children": [ { "name": "Text", "components": [ { "type": "BitmapText" } ] } ] })");
  const Ref<TextGraphic> text = object->GetChild(0)->GetComponent<TextGraphic>();
  OnScreenKeyboard& keyboard = GetService<OnScreenKeyboard>();
  Tap({200, 200});
  ASSERT_NE(keyboard.GetOpenEntry(), nullptr);
  EXPECT_TRUE(keyboard.GetOpenEntry()->options.secure);
  // The field accepts only three characters.
  keyboard.SetText("a\u00e9cd");
  RunFrames(1);
  EXPECT_EQ(object->GetComponent<InputField>()->GetText(), "a\u00e9c");
  EXPECT_EQ(text->GetText(), "***|");
  // The caret disappears when the player has finished.
  keyboard.Confirm();
  RunFrames(1);
  EXPECT_EQ(text->GetText(), "***");
}

TEST_F(ControlsTest, InputFieldReportsHowTheEditingEnded) {
  // The field covers the points from (0, 0) to (100, 100). A tap on it opens the keyboard.
  const Ref<InputField> field = AddInputField();
  std::vector<std::string> events;
  field->ValueChanged().Add([&](const std::string& text) { events.push_back("changed: " + text); });
  field->EditEnded().Add([&](const std::string& text) { events.push_back("ended: " + text); });
  OnScreenKeyboard& keyboard = GetService<OnScreenKeyboard>();

  Tap({50, 50});
  keyboard.SetText("old");
  RunFrames(1);
  keyboard.Confirm();
  RunFrames(1);
  EXPECT_EQ(events, (std::vector<std::string>{"changed: old", "ended: old"}));

  // After the player has cancelled, the field has its old text again.
  events.clear();
  Tap({50, 50});
  keyboard.SetText("new");
  RunFrames(1);
  keyboard.Cancel();
  RunFrames(1);
  EXPECT_EQ(events, (std::vector<std::string>{"changed: new", "changed: old", "ended: old"}));

  // A tap elsewhere confirms the text and closes the keyboard.
  events.clear();
  Tap({50, 50});
  keyboard.SetText("new");
  Tap({200, 200});
  EXPECT_EQ(events, (std::vector<std::string>{"changed: new", "ended: new"}));
  EXPECT_EQ(keyboard.GetOpenEntry(), nullptr);
}

}  // namespace ControlsTests
}  // namespace engine
