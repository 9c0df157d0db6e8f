#include "engine/base/object_heap.h"
#include "engine/platform/system_screens.h"
#include "engine/text/text.h"
#include "engine/ui/controls/slider.h"
#include "engine/ui/controls/toggle.h"
#include "engine/ui/layout/aspect_ratio_fitter.h"
#include "framework/ui/binding/controls/ui_input_populator.h"
#include "framework/ui/binding/controls/ui_slider_populator.h"
#include "framework/ui/binding/controls/ui_switch_populator.h"
#include "framework/ui/binding/controls/ui_text_entry_button_populators.h"
#include "framework/ui/binding/controls/ui_toggle_populator.h"
#include "framework/ui/binding/controls/ui_url_button_populator.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/text_value_nodes.h"
#include "tests/framework/ui/binding/control_fixture.h"

namespace Brumbold::Ui {
namespace ValueControlsTests {

using engine::Ref;

constexpr glm::vec2 middle{200, 200};

class ValueControlsTest : public tests::ControlFixture {
 protected:
  ValueControlsTest() {
    OpenPanel(R"([
        { "key": "UiDataStorageNodeSwitch", "value": [ { "identifier": "music" } ] },
        { "key": "UiDataStorageNodeToggle", "value": [ { "identifier": "agree" } ] },
        { "key": "UiDataStorageNodeSlider", "value": [
            { "identifier": "volume", "minimumValue": 2, "maximumValue": 8 } ] },
        { "key": "UiDataStorageNodeInput", "value": [ { "identifier": "name" } ] },
        { "key": "UiDataStorageNodeTextEntryButton", "value": [
            { "identifier": "entry", "unsetText": "#none", "displayText": "#shown" } ] },
        { "key": "UiDataStorageNodeUrlButton", "value": [ { "identifier": "link",
            "displayText": "#link", "url": "http://a.b", "openUrl": true } ] },
        { "key": "UiDataStorageNodeLocalisationValue", "value": [
            { "identifier": "none", "value": "none" }, { "identifier": "link", "value": "" },
            { "identifier": "title", "value": "title" } ] },
        { "key": "UiDataStorageNodeRawText", "value": [ { "identifier": "shown" } ] } ])");
  }

  // Shows one object of 100 x 100 pixels in the middle of the screen. Its components refer to it as
  // "#It".
  void ShowControl(const std::string& components) {
    ShowControls(
        R"({ "name": "It", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
        "components": [ { "type": "Image" }, )" +
        engine::Replace(components, "#It", "#Screen/It") + " ] }");
  }
  Ref<engine::InputField> ShowInputField() {
    ShowControl(R"({ "type": "InputField", "text": "Ann" }, { "type": "UiInputPopulator",
        "inputField": "#It", "inputData": "panel#name" })");
    return FindComponent<engine::InputField>("It");
  }
  void TypeAndConfirm(engine::InputField& field, const std::string& text) {
    field.Select();
    keyboard_.SetText(text);
    RunFrames(1);
    keyboard_.Confirm();
    RunFrames(1);
  }
  Ref<engine::Slider> ShowSlider() {
    ShowControl(R"({ "type": "Slider" }, { "type": "UiSliderPopulator", "slider": "#It",
        "sliderData": "panel#volume" })");
    return FindComponent<engine::Slider>("It");
  }
  // Returns what the link shows if this is its display text.
  std::string FormatLink(const char* text) const {
    const auto node = Find<UiDataStorageNodeUrlButton>("link");
    Find<UiDataStorageNodeLocalisationValue>("link")->Override(
        std::make_shared<Localisation::LocalisationString>(node->GetLocalisationConverter(), text));
    return node->GetFormattedText();
  }
  // The player can enter a secret text of up to four characters. While there is no text, "none" is
  // shown, which the test's manager translates to "en:none".
  void ShowTextEntryButton() {
    ShowControl(R"({ "type": "Button" }, { "type": "UiTextEntryButtonPopulator", "button": "#It",
        "buttonData": "panel#entry", "secure": true, "characterLimit": 4 })");
  }

  engine::OnScreenKeyboard& keyboard_ = engine::GetService<engine::OnScreenKeyboard>();
};

TEST_F(ValueControlsTest, SlidesTheKnobOfASwitch) {
  constexpr float frameSeconds = 0.0625f;
  manager_->deltaTime = frameSeconds;
  ShowControls(R"({ "name": "It", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "Image" }, { "type": "Button" },
        { "type": "UiSwitchPopulator", "button": "#Screen/It", "switchData": "panel#music",
          "slider": "#Screen/It/Knob", "sliderOffset": [2, 0], "slideDuration": 0.25 } ],
      "children": [ { "name": "Knob",
        "transform": { "type": "RectTransform", "sizeDelta": [10, 10] } } ] })");
  const auto node = Find<UiDataStorageNodeSwitch>("music");
  const auto knob = FindComponent<engine::RectTransform>("Knob");
  // The sliderOffset is a multiple of the knob's width, so the knob slides by 2 * 10 pixels. This
  // takes 0.25 s, which is four frames, so it moves by 5 pixels per frame.
  Tap(middle);
  EXPECT_TRUE(node->state.GetValue());
  for (const float x : {5.0f, 10.0f, 15.0f}) {
    RunFrames(1);
    EXPECT_EQ(knob->GetAnchoredPosition().x, x);
  }
  // Switch it off before it has reached its end.
  node->state.SetValue(false);
  for (const float x : {10.0f, 5.0f, 0.0f, 0.0f}) {
    RunFrames(1);
    EXPECT_EQ(knob->GetAnchoredPosition().x, x);
  }
}

TEST_F(ValueControlsTest, AToggleReportsChangesToItsHandlersOrTheManager) {
  ShowControl(R"({ "type": "Toggle" }, { "type": "UiTogglePopulator", "toggle": "#It",
      "toggleData": "panel#agree" })");
  const auto node = Find<UiDataStorageNodeToggle>("agree");
  // Without a handler, the manager gets a notification.
  EXPECT_EQ(manager_->otherNotifications, 0);
  Tap(middle);
  EXPECT_TRUE(node->ticked.GetValue());
  EXPECT_EQ(manager_->otherNotifications, 1);

  std::vector<bool> reports;
  node->TickedAction().Add([&reports](bool isTicked) { reports.push_back(isTicked); });
  node->ticked.SetValue(false);
  RunFrames(2);
  EXPECT_EQ(reports, std::vector<bool>{false});
  EXPECT_EQ(manager_->otherNotifications, 1) << "The handler should replace the notification.";
}

TEST_F(ValueControlsTest, ASliderStartsAtTheValueOfItsNode) {
  // The node limits the slider to values from 2 to 8, which moves the slider from 0 to 2. That must
  // not overwrite the value that the node already has.
  Find<UiDataStorageNodeSlider>("volume")->value.SetValue(5);
  EXPECT_EQ(ShowSlider()->GetValue(), 5);
}

TEST_F(ValueControlsTest, ASliderReadsTheRangeOfItsNodeOnlyOnce) {
  // The node's maximum is 8 when the slider appears.
  ShowSlider();
  const auto node = Find<UiDataStorageNodeSlider>("volume");
  node->maximumValue.SetValue(10);
  node->value.SetValue(9);
  RunFrames(1);
  EXPECT_EQ(node->value.GetValue(), 8) << "The slider should still have its first maximum.";
}

TEST_F(ValueControlsTest, ReportsTextTypedIntoAField) {
  const auto node = Find<UiDataStorageNodeInput>("name");
  const Ref<engine::InputField> field = ShowInputField();
  std::vector<std::string> events;
  node->StringValueHasChanged().Add(
      [&events](const std::string& text) { events.push_back("changed to " + text); });
  node->InputHasCompleted().Add(
      [&events](const std::string& text) { events.push_back("completed with " + text); });
  // The field also reports a text that the game sets.
  node->stringValue.SetValue("Bob");
  EXPECT_EQ(field->GetText(), "Bob");

  TypeAndConfirm(*field, "Cy");
  EXPECT_EQ(events,
            (std::vector<std::string>{"changed to Bob", "changed to Cy", "completed with Cy"}));
}

TEST_F(ValueControlsTest, ANewSettingOfAFieldKeepsTheTypedText) {
  const auto node = Find<UiDataStorageNodeInput>("name");
  const Ref<engine::InputField> field = ShowInputField();
  node->stringValue.SetValue("Bob");
  TypeAndConfirm(*field, "Cy");
  // The node only stores the text that the game has set. This text must not replace the typed one
  // when the node changes another setting of the field.
  EXPECT_EQ(node->stringValue.GetValue(), "Bob");
  node->contentType.SetValue(engine::InputContentType::Name);
  EXPECT_EQ(field->GetContentType(), engine::InputContentType::Name);
  EXPECT_EQ(field->GetText(), "Cy");
}

TEST_F(ValueControlsTest, SelectsAFieldAtTheNextChangeOfItsNode) {
  const auto node = Find<UiDataStorageNodeInput>("name");
  const Ref<engine::InputField> field = ShowInputField();
  // Select only stores the request. The field handles it when the node changes.
  node->Select();
  RunFrames(1);
  EXPECT_FALSE(field->IsEditing());
  // Setting a value for the first time counts as a change, even if it is the type's default.
  node->contentType.SetValue(engine::InputContentType::Standard);
  EXPECT_TRUE(field->IsEditing());
}

TEST_F(ValueControlsTest, ACancelledTextEntryChangesNothing) {
  // While nothing is entered, the text "none" is shown, which the test's manager translates.
  const auto shown = Find<UiDataStorageNodeRawText>("shown");
  EXPECT_EQ(shown->text.GetValue(), "en:none");
  std::vector<std::string> changes;
  Find<UiDataStorageNodeTextEntryButton>("entry")->ChangedActionWithValue().Add(
      [&changes](const std::string& text) { changes.push_back(text); });
  ShowTextEntryButton();
  Tap(middle);
  ASSERT_NE(keyboard_.GetOpenEntry(), nullptr);
  EXPECT_EQ(keyboard_.GetOpenEntry()->options.placeholder, "en:none");
  keyboard_.SetText("ab");
  keyboard_.Cancel();
  RunFrames(1);
  EXPECT_TRUE(changes.empty());
  EXPECT_EQ(shown->text.GetValue(), "en:none");
}

TEST_F(ValueControlsTest, AConfirmedTextEntryIsReportedButShownAsStars) {
  std::vector<std::string> changes;
  Find<UiDataStorageNodeTextEntryButton>("entry")->ChangedActionWithValue().Add(
      [&changes](const std::string& text) { changes.push_back(text); });
  ShowTextEntryButton();
  // The text is secret, and may have up to four characters. In UTF-8, these are five bytes.
  Tap(middle);
  keyboard_.SetText("p\u00e4sswort");
  keyboard_.Confirm();
  RunFrames(1);
  EXPECT_EQ(changes, std::vector<std::string>{"p\u00e4ss"});
  EXPECT_EQ(Find<UiDataStorageNodeRawText>("shown")->text.GetValue(), "****");
}

TEST_F(ValueControlsTest, DestroyingATextEntryClosesTheKeyboard) {
  ShowTextEntryButton();
  Tap(middle);
  ASSERT_NE(keyboard_.GetOpenEntry(), nullptr);
  engine::Destroy(FindObject("Screen"));
  RunFrames(1);
  EXPECT_EQ(keyboard_.GetOpenEntry(), nullptr);
}

TEST_F(ValueControlsTest, WarnsOfInvalidEmailAddresses) {
  ShowControls(R"({ "name": "It", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "Image" }, { "type": "Button" },
        { "type": "UiEmailEntryButtonPopulator", "button": "#Screen/It",
          "buttonData": "panel#entry", "alertImage": "#Screen/Alert" } ] },
      { "name": "Alert", "transform": { "type": "RectTransform", "position": [90, 0, 0] },
        "components": [ { "type": "BrumboldImage" } ] })");
  const auto alert = FindComponent<BrumboldImage>("Alert");
  EXPECT_FALSE(alert->IsEnabled());
  struct Case {
    const char* typedText;
    const char* shownText;
    bool isAlertShown;
  };
  for (const Case& each : {
           Case{"a.b", "a.b", true},
           Case{"  a@b.c ", "a@b.c", false},
           Case{"a@b.", "a@b.", true},
           // An empty entry shows the text "none", which the test's manager translates.
           Case{"", "en:none", true},
       }) {
    Tap(middle);
    keyboard_.SetText(each.typedText);
    keyboard_.Confirm();
    RunFrames(1);
    EXPECT_EQ(Find<UiDataStorageNodeRawText>("shown")->text.GetValue(), each.shownText);
    EXPECT_EQ(alert->IsEnabled(), each.isAlertShown) << each.typedText;
  }
}

TEST_F(ValueControlsTest, ReplacesTokensInTheTextOfALink) {
  // The link leads to "http://a.b". The test's manager translates a text by writing "en:" in front
  // of it. Unknown tokens stay as they are.
  EXPECT_EQ(FormatLink("{title}: {url}, {other}"), "en:http://a.b: http://a.b, {other}")
      << "Without a title, the address should be shown instead.";
  // The title is translated too.
  Find<UiDataStorageNodeUrlButton>("link")->titleText =
      Find<UiDataStorageNodeLocalisationValue>("title");
  EXPECT_EQ(FormatLink("{title}: {url}"), "en:en:title: http://a.b");
}

TEST_F(ValueControlsTest, KeepsInvalidTokensInTheTextOfALink) {
  // The test's manager translates a text by writing "en:" in front of it.
  EXPECT_EQ(FormatLink("{url}{"), "en:http://a.b{") << "The last brace is never closed.";
  EXPECT_EQ(FormatLink("{a{url}"), "en:{a{url}") << "This token is called \"a{url\".";
  EXPECT_EQ(FormatLink("{\nurl}"), "en:{\nurl}") << "A token can't contain a line break.";
}

TEST_F(ValueControlsTest, ALinkWithoutATextShowsItsAddress) {
  const auto node = Find<UiDataStorageNodeUrlButton>("link");
  node->displayText = nullptr;
  EXPECT_EQ(node->GetFormattedText(), "http://a.b");
}

TEST_F(ValueControlsTest, OpensTheUrlOfALink) {
  ShowControl(R"({ "type": "Button" }, { "type": "UiUrlButtonPopulator", "button": "#It",
      "buttonData": "panel#link" })");
  Tap(middle);
  EXPECT_EQ(engine::GetService<engine::SystemScreens>().addresses.Take(),
            std::deque<std::string>{"http://a.b"});
}

}  // namespace ValueControlsTests
}  // namespace Brumbold::Ui
