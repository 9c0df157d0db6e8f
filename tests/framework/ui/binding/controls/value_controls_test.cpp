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
};

TEST_F(ValueControlsTest, SlidesTheKnobOfASwitch) {
  manager_->deltaTime = 0.0625f;
  ShowControls(R"({ "name": "It", "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
      "components": [ { "type": "Image" }, { "type": "Button" },
        { "type": "UiSwitchPopulator", "button": "#Screen/It", "switchData": "panel#music",
          "slider": "#Screen/It/Knob", "sliderOffset": [2, 0], "slideDuration": 0.25 } ],
      "children": [ { "name": "Knob",
        "transform": { "type": "RectTransform", "sizeDelta": [10, 10] } } ] })");
  const auto node = Find<UiDataStorageNodeSwitch>("music");
  const auto knob = FindComponent<engine::RectTransform>("Knob");
  Tap(middle);
  EXPECT_TRUE(node->state.GetValue());
  for (const float place : {5.0f, 10.0f, 15.0f}) {
    RunFrames(1);
    EXPECT_EQ(knob->GetAnchoredPosition().x, place);
  }
  node->state.SetValue(false);
  for (const float place : {10.0f, 5.0f, 0.0f, 0.0f}) {
    RunFrames(1);
    EXPECT_EQ(knob->GetAnchoredPosition().x, place);
  }
}

TEST_F(ValueControlsTest, BindsTogglesAndSlidersToTheirNodes) {
  ShowControl(R"({ "type": "Toggle" }, { "type": "UiTogglePopulator", "toggle": "#It",
      "toggleData": "panel#agree" })");
  const auto toggle = Find<UiDataStorageNodeToggle>("agree");
  Tap(middle);
  EXPECT_TRUE(toggle->ticked.GetValue());
  EXPECT_EQ(manager_->otherNotifications, 1);
  int calls = 0;
  toggle->TickedAction().Add([&calls](bool isTicked) { calls += isTicked ? 10 : 1; });
  toggle->ticked.SetValue(false);
  RunFrames(2);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(manager_->otherNotifications, 1);

  // Setting the slider's range moves the slider from 0 to 2. That must not overwrite the value that
  // the node already has.
  const auto volume = Find<UiDataStorageNodeSlider>("volume");
  volume->value.SetValue(5);
  ShowControl(R"({ "type": "Slider" }, { "type": "UiSliderPopulator", "slider": "#It",
      "sliderData": "panel#volume" })");
  const auto slider = FindComponent<engine::Slider>("It");
  EXPECT_EQ(slider->GetValue(), 5);
  volume->value.SetValue(9);
  volume->maximumValue.SetValue(10);
  RunFrames(1);
  EXPECT_EQ(volume->value.GetValue(), 8)
      << "The slider must keep the range that it had at the start.";
}

TEST_F(ValueControlsTest, ReportsTextTypedIntoAField) {
  const auto node = Find<UiDataStorageNodeInput>("name");
  ShowControl(R"({ "type": "InputField", "text": "Ann" }, { "type": "UiInputPopulator",
      "inputField": "#It", "inputData": "panel#name" })");
  const auto field = FindComponent<engine::InputField>("It");
  std::string events;
  node->StringValueHasChanged().Add([&events](const std::string& text) { events += text + " "; });
  node->InputHasCompleted().Add([&events](const std::string& text) { events += text + "! "; });
  node->stringValue.SetValue("Bob");
  EXPECT_EQ(field->GetText(), "Bob");

  node->Select();
  RunFrames(1);
  EXPECT_FALSE(field->IsEditing());
  // The field is selected at the next change of its node. Setting a value for the first time counts
  // as a change, even if it is the type's default.
  node->contentType.SetValue(engine::InputContentType::Standard);
  EXPECT_TRUE(field->IsEditing());
  engine::OnScreenKeyboard& keyboard = engine::GetService<engine::OnScreenKeyboard>();
  keyboard.SetText("Cy");
  RunFrames(1);
  keyboard.Confirm();
  RunFrames(1);
  EXPECT_EQ(events, "Bob Cy Cy! ");
  EXPECT_EQ(node->stringValue.GetValue(), "Bob");
  node->contentType.SetValue(engine::InputContentType::Name);
  EXPECT_EQ(field->GetText(), "Cy");
  EXPECT_EQ(field->GetContentType(), engine::InputContentType::Name);
}

TEST_F(ValueControlsTest, OpensTheKeyboardForATextEntry) {
  const auto node = Find<UiDataStorageNodeTextEntryButton>("entry");
  const auto shown = Find<UiDataStorageNodeRawText>("shown");
  EXPECT_EQ(shown->text.GetValue(), "en:none");
  std::vector<std::string> changes;
  node->ChangedActionWithValue().Add(
      [&changes](const std::string& text) { changes.push_back(text); });
  ShowControl(R"({ "type": "Button" }, { "type": "UiTextEntryButtonPopulator", "button": "#It",
      "buttonData": "panel#entry", "secure": true, "characterLimit": 4 })");
  engine::OnScreenKeyboard& keyboard = engine::GetService<engine::OnScreenKeyboard>();
  Tap(middle);
  ASSERT_NE(keyboard.GetOpenEntry(), nullptr);
  EXPECT_EQ(keyboard.GetOpenEntry()->options.placeholder, "en:none");
  keyboard.SetText("ab");
  keyboard.Cancel();
  RunFrames(1);
  EXPECT_TRUE(changes.empty());
  EXPECT_EQ(shown->text.GetValue(), "en:none");
  Tap(middle);
  keyboard.SetText("p\u00e4sswort");
  keyboard.Confirm();
  RunFrames(1);
  EXPECT_EQ(changes, std::vector<std::string>{"p\u00e4ss"});
  EXPECT_EQ(shown->text.GetValue(), "****");
  Tap(middle);
  engine::Destroy(FindObject("Screen"));
  RunFrames(1);
  EXPECT_EQ(keyboard.GetOpenEntry(), nullptr);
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
    const char* typed;
    const char* shown;
    bool isWrong;
  };
  for (const Case& each : {
           Case{"a.b", "a.b", true},
           Case{"  a@b.c ", "a@b.c", false},
           Case{"a@b.", "a@b.", true},
           Case{"", "en:none", true},
       }) {
    Tap(middle);
    engine::GetService<engine::OnScreenKeyboard>().SetText(each.typed);
    engine::GetService<engine::OnScreenKeyboard>().Confirm();
    RunFrames(1);
    EXPECT_EQ(Find<UiDataStorageNodeRawText>("shown")->text.GetValue(), each.shown);
    EXPECT_EQ(alert->IsEnabled(), each.isWrong) << each.typed;
  }
}

TEST_F(ValueControlsTest, ShowsAndOpensTheUrlOfALink) {
  const auto node = Find<UiDataStorageNodeUrlButton>("link");
  const auto text = Find<UiDataStorageNodeLocalisationValue>("link");
  const auto format = [&](const char* key) {
    text->Override(
        std::make_shared<Localisation::LocalisationString>(node->GetLocalisationConverter(), key));
    return node->GetFormattedText();
  };
  EXPECT_EQ(format("{title}: {url}, {other}"), "en:http://a.b: http://a.b, {other}");
  node->titleText = Find<UiDataStorageNodeLocalisationValue>("title");
  EXPECT_EQ(format("{title}: {url}{"), "en:en:title: http://a.b{");
  EXPECT_EQ(format("{a{url} {\nurl}"), "en:{a{url} {\nurl}");
  node->displayText = nullptr;
  EXPECT_EQ(node->GetFormattedText(), "http://a.b");

  ShowControl(R"({ "type": "Button" }, { "type": "UiUrlButtonPopulator", "button": "#It",
      "buttonData": "panel#link" })");
  Tap(middle);
  EXPECT_EQ(engine::GetService<engine::SystemScreens>().addresses.Take(),
            std::deque<std::string>{"http://a.b"});
}

}  // namespace ValueControlsTests
}  // namespace Brumbold::Ui
