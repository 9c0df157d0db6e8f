#include "engine/ui/bitmap_text.h"
#include "engine/ui/image.h"
#include "engine/world/renderer.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_progress.h"
#include "framework/ui/binding/selectors/ui_selector_text_populators.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/widgets/scaled_sdf_text.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace TextPopulatorTests {

using engine::Ref;

// Opens a panel and an object whose components show its nodes.
class TextPopulatorTest : public tests::UiDataFixture {
 protected:
  template <typename TComponent>
  Ref<TComponent> Show(const std::string& components) {
    WriteData("scenes/Panel.json",
              R"({ "objects": [ { "name": "Canvas", "transform": { "type": "RectTransform" },
      "components": [ { "type": "Canvas" } ], "children": [ {
        "name": "Shown", "transform": { "type": "RectTransform", "sizeDelta": [ 900, 90 ] },
        "components": [ )" +
                  components + "] } ] } ] }");
    // The scene is written first, because files that are added after the first load are not found.
    OpenPanel(R"([
        { "key": "UiDataStorageNodeText", "value": [
            { "identifier": "title", "suffix": "!" }, { "identifier": "open" } ] },
        { "key": "UiDataStorageNodeRawText", "value": [
            { "identifier": "score", "colour": [1, 0, 0, 1] }, { "identifier": "closed" } ] },
        { "key": "UiDataStorageNodeProgress", "value": [
            { "identifier": "fill", "defaultValue": 0.75 } ] },
        { "key": "UiDataStorageNodeSelectorGeneric", "value": [
            { "identifier": "door" } ] } ])");
    engine::GetService<engine::Scenes>().LoadAdditive("Panel");
    RunFrames(3, 0);
    object_ = engine::GetService<engine::Scenes>().FindActiveObject("Shown");
    return object_->GetComponent<TComponent>();
  }

  Ref<engine::SceneObject> object_;
};

TEST_F(TextPopulatorTest, ShowsTheAuthoredTextUntilTheNodeHasOne) {
  const auto text = Show<engine::BitmapText>(R"(
      { "type": "BitmapText", "text": "hello", "fontSize": 31 },
      { "type": "UiTextPopulator", "text": "#Canvas/Shown", "textData": "panel#title",
        "mode": "UpperCase" })");
  EXPECT_EQ(text->GetText(), "EN:HELLO!");
  manager_->ChangeLanguage("fr");
  RunFrames(1);
  EXPECT_EQ(text->GetText(), "FR:HELLO!");
  const auto title = Find<UiDataStorageNodeText>("title");
  title->text.SetValue("bye");
  title->fontScale.SetValue(0.5f);
  RunFrames(1);
  EXPECT_EQ(text->GetText(), "FR:BYE!");
  EXPECT_EQ(text->GetFontSize(), 15);
}

TEST_F(TextPopulatorTest, KeepsTheFontSizeOfAutoSizedTexts) {
  const auto text = Show<ScaledSdfText>(R"(
      { "type": "ScaledSdfText", "text": "0", "fontSize": 31, "autoSizing": true },
      { "type": "UiRawSdfTextPopulator", "text": "#Canvas/Shown", "textData": "panel#score" })");
  EXPECT_EQ(text->GetColour(), (engine::Colour{1, 0, 0, 1}));
  const auto score = Find<UiDataStorageNodeRawText>("score");
  score->fontSize.SetValue(20.7f);
  score->sdfFontStyle.SetValue(engine::TextStyles::Bold);
  RunFrames(1);
  EXPECT_EQ(text->GetFontSize(), 31);
  EXPECT_EQ(text->GetTargetFontSize(), 20);
  EXPECT_EQ(text->GetFontStyle(), engine::TextStyles::Bold);
}

TEST_F(TextPopulatorTest, RevealsATextGradually) {
  const auto text = Show<engine::MeshText>(R"(
      { "type": "MeshText", "text": "" },
      { "type": "UiRawSdfTextPopulator", "text": "#Canvas/Shown", "textData": "panel#score",
        "displayMode": "Characters", "displayDelay": 0.125, "displayRate": 32 })");
  const auto score = Find<UiDataStorageNodeRawText>("score");
  score->text.SetValue("Strike");
  RunFrames(1);
  EXPECT_EQ(text->GetText(), "Strike");
  // A frame of the panel takes 1/16 s.
  for (const int visible : {0, 0, 2, 4, 6}) {
    EXPECT_LE(text->GetMaxVisibleCharacters(), visible);
    score->text.SetValue("Strike");
    RunFrames(1);
    EXPECT_EQ(text->GetMaxVisibleCharacters(), visible);
  }
  RunFrames(1);
  EXPECT_GE(text->GetMaxVisibleCharacters(), 6);
  score->text.SetValue("Ball");
  RunFrames(1);
  EXPECT_EQ(text->GetMaxVisibleCharacters(), 0);
}

TEST_F(TextPopulatorTest, TypesLetterByLetter) {
  const auto text = Show<engine::BitmapText>(R"(
      { "type": "BitmapText", "text": "" },
      { "type": "UiTypewriteTextPopulator", "text": "#Canvas/Shown", "textData": "panel#title",
        "letterPause": 0.1 })");
  const auto title = Find<UiDataStorageNodeText>("title");
  title->bypassFormatting = true;
  title->text.SetValue("ä");
  std::vector<std::string> shown;
  for (int frame = 0; frame < 8; ++frame) {
    RunFrames(1, 0.125);
    if (shown.empty() || shown.back() != text->GetText()) {
      shown.push_back(text->GetText());
    }
  }
  EXPECT_EQ(shown, (std::vector<std::string>{"", "e", "en", "en:", "en:ä"}));
  RunFrames(3);
  EXPECT_EQ(text->GetText(), "en:ä") << "The text must be typed only once.";
}

TEST_F(TextPopulatorTest, ShowsTextsOnWorldObjects) {
  const auto text = Show<engine::TextRenderer>(R"(
      { "type": "TextRenderer", "text": "hello" },
      { "type": "Ui3dTextPopulator", "textMesh": "#Canvas/Shown", "textData": "panel#title" })");
  EXPECT_EQ(text->text, "en:hello!");
}

TEST_F(TextPopulatorTest, FillsAProgressBarSmoothly) {
  const auto image = Show<engine::Image>(R"(
      { "type": "Image", "fillAmount": 0 },
      { "type": "UiProgressPopulator", "filledImage": "#Canvas/Shown",
        "progressData": "panel#fill", "smoothing": 0.01, "smoothingDirection": "Positive" })");
  const auto fill = Find<UiDataStorageNodeProgress>("fill");
  EXPECT_EQ(image->GetFillAmount(), 0) << "No time has passed yet.";
  RunFrames(50, 1.0 / 16);
  EXPECT_NEAR(image->GetFillAmount(), 0.75f, 0.001f) << "This must be the defaultValue.";
  fill->SetProgress(0);
  RunFrames(1, 1.0 / 16);
  EXPECT_EQ(image->GetFillAmount(), 0) << "The bar must shrink at once.";
  fill->SetProgress(1);
  RunFrames(16, 1.0 / 16);
  EXPECT_NEAR(image->GetFillAmount(), 0.99f, 0.0001f);
}

TEST_F(TextPopulatorTest, CanInvertAProgressBar) {
  const auto image = Show<engine::Image>(R"(
      { "type": "Image" },
      { "type": "UiProgressPopulator", "filledImage": "#Canvas/Shown",
        "progressData": "panel#fill", "inverted": true })");
  EXPECT_EQ(image->GetFillAmount(), 0.25f);
}

TEST_F(TextPopulatorTest, ShowsTheTextOfASelectorsState) {
  const auto text = Show<engine::MeshText>(R"(
      { "type": "MeshText", "text": "Door", "colour": [0, 1, 0, 1] },
      { "type": "UiSelectorPopulatorRawSdfText", "text": "#Canvas/Shown",
        "selectorData": "panel#door", "mode": "UpperCase", "stateList": [
          { "state": "Open", "textData": "panel#score" },
          { "state": "Closed", "textData": "panel#closed" } ] })");
  const auto door = Find<UiDataStorageNodeSelectorGeneric>("door");
  const auto expect = [&](const std::string& state, const std::string& shown,
                          const engine::Colour& colour) {
    door->SetCurrentStateString(state);
    RunFrames(1);
    EXPECT_EQ(text->GetText(), shown);
    EXPECT_EQ(text->GetColour(), colour);
  };
  const engine::Colour authored{0, 1, 0, 1};
  Find<UiDataStorageNodeRawText>("score")->text.SetValue("way in");
  Find<UiDataStorageNodeRawText>("score")->prefix.SetValue("the ");
  expect("Open", "THE WAY IN", {1, 0, 0, 1});
  expect("Closed", "DOOR", authored);
  expect("open", "DOOR", authored);

  const auto populator = object_->GetComponent<UiSelectorPopulatorRawSdfText>();
  EXPECT_EQ(populator->GetStateNameList(), (std::vector<std::string>{"Open", "Closed"}));
  EXPECT_THROW(populator->Dereference({}, {}), engine::NotImplementedError);
}

TEST_F(TextPopulatorTest, ASelectorInACellShowsTheTextsOfTheCell) {
  const auto text = Show<engine::BitmapText>(R"(
      { "type": "BitmapText", "text": "door" },
      { "type": "UiSelectorPopulatorText", "text": "#Canvas/Shown", "enabled": false,
        "selectorData": "panel#door", "stateList": [
          { "state": "Open", "textData": "panel#open" } ] })");
  const auto populator = object_->GetComponent<UiSelectorPopulator>();
  ReferenceMap map;
  const auto clone = container_->AddNode(map, Find<UiDataStorageNodeText>("open"), "1");
  clone->text.SetValue("mine");
  const auto door = engine::CreateDataAsset<UiDataStorageNodeSelectorGeneric>();
  door->referenceList = {Find<UiDataStorageNodeText>("title"), clone};
  door->SetCurrentStateString("Open");
  populator->Register(door);
  populator->SetEnabled(true);
  RunFrames(2);
  EXPECT_EQ(text->GetText(), "en:mine");
  clone->text.Unset();
  RunFrames(1);
  EXPECT_EQ(text->GetText(), "en:door");
  door->SetCurrentStateString("Closed");
  RunFrames(1);
  EXPECT_EQ(text->GetText(), "door") << "The original text must not be translated.";
}

}  // namespace TextPopulatorTests
}  // namespace Brumbold::Ui
