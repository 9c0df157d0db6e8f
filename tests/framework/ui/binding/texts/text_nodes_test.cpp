/*
 * Checks the nodes that provide texts: raw texts with tokens, translated texts, and texts about
 * the application. Format takes a template, replaces each "{identifier}" by the text of a node
 * from the substitution lists, and adds the prefix and suffix, while GetAssignedText returns the
 * node's own text. The token tests share one panel whose nodes cover duplicates, unused nodes and
 * circular references. The other tests open a small panel of their own or create a node directly.
 * Translations come from the fixture's manager, which makes the language visible in the result.
 */
#include "framework/ui/binding/texts/ui_data_storage_node_application_text.h"
#include "framework/ui/data/text_value_nodes.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace TextNodeTests {

using engine::Ref;

class TextNodeTest : public tests::UiDataFixture {};

// The text "title", whose tokens are replaced by the texts of other nodes.
class TextNodeTokenTest : public tests::UiDataFixture {
 protected:
  TextNodeTokenTest() {
    // "title" lists "circle", whose text refers back to "title". "old" is listed in
    // substitutionStringList alone, so a test can tell whether that list is read. "share" has a
    // token but no list to resolve it.
    OpenPanel(R"([
        { "key": "UiDataStorageNodeStringValue", "value": [
            { "identifier": "points", "value": "12" }, { "identifier": "points", "value": "13" },
            { "identifier": "unused", "value": "?", "used": false },
            { "identifier": "", "value": "empty" }, { "identifier": "a{b", "value": "odd" },
            { "identifier": "old", "value": "Old" } ] },
        { "key": "UiDataStorageNodeRawText", "value": [
            { "identifier": "share", "text": "{points}", "prefix": "x", "suffix": "%" },
            { "identifier": "circle", "text": "<{title}>", "substitutionList": [ "#title" ] },
            { "identifier": "title", "substitutionStringList": [ "#old" ],
              "substitutionList": [ "#share", "#circle" ] } ] } ])");
    title_ = Find<UiDataStorageNodeRawText>("title");
    // Add these nodes in code, because some of their identifiers are empty or not unique.
    for (const Ref<UiDataStorageNode>& node : container_->GetUiDataStorage()) {
      // As gives an empty reference for nodes of other classes, so these are skipped.
      const auto value = node.As<UiDataStorageNodeStringValue>();
      // "old" is left out because adding it here would hide a failure to read
      // substitutionStringList.
      if (value && value->identifier != "old") {
        // The nodes are appended in the order of the storage, which puts the "points" node with
        // "12" before the one with "13".
        title_->substitutionList.push_back(value);
      }
    }
  }

  Ref<UiDataStorageNodeRawText> title_;
};

TEST_F(TextNodeTokenTest, ReplacesEachToken) {
  EXPECT_EQ(title_->Format("Score: {points}"), "Score: 12")
      << "Of two nodes with the same identifier, the first one must be used.";
  EXPECT_EQ(title_->Format("{points}{points}"), "1212");
}

TEST_F(TextNodeTokenTest, KeepsTokensWithoutAText) {
  // Each token fails for another reason: the letter case differs, the node has "used" set to
  // false, or there is no such node. The braces stay, so the gap is visible in the text.
  EXPECT_EQ(title_->Format("{Points} {unused} {unknown}"), "{Points} {unused} {unknown}");
}

TEST_F(TextNodeTokenTest, KeepsBracesThatAreNotAToken) {
  EXPECT_EQ(title_->Format("plain }"), "plain }");
  // A brace that is never closed ends the search for tokens, but the replacements made before it
  // remain.
  EXPECT_EQ(title_->Format("{points} of {points"), "12 of {points");
}

TEST_F(TextNodeTokenTest, ATokenEndsAtTheFirstClosingBrace) {
  // The tokens are "a{b" and "x{y".
  EXPECT_EQ(title_->Format("{a{b}}"), "odd}");
  // No node is called "x{y", so the token is copied as it stands, followed by the spare brace. The
  // search does not try "{y}" as a token of its own.
  EXPECT_EQ(title_->Format("{x{y}}"), "{x{y}}");
}

TEST_F(TextNodeTokenTest, ReplacesAnEmptyToken) {
  EXPECT_EQ(title_->Format("{}"), "empty");
}

TEST_F(TextNodeTokenTest, FormatsTheOtherNodesText) {
  // title_ does have a node for "points", yet the token that comes from "share" stays. Inserted
  // texts are thus not searched again with the outer node's list.
  EXPECT_EQ(title_->Format("{share}"), "x{points}%")
      << "The text must get its prefix and suffix. It has no nodes for its own tokens.";
}

TEST_F(TextNodeTokenTest, KeepsACircularReference) {
  // Formatting "title" needs "circle", which needs "title" again. The inner token is kept at that
  // point, which ends the recursion.
  EXPECT_EQ(title_->Format("{circle}"), "<{title}>");
  EXPECT_EQ(title_->Format("{circle}"), "<{title}>")
      << "A circular reference must not change later results.";
}

TEST_F(TextNodeTokenTest, ReadsTheListsOfOldDataFiles) {
  EXPECT_EQ(title_->Format("{old}"), "Old");
}

TEST_F(TextNodeTokenTest, AddsAPrefixAndASuffix) {
  title_->prefix.SetValue("[");
  title_->suffix.SetValue("]");
  EXPECT_EQ(title_->Format("{points}"), "[12]");
  // The prefix and suffix do not depend on a token being found.
  EXPECT_EQ(title_->Format("plain"), "[plain]");
}

TEST_F(TextNodeTokenTest, CanBypassTheFormatting) {
  title_->prefix.SetValue("[");
  // The bypass turns off both the tokens and the prefix.
  title_->bypassFormatting = true;
  EXPECT_EQ(title_->Format("{points}"), "{points}");
}

TEST_F(TextNodeTokenTest, RejectsANodeWithoutAText) {
  // The cell goes to the front so that the search meets it before the matching "points" node. A
  // node that cannot give a text is an error and is not skipped.
  title_->substitutionList.insert(title_->substitutionList.begin(),
                                  engine::CreateDataAsset<UiDataStorageNodeCell>());
  EXPECT_THROW(title_->Format("{points}"), engine::InvalidCastError);
}

TEST_F(TextNodeTest, ClonesUseTheTextsOfTheirOwnCell) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeStringValue", "value": [
          { "identifier": "name", "value": "Template" } ] },
      { "key": "UiDataStorageNodeRawText", "value": [
          { "identifier": "title", "text": { "reference": "#name" },
            "substitutionList": [ "#name" ] } ] },
      { "key": "UiDataStorageNodeCell", "value": [
          { "identifier": "row", "components": [ "#title", "#name" ] } ] } ])");
  ReferenceMap map;
  // AddNode clones the row together with its components. References between these components must
  // then lead to the clones, both in "text" and in "substitutionList".
  const auto row = container_->AddNode(map, Find<UiDataStorageNodeCell>("row"), "1");
  row->FirstComponent<UiDataStorageNodeStringValue>()->Override("Clone");
  const auto clone = row->FirstComponent<UiDataStorageNodeRawText>();
  EXPECT_EQ(clone->GetAssignedText(), "Clone");
  EXPECT_EQ(clone->Format("{name}"), "Clone");
  // The template must keep its own value. Otherwise, overriding one row would change the others as
  // well.
  EXPECT_EQ(Find<UiDataStorageNodeRawText>("title")->Format("{name}"), "Template");
}

TEST_F(TextNodeTest, FirstTextOfACellIgnoresRawTexts) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeRawText", "value": [ { "identifier": "title" } ] },
      { "key": "UiDataStorageNodeCell", "value": [
          { "identifier": "row", "components": [ "#title" ] } ] } ])");
  // FirstText only finds translated texts, which are of the class UiDataStorageNodeText.
  const auto row = Find<UiDataStorageNodeCell>("row");
  EXPECT_TRUE(row->FirstComponent<UiDataStorageNodeRawText>());
  EXPECT_FALSE(row->FirstText());
}

TEST_F(TextNodeTest, FollowsTheLanguage) {
  OpenPanel(R"([ { "key": "UiDataStorageNodeText", "value": [
      { "identifier": "title", "text": "welcome" } ] } ])");
  const auto title = Find<UiDataStorageNodeText>("title");
  // The test's manager translates a text by writing the language in front of it.
  EXPECT_EQ(title->GetAssignedText(), "en:welcome");
  manager_->ChangeLanguage("fr");
  // The same node gives the new translation, without opening the panel again.
  EXPECT_EQ(title->GetAssignedText(), "fr:welcome");
}

TEST_F(TextNodeTest, TranslatesATextThatCodeHasSet) {
  OpenPanel(R"([ { "key": "UiDataStorageNodeText", "value": [ { "identifier": "title" } ] } ])");
  const auto title = Find<UiDataStorageNodeText>("title");
  title->text.SetValue("bye");
  // The test's manager translates a text by writing the language in front of it.
  EXPECT_EQ(title->GetAssignedText(), "en:bye");
  manager_->ChangeLanguage("de");
  // The node has to keep the untranslated "bye". Translating the previous result again would give
  // "de:en:bye".
  EXPECT_EQ(title->GetAssignedText(), "de:bye");
}

class TestVersionWithSuffix final : public UiDataStorageNodeVersionText {
 public:
  ENGINE_BASES(TestVersionWithSuffix, UiDataStorageNodeVersionText);

 protected:
  // Returned without the full stop, because Format of the base class puts it in between.
  std::string GetSuffix() const override { return "B"; }
};

TEST_F(TextNodeTest, ShowsTheVersion) {
  // The version comes from a service shared by the application, so it is set before the node
  // formats its text.
  engine::GetService<engine::ApplicationFacts>().version = "1.4.2";
  const auto version = engine::CreateDataAsset<UiDataStorageNodeVersionText>();
  // The build number may follow.
  const std::string text = version->Format("ignored");
  EXPECT_TRUE(text.starts_with("1.4.2")) << text;
  // This class only adds the suffix "B", which follows a full stop.
  EXPECT_EQ(engine::CreateDataAsset<TestVersionWithSuffix>()->Format("ignored"), text + ".B");
}

TEST_F(TextNodeTest, CanShowAnotherTextInsteadOfTheVersion) {
  const auto version = engine::CreateDataAsset<UiDataStorageNodeVersionText>();
  version->bypassFormatting = true;
  // With the bypass, the argument replaces the version, including any build number.
  EXPECT_EQ(version->Format("shown"), "shown");
}

TEST_F(TextNodeTest, ShowsTheApplicationsName) {
  engine::GetService<engine::ApplicationFacts>().productName = "Stadium";
  const auto name = engine::CreateDataAsset<UiDataStorageNodeApplicationNameText>();
  name->suffix.SetValue("!");
  // The name replaces the argument, and the node's suffix is added as for other texts.
  EXPECT_EQ(name->Format("ignored"), "Stadium!");
}

}  // namespace TextNodeTests
}  // namespace Brumbold::Ui
