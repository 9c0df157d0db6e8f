#include "framework/ui/binding/texts/ui_data_storage_node_application_text.h"
#include "framework/ui/data/text_value_nodes.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace TextNodeTests {

class TextNodeTest : public tests::UiDataFixture {};

TEST_F(TextNodeTest, ReplacesTokensWithTextsOfOtherNodes) {
  OpenPanel(R"([
      { "key": "UiDataStorageNodeStringValue", "value": [
          { "identifier": "points", "value": "12" }, { "identifier": "points", "value": "13" },
          { "identifier": "none", "value": "?", "used": false },
          { "identifier": "", "value": "empty" }, { "identifier": "a{b", "value": "odd" },
          { "identifier": "old", "value": "Old" } ] },
      { "key": "UiDataStorageNodeRawText", "value": [
          { "identifier": "share", "text": "{points}", "prefix": "x", "suffix": "%" },
          { "identifier": "circle", "text": "<{title}>", "substitutionList": [ "#title" ] },
          { "identifier": "title", "substitutionStringList": [ "#old" ],
            "substitutionList": [ "#share", "#circle" ] } ] } ])");
  const auto title = Find<UiDataStorageNodeRawText>("title");
  for (const auto& node : container_->GetUiDataStorage()) {
    if (node.As<UiDataStorageNodeStringValue>() && node->identifier != "old") {
      title->substitutionList.push_back(node);
    }
  }
  const std::pair<const char*, const char*> cases[] = {
      {"Score: {points}", "Score: 12"},
      {"{points}{points}", "1212"},
      {"{Points} {none} {unknown}", "{Points} {none} {unknown}"},
      {"{}", "empty"},
      {"{a{b}}", "odd}"},
      {"{x{y}}", "{x{y}}"},
      {"{points} of {points", "12 of {points"},
      {"{share}", "x{points}%"},
      {"{circle}", "<{title}>"},
      {"{old}", "Old"},
      {"plain }", "plain }"},
  };
  for (const auto& [raw, shown] : cases) {
    EXPECT_EQ(title->Format(raw), shown);
  }
  EXPECT_EQ(title->Format("{circle}"), "<{title}>")
      << "A circular reference must not change later results.";

  title->prefix.SetValue("[");
  title->suffix.SetValue("]");
  EXPECT_EQ(title->Format("{points}"), "[12]");
  EXPECT_EQ(title->Format("plain"), "[plain]");
  title->bypassFormatting = true;
  EXPECT_EQ(title->Format("{points}"), "{points}");

  title->bypassFormatting = false;
  title->substitutionList.insert(title->substitutionList.begin(),
                                 engine::CreateDataAsset<UiDataStorageNodeCell>());
  EXPECT_THROW(title->Format("{points}"), engine::InvalidCastError);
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
  const auto row = container_->AddNode(map, Find<UiDataStorageNodeCell>("row"), "1");
  row->FirstComponent<UiDataStorageNodeStringValue>()->Override("Clone");
  const auto clone = row->FirstComponent<UiDataStorageNodeRawText>();
  EXPECT_EQ(clone->GetAssignedText(), "Clone");
  EXPECT_FALSE(row->FirstText());
  EXPECT_EQ(clone->Format("{name}"), "Clone");
  EXPECT_EQ(Find<UiDataStorageNodeRawText>("title")->Format("{name}"), "Template");
}

TEST_F(TextNodeTest, FollowsTheLanguage) {
  OpenPanel(R"([ { "key": "UiDataStorageNodeText", "value": [
      { "identifier": "title", "text": "welcome" } ] } ])");
  const auto title = Find<UiDataStorageNodeText>("title");
  EXPECT_EQ(title->GetAssignedText(), "en:welcome");
  manager_->ChangeLanguage("fr");
  EXPECT_EQ(title->GetAssignedText(), "fr:welcome");
  title->text.SetValue("bye");
  EXPECT_EQ(title->GetAssignedText(), "fr:bye");
  manager_->ChangeLanguage("de");
  EXPECT_EQ(title->GetAssignedText(), "de:bye");
}

class TestTaggedVersion final : public UiDataStorageNodeVersionText {
 public:
  ENGINE_BASES(TestTaggedVersion, UiDataStorageNodeVersionText);

 protected:
  std::string GetSuffix() const override { return "B"; }
};

TEST_F(TextNodeTest, ShowsTheApplicationsNameAndVersion) {
  engine::GetService<engine::ApplicationFacts>().version = "1.4.2";
  const auto version = engine::CreateDataAsset<UiDataStorageNodeVersionText>();
  const auto tagged = engine::CreateDataAsset<TestTaggedVersion>();
  const std::string text = version->Format("ignored");
  EXPECT_TRUE(text.starts_with("1.4.2")) << text;
  EXPECT_EQ(tagged->Format("ignored"), text + ".B");
  tagged->bypassFormatting = true;
  EXPECT_EQ(tagged->Format("shown"), "shown");

  const auto name = engine::CreateDataAsset<UiDataStorageNodeApplicationNameText>();
  name->suffix.SetValue("!");
  EXPECT_EQ(name->Format("ignored"), "Stadium!");
}

}  // namespace TextNodeTests
}  // namespace Brumbold::Ui
