#include <cctype>
#include <string>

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
};

TEST_F(ControlsTest, ButtonShowsItsStateAndReportsClicks) {
  const Ref<SceneObject> object = AddImage("b", canvas_, {0, 0, 100, 100});
  const Ref<Button> button = object->AddComponent<Button>();
  const Ref<Image> image = object->GetComponent<Image>();
  int clicks = 0;
  button->Clicked().Add([&clicks] { ++clicks; });

  Down({10, 10});
  EXPECT_EQ(button->GetState(), SelectionState::Pressed);
  EXPECT_EQ(image->GetTint(), white);
  RunFrames(1, 0.05);
  EXPECT_NEAR(image->GetTint().red, 0.89f, 0.02f);
  RunFrames(2, 0.05);
  EXPECT_EQ(image->GetTint().red, 0.78f);
  Move({200, 200});
  EXPECT_EQ(button->GetState(), SelectionState::Selected);
  Up();
  EXPECT_EQ(clicks, 0);
  Tap({10, 10});
  EXPECT_EQ(clicks, 1);
  Tap({200, 200});
  EXPECT_EQ(button->GetState(), SelectionState::Normal);

  const Ref<CanvasGroup> group = canvas_->AddComponent<CanvasGroup>();
  group->SetInteractable(false);
  EXPECT_EQ(button->GetState(), SelectionState::Disabled);
  Tap({10, 10});
  EXPECT_EQ(clicks, 1);
  group->SetInteractable(true);
  button->SetInteractable(false);
  Tap({10, 10});
  EXPECT_EQ(clicks, 1);
  RunFrames(3);
  EXPECT_EQ(image->GetTint().alpha, 0.5f);
  // When the button is disabled, the image has its own colour again.
  button->SetEnabled(false);
  EXPECT_EQ(image->GetTint(), white);
}

TEST_F(ControlsTest, GroupKeepsExactlyOneToggleOn) {
  const Ref<SceneObject> panel = Load(R"({ "name": "Panel", "transform": {
      "type": "RectTransform" }, "components": [ { "type": "ToggleGroup" } ], "children": [
      { "name": "First", "components": [ { "type": "Toggle", "group": "#Screen/Panel" } ] },
      { "name": "Second", "components": [ { "type": "Toggle", "group": "#Screen/Panel" } ] } ] })");
  const Ref<Toggle> first = panel->GetChild(0)->GetComponent<Toggle>();
  const Ref<Toggle> second = panel->GetChild(1)->GetComponent<Toggle>();
  EXPECT_TRUE(first->IsOn());
  PointerEventData click;
  second->OnPointerClick(click);
  EXPECT_TRUE(second->IsOn());
  EXPECT_FALSE(first->IsOn());
  second->OnPointerClick(click);
  EXPECT_TRUE(second->IsOn());

  std::string changes;
  const Subscription subscriptions[] = {
      first->ValueChanged().Subscribe([&](bool isOn) { changes += isOn ? "A" : "a"; }),
      second->ValueChanged().Subscribe([&](bool isOn) { changes += isOn ? "B" : "b"; })};
  first->SetOn(true);
  changes.clear();
  // If all toggles were turned off, turning the same one on again is reported, too.
  first->GetGroup()->TurnAllOff();
  first->SetOn(true);
  EXPECT_EQ(changes, "aA");
  second->SetGroup(nullptr);
  second->SetOn(true);
  EXPECT_TRUE(first->IsOn());
  second->SetGroup(first->GetGroup());
  EXPECT_FALSE(first->IsOn());
  // A toggle that is turned on while the group is hidden stays on.
  panel->SetActive(false);
  first->SetOn(true);
  panel->SetActive(true);
  EXPECT_TRUE(first->IsOn());
  EXPECT_FALSE(second->IsOn());
}

TEST_F(ControlsTest, GroupHasOneToggleOnWhenShownAgain) {
  const Ref<SceneObject> panel = Load(R"({ "name": "Panel", "transform": {
      "type": "RectTransform" }, "components": [ { "type": "ToggleGroup" } ], "children": [
      { "name": "A", "components": [ { "type": "Toggle", "group": "#Screen/Panel" } ] },
      { "name": "B", "components": [ { "type": "Toggle", "group": "#Screen/Panel" } ] },
      { "name": "C", "components": [ { "type": "Toggle", "group": "#Screen/Panel" } ] } ] })");
  const Ref<ToggleGroup> group = panel->GetComponent<ToggleGroup>();
  const auto get = [&](char name) {
    return panel->GetChild(std::size_t(name - 'A'))->GetComponent<Toggle>();
  };
  struct Case {
    // The changes that are made while the group is hidden, in this order. A capital letter turns
    // its toggle on, a small letter turns it off.
    std::string changes;
    bool allowsSwitchOff;
    std::string expected;
  };
  for (const Case& test : {Case{"BCA", false, "A"}, Case{"ACB", false, "B"}, Case{"Cb", false, "C"},
                           Case{"abc", false, "A"}, Case{"abc", true, ""}, Case{"CB", true, "B"}}) {
    for (const bool hidesPanel : {true, false}) {
      group->SetAllowsSwitchOff(test.allowsSwitchOff);
      const auto show = [&](bool isSeen) {
        hidesPanel ? panel->SetActive(isSeen) : group->SetEnabled(isSeen);
      };
      show(false);
      for (const char change : test.changes) {
        get(static_cast<char>(std::toupper(change)))->SetOn(std::isupper(change) != 0);
      }
      show(true);
      RunFrames(1);
      std::string found;
      for (const char name : {'A', 'B', 'C'}) {
        found += get(name)->IsOn() ? std::string(1, name) : "";
      }
      EXPECT_EQ(found, test.expected) << test.changes << hidesPanel;
    }
  }
}

TEST_F(ControlsTest, SliderFollowsTheFinger) {
  // The slider reaches from 100 to 300 pixels on a screen of 400.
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
  EXPECT_EQ(values, (std::vector<float>{5, 8, 10}));
  EXPECT_EQ(object->GetChild(0)->GetTransform()->GetPosition().x, 300);
}

class ScrollViewTest : public ControlsTest {
 protected:
  // A view of 100 by 100 pixels, which shows the upper end of content of 100 by 300.
  ScrollViewTest() {
    const Ref<SceneObject> object = AddImage("View", canvas_, {0, 0, 100, 100});
    content_ =
        AddElement("Content", object, {0, -200, 100, 300})->GetTransform().As<RectTransform>();
    view_ = object->AddComponent<ScrollView>();
    view_->SetContent(content_);
    RunFrames(1);
  }

  Ref<ScrollView> view_;
  Ref<RectTransform> content_;
};

TEST_F(ScrollViewTest, FlingKeepsScrollingAndStopsAtTheLimit) {
  EXPECT_EQ(view_->GetNormalisedPosition(), glm::vec2(0, 1));
  Down({50, 10});
  Move({50, 30});
  Move({50, 50});
  Move({80, 70});
  // The first ten pixels do not scroll, because the touch might still be a tap. Sideways, the
  // content only gives way a little, like a spring, because it is no wider than the view.
  EXPECT_EQ(content_->GetAnchoredPosition().y, -150);
  Up();
  const float released = content_->GetAnchoredPosition().y;
  RunFrames(10, 0.01);
  EXPECT_GT(content_->GetAnchoredPosition().y, released + 10);
  RunFrames(500, 0.01);
  EXPECT_EQ(view_->GetVelocity(), glm::vec2(0));
  EXPECT_NEAR(content_->GetAnchoredPosition().x, 0, 0.01);

  // Beyond its end, the content follows the finger less and less, and then springs back.
  view_->SetNormalisedPosition({0, 1});
  Down({50, 90});
  Move({50, 80});
  Move({50, 20});
  EXPECT_LT(content_->GetAnchoredPosition().y, -210);
  EXPECT_GT(content_->GetAnchoredPosition().y, -260);
  EXPECT_GT(view_->GetNormalisedPosition().y, 1);
  Up();
  RunFrames(300, 0.01);
  EXPECT_NEAR(view_->GetNormalisedPosition().y, 1, 1e-3);
}

TEST_F(ScrollViewTest, SwipeDistanceIsIndependentOfTheFrameRate) {
  for (const int moves : {1, 2, 5}) {
    view_->SetNormalisedPosition({0, 1});
    Down({50, 10});
    for (int move = 1; move < moves; ++move) {
      Move({50, 10.0f + 60.0f * static_cast<float>(move) / static_cast<float>(moves)});
    }
    MoveAndLift({50, 70});
    EXPECT_NEAR(content_->GetAnchoredPosition().y, -150, 1e-3) << moves;
    const float released = content_->GetAnchoredPosition().y;
    RunFrames(10, 0.01);
    EXPECT_GT(content_->GetAnchoredPosition().y, released + 5) << moves;
  }
}

TEST_F(ScrollViewTest, WheelScrollsNoFurtherThanTheEnd) {
  Input& input = GetService<Input>();
  input.Queue(MouseMoveEvent{{50, 50}});
  const auto turn = [&](const glm::vec2& steps) {
    input.Queue(MouseScrollEvent{steps});
    RunFrames(1);
    return content_->GetAnchoredPosition();
  };
  EXPECT_EQ(turn({0, -1}), glm::vec2(0, -80));
  EXPECT_EQ(turn({0, -1}), glm::vec2(0, 0));
  EXPECT_EQ(turn({0, 1}), glm::vec2(0, -120));
  EXPECT_EQ(turn({0, 5}), glm::vec2(0, -200));

  // The wheel scrolls sideways if the view cannot scroll up and down.
  view_->SetVertical(false);
  content_->SetSizeDelta({400, 100});
  content_->SetAnchoredPosition({0, 0});
  EXPECT_EQ(turn({0, -1}), glm::vec2(-120, 0));
  EXPECT_EQ(turn({1, 0}), glm::vec2(-240, 0));
  EXPECT_EQ(turn({0, 1}), glm::vec2(-120, 0));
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
  EXPECT_EQ(bar->GetValue(), 0.5f);
  EXPECT_EQ(bar->GetSize(), 0.25f);
  // Drags the handle, which is 50 pixels wide, by its middle to the right end.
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
  const Ref<SceneObject> object = AddImage("f", canvas_, {0, 0, 100, 100});
  const Ref<InputField> field = object->AddComponent<InputField>();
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
    EXPECT_EQ(field->GetText(), each.kept);
  }
}

TEST_F(ControlsTest, RemovesRefusedCharactersFromTheKeyboardEntry) {
  const Ref<InputField> field =
      AddImage("f", canvas_, {0, 0, 100, 100})->AddComponent<InputField>();
  field->SetContentType(InputContentType::Alphanumeric);
  Tap({50, 50});
  OnScreenKeyboard& keyboard = GetService<OnScreenKeyboard>();
  ASSERT_NE(keyboard.GetOpenEntry(), nullptr);
  keyboard.SetText("a!!");
  RunFrames(1);
  EXPECT_EQ(keyboard.GetOpenEntry()->text, "a");
  keyboard.SetText("");
  RunFrames(1);
  EXPECT_EQ(field->GetText(), "");
}

TEST_F(ControlsTest, KeyboardEditsConfirmsAndCancelsAnInputField) {
  const Ref<SceneObject> object = Load(R"({ "name": "Field", "transform": {
      "type": "RectTransform", "sizeDelta": [200, 100] },
      "components": [ { "type": "Image" }, { "type": "InputField", "characterLimit": 3,
          "contentType": "Password", "textGraphic": "#Screen/Field/Text" } ],
      "children": [ { "name": "Text", "components": [ { "type": "BitmapText" } ] } ] })");
  const Ref<InputField> field = object->GetComponent<InputField>();
  const Ref<TextGraphic> text = object->GetChild(0)->GetComponent<TextGraphic>();
  std::string heard;
  field->ValueChanged().Add([&heard](const std::string& value) { heard += value + " "; });
  field->EditEnded().Add([&heard](const std::string& value) { heard += "end:" + value + " "; });
  OnScreenKeyboard& keyboard = GetService<OnScreenKeyboard>();

  Tap({200, 200});
  ASSERT_NE(keyboard.GetOpenEntry(), nullptr);
  EXPECT_TRUE(keyboard.GetOpenEntry()->options.secure);
  keyboard.SetText("a\u00e9cd");
  RunFrames(1);
  EXPECT_EQ(text->GetText(), "***|");
  keyboard.Confirm();
  RunFrames(1);
  EXPECT_EQ(std::exchange(heard, {}),
            "a\u00e9"
            "c end:a\u00e9"
            "c ");
  EXPECT_EQ(text->GetText(), "***");

  Tap({200, 200});
  keyboard.SetText("x");
  RunFrames(1);
  keyboard.Cancel();
  RunFrames(1);
  EXPECT_EQ(std::exchange(heard, {}),
            "x a\u00e9"
            "c end:a\u00e9"
            "c ");

  // A tap elsewhere ends the editing and closes the keyboard.
  Tap({200, 200});
  keyboard.SetText("y");
  Tap({10, 10});
  EXPECT_EQ(heard, "y end:y ");
  EXPECT_EQ(keyboard.GetOpenEntry(), nullptr);
}

}  // namespace ControlsTests
}  // namespace engine
