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

using engine::Colour;
using engine::Ref;

constexpr Colour red{1, 0, 0, 1};
constexpr Colour green{0, 1, 0, 1};

// A panel with nodes, and one object whose components show them.
class TextPopulatorTest : public tests::UiDataFixture {
 protected:
  // Shows an object with these components, and returns one of them. The components refer to the
  // object as "#Canvas/Shown".
  template <typename TComponent>
  Ref<TComponent> Show(const std::string& components) {
    // Write the scene first, because files that are added after the first load are not found.
    WriteData("scenes/Panel.json",
              R"({ "objects": [ { "name": "Canvas", "transform": { "type": "RectTransform" },
      "components": [ { "type": "Canvas" } ], "children": [ {
        "name": "Shown", "transform": { "type": "RectTransform", "sizeDelta": [ 900, 90 ] },
        "components": [ )" +
                  components + "] } ] } ] }");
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

// A text that shows the node "title". Its original text is "hello".
class UiTextPopulatorTest : public TextPopulatorTest {
 protected:
  // `settings` are further members of the UiTextPopulator, each after a comma.
  void ShowTitle(const std::string& settings = "") {
    text_ = Show<engine::BitmapText>(R"(
        { "type": "BitmapText", "text": "hello", "fontSize": 31 },
        { "type": "UiTextPopulator", "text": "#Canvas/Shown", "textData": "panel#title")" +
                                     settings + " }");
    title_ = Find<UiDataStorageNodeText>("title");
  }

  Ref<engine::BitmapText> text_;
  Ref<UiDataStorageNodeText> title_;
};

TEST_F(UiTextPopulatorTest, TranslatesItsOriginalTextUntilTheNodeHasOne) {
  ShowTitle();
  EXPECT_EQ(text_->GetText(), "en:hello!");
  title_->text.SetValue("bye");
  RunFrames(1);
  EXPECT_EQ(text_->GetText(), "en:bye!");
}

TEST_F(UiTextPopulatorTest, TranslatesItsOriginalTextAgainWhenTheLanguageChanges) {
  ShowTitle();
  manager_->ChangeLanguage("fr");
  RunFrames(1);
  EXPECT_EQ(text_->GetText(), "fr:hello!");
}

TEST_F(UiTextPopulatorTest, CanShowUpperCase) {
  ShowTitle(R"(, "mode": "UpperCase")");
  EXPECT_EQ(text_->GetText(), "EN:HELLO!");
}

TEST_F(UiTextPopulatorTest, ScalesTheOriginalFontSize) {
  ShowTitle();
  EXPECT_EQ(text_->GetFontSize(), 31);
  title_->fontScale.SetValue(0.5f);
  RunFrames(1);
  EXPECT_EQ(text_->GetFontSize(), 15) << "Half of 31 must be rounded down.";
}

TEST_F(TextPopulatorTest, KeepsTheFontSizeOfAutoSizedTexts) {
  const auto text = Show<ScaledSdfText>(R"(
      { "type": "ScaledSdfText", "text": "0", "fontSize": 31, "autoSizing": true },
      { "type": "UiRawSdfTextPopulator", "text": "#Canvas/Shown", "textData": "panel#score" })");
  Find<UiDataStorageNodeRawText>("score")->fontSize.SetValue(20.7f);
  RunFrames(1);
  EXPECT_EQ(text->GetFontSize(), 31);
  // The node's size is rounded down to a whole number.
  EXPECT_EQ(text->GetTargetFontSize(), 20);
}

TEST_F(TextPopulatorTest, ShowsTheNodesColourAndFontStyle) {
  const auto text = Show<engine::MeshText>(R"(
      { "type": "MeshText", "text": "0" },
      { "type": "UiRawSdfTextPopulator", "text": "#Canvas/Shown", "textData": "panel#score" })");
  EXPECT_EQ(text->GetColour(), red) << "The node's colour is red in the data file.";
  Find<UiDataStorageNodeRawText>("score")->sdfFontStyle.SetValue(engine::TextStyles::Bold);
  RunFrames(1);
  EXPECT_EQ(text->GetFontStyle(), engine::TextStyles::Bold);
}

// A text that appears gradually. A frame takes 1/16 s, so the text waits for two frames, and then
// shows two more characters in each frame.
class GradualTextPopulatorTest : public TextPopulatorTest {
 protected:
  GradualTextPopulatorTest() {
    text_ = Show<engine::MeshText>(R"(
        { "type": "MeshText", "text": "" },
        { "type": "UiRawSdfTextPopulator", "text": "#Canvas/Shown", "textData": "panel#score",
          "displayMode": "Characters", "displayDelay": 0.125, "displayRate": 32 })");
    score_ = Find<UiDataStorageNodeRawText>("score");
    score_->text.SetValue("Strike");
    RunFrames(1);
  }

  int GetVisibleCharactersInNextFrame() {
    RunFrames(1);
    return text_->GetMaxVisibleCharacters();
  }

  Ref<engine::MeshText> text_;
  Ref<UiDataStorageNodeRawText> score_;
};

TEST_F(GradualTextPopulatorTest, AppearsAfterTheDelay) {
  EXPECT_EQ(text_->GetText(), "Strike");
  EXPECT_EQ(text_->GetMaxVisibleCharacters(), 0);
  // After a delay of two frames, two more characters appear in each frame.
  for (const int visible : {0, 0, 2, 4, 6}) {
    EXPECT_EQ(GetVisibleCharactersInNextFrame(), visible);
  }
  EXPECT_GE(GetVisibleCharactersInNextFrame(), 6) << "The whole text must stay visible.";
}

TEST_F(GradualTextPopulatorTest, ContinuesWhenTheSameTextIsSetAgain) {
  RunFrames(3);
  EXPECT_EQ(text_->GetMaxVisibleCharacters(), 2);
  score_->text.SetValue("Strike");
  EXPECT_EQ(GetVisibleCharactersInNextFrame(), 4);
}

TEST_F(GradualTextPopulatorTest, StartsAgainWhenTheTextChanges) {
  RunFrames(6);
  EXPECT_GE(text_->GetMaxVisibleCharacters(), 6);
  score_->text.SetValue("Ball");
  EXPECT_EQ(GetVisibleCharactersInNextFrame(), 0);
}

TEST_F(TextPopulatorTest, TypesLetterByLetter) {
  const auto text = Show<engine::BitmapText>(R"(
      { "type": "BitmapText", "text": "" },
      { "type": "UiTypewriteTextPopulator", "text": "#Canvas/Shown", "textData": "panel#title",
        "letterPause": 0.1 })");
  const auto title = Find<UiDataStorageNodeText>("title");
  // Show the text without the node's suffix.
  title->bypassFormatting = true;
  // The test's manager translates this text to "en:ä". Each frame takes a bit longer than the pause
  // between two letters.
  title->text.SetValue("ä");
  std::vector<std::string> shownTexts = {text->GetText()};
  for (int frame = 0; frame < 8; ++frame) {
    RunFrames(1, 0.125);
    if (text->GetText() != shownTexts.back()) {
      shownTexts.push_back(text->GetText());
    }
  }
  EXPECT_EQ(shownTexts, (std::vector<std::string>{"", "e", "en", "en:", "en:ä"}));
  RunFrames(3);
  EXPECT_EQ(text->GetText(), "en:ä") << "The text must be typed only once.";
}

TEST_F(TextPopulatorTest, ShowsTextsOnWorldObjects) {
  const auto text = Show<engine::TextRenderer>(R"(
      { "type": "TextRenderer", "text": "hello" },
      { "type": "Ui3dTextPopulator", "textMesh": "#Canvas/Shown", "textData": "panel#title" })");
  EXPECT_EQ(text->text, "en:hello!");
}

// A progress bar that shows increases smoothly: one second after a change, 1 % of it is left.
class SmoothProgressPopulatorTest : public TextPopulatorTest {
 protected:
  SmoothProgressPopulatorTest() {
    image_ = Show<engine::Image>(R"(
        { "type": "Image", "fillAmount": 0 },
        { "type": "UiProgressPopulator", "filledImage": "#Canvas/Shown",
          "progressData": "panel#fill", "smoothing": 0.01, "smoothingDirection": "Positive" })");
    node_ = Find<UiDataStorageNodeProgress>("fill");
  }

  void RunSeconds(int seconds) { RunFrames(16 * seconds, 1.0 / 16); }

  Ref<engine::Image> image_;
  Ref<UiDataStorageNodeProgress> node_;
};

TEST_F(SmoothProgressPopulatorTest, FillsFromItsOriginalFillAmount) {
  EXPECT_EQ(image_->GetFillAmount(), 0) << "No time has passed yet.";
  RunSeconds(3);
  EXPECT_NEAR(image_->GetFillAmount(), 0.75f, 0.001f) << "This must be the defaultValue.";
}

TEST_F(SmoothProgressPopulatorTest, GrowsSmoothlyButShrinksAtOnce) {
  // The bar is still empty. One second after an increase, 1 % of it is left.
  node_->SetProgress(1);
  RunSeconds(1);
  EXPECT_NEAR(image_->GetFillAmount(), 0.99f, 0.0001f);
  node_->SetProgress(0);
  RunFrames(1);
  EXPECT_EQ(image_->GetFillAmount(), 0);
}

TEST_F(TextPopulatorTest, CanInvertAProgressBar) {
  const auto image = Show<engine::Image>(R"(
      { "type": "Image" },
      { "type": "UiProgressPopulator", "filledImage": "#Canvas/Shown",
        "progressData": "panel#fill", "inverted": true })");
  EXPECT_EQ(image->GetFillAmount(), 1 - 0.75f);
}

// A text that shows the node "score" while the door is open. The node for the closed door has no
// text. The original text is "Door", in green.
class SelectorTextPopulatorTest : public TextPopulatorTest {
 protected:
  SelectorTextPopulatorTest() {
    text_ = Show<engine::MeshText>(R"(
        { "type": "MeshText", "text": "Door", "colour": [0, 1, 0, 1] },
        { "type": "UiSelectorPopulatorRawSdfText", "text": "#Canvas/Shown",
          "selectorData": "panel#door", "mode": "UpperCase", "stateList": [
            { "state": "Open", "textData": "panel#score" },
            { "state": "Closed", "textData": "panel#closed" } ] })");
    populator_ = object_->GetComponent<UiSelectorPopulatorRawSdfText>();
  }

  void SetDoor(const std::string& state) {
    Find<UiDataStorageNodeSelectorGeneric>("door")->SetCurrentStateString(state);
    RunFrames(1);
  }

  Ref<engine::MeshText> text_;
  Ref<UiSelectorPopulatorRawSdfText> populator_;
};

TEST_F(SelectorTextPopulatorTest, ShowsTheTextAndColourOfTheState) {
  const auto score = Find<UiDataStorageNodeRawText>("score");
  score->text.SetValue("way in");
  score->prefix.SetValue("the ");
  SetDoor("Open");
  // The populator shows its texts in upper case.
  EXPECT_EQ(text_->GetText(), "THE WAY IN");
  EXPECT_EQ(text_->GetColour(), red) << "The node's colour is red in the data file.";
}

TEST_F(SelectorTextPopulatorTest, ShowsTheOriginalTextIfTheStateHasNone) {
  Find<UiDataStorageNodeRawText>("score")->text.SetValue("way in");
  SetDoor("Open");
  // The populator shows its texts in upper case.
  EXPECT_EQ(text_->GetText(), "WAY IN");
  // The original text is "Door", in green. The node of "Closed" has no text. "open" isn't a state,
  // because the letter case matters.
  for (const char* const state : {"Closed", "open"}) {
    SetDoor(state);
    EXPECT_EQ(text_->GetText(), "DOOR") << state;
    EXPECT_EQ(text_->GetColour(), green) << state;
  }
}

TEST_F(SelectorTextPopulatorTest, ListsItsStates) {
  EXPECT_EQ(populator_->GetStateNameList(), (std::vector<std::string>{"Open", "Closed"}));
}

TEST_F(SelectorTextPopulatorTest, DoesNotSupportDereference) {
  EXPECT_THROW(populator_->Dereference({}, {}), engine::NotImplementedError);
}

// A text in a cell. The cell has its own selector, and its own clone of the text node "open".
class SelectorTextInCellPopulatorTest : public TextPopulatorTest {
 protected:
  SelectorTextInCellPopulatorTest() {
    text_ = Show<engine::BitmapText>(R"(
        { "type": "BitmapText", "text": "door" },
        { "type": "UiSelectorPopulatorText", "text": "#Canvas/Shown", "enabled": false,
          "selectorData": "panel#door", "stateList": [
            { "state": "Open", "textData": "panel#open" } ] })");
    ReferenceMap map;
    clone_ = container_->AddNode(map, Find<UiDataStorageNodeText>("open"), "1");
    door_ = engine::CreateDataAsset<UiDataStorageNodeSelectorGeneric>();
    door_->referenceList = {Find<UiDataStorageNodeText>("title"), clone_};
    door_->SetCurrentStateString("Open");
    const auto populator = object_->GetComponent<UiSelectorPopulator>();
    populator->Register(door_);
    populator->SetEnabled(true);
  }

  Ref<engine::BitmapText> text_;
  Ref<UiDataStorageNodeText> clone_;
  Ref<UiDataStorageNodeSelectorGeneric> door_;
};

TEST_F(SelectorTextInCellPopulatorTest, ShowsTheTextOfTheCellsNode) {
  clone_->text.SetValue("mine");
  RunFrames(2);
  EXPECT_EQ(text_->GetText(), "en:mine");
}

TEST_F(SelectorTextInCellPopulatorTest, TranslatesTheOriginalTextOnlyInAStateWithANode) {
  RunFrames(2);
  EXPECT_EQ(text_->GetText(), "en:door");
  door_->SetCurrentStateString("Closed");
  RunFrames(1);
  EXPECT_EQ(text_->GetText(), "door");
}

}  // namespace TextPopulatorTests
}  // namespace Brumbold::Ui
