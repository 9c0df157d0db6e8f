/*
 * Builds scenes from JSON files and checks the resulting objects, or the error if a file is wrong.
 * The fixture writes two templates: a button whose press component refers to its own label, and a
 * dialog that contains such a button and refers back to itself. Start puts a test's objects into a
 * scene file and starts it, and the tests walk from the object "Panel" down to the copies of the
 * templates. Two tests also load a template itself, to tell it apart from its copy.
 */
#include "engine/assets/scene_reader.h"

#include "engine/assets/resource_library.h"
#include "engine/base/object_heap.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace engine {
namespace {

// Nested inside TestLabel, so that an override can change one member and leave the other. The
// defaults differ from the template's 20 and true, which shows whether a value was kept or reset.
struct LabelStyle {
  static void Describe(TypeBuilder<LabelStyle>& type) { ENGINE_MEMBERS(LabelStyle, size, bold); }
  int size = 10;
  bool bold = false;
};

class TestLabel final : public Component {
 public:
  static void Describe(TypeBuilder<TestLabel>& type) {
    type.Base<Component>();
    ENGINE_MEMBERS(TestLabel, text, style);
  }
  std::string text;
  LabelStyle style;
};
ENGINE_REGISTER_TYPE(TestLabel);

class TestPress final : public Component {
 public:
  static void Describe(TypeBuilder<TestPress>& type) {
    type.Base<Component>();
    ENGINE_MEMBERS(TestPress, label, opens);
  }
  Ref<TestLabel> label;
  Ref<SceneObject> opens;
};
ENGINE_REGISTER_TYPE(TestPress);

class SceneReaderTest : public tests::ApplicationFixture {
 protected:
  SceneReaderTest() {
    // The reference "#Button/Label" starts with the name of the file's root object. It names an
    // object, but fills a member with that object's TestLabel.
    WriteData("resources/Ui/Button.json", R"({ "object": { "name": "Button",
        "components": [ { "type": "TestPress", "label": "#Button/Label" } ],
        "children": [ { "name": "Label", "components": [
            { "type": "TestLabel", "text": "Press", "style": { "size": 20, "bold": true } } ] } ] } })");
    // Contains a button that refers back to this template.
    WriteData("resources/Ui/Dialog.json", R"({ "object": { "name": "Dialog", "children": [
        { "template": "Ui/Button", "name": "Close",
          "override": { "Label/TestLabel.text": "Close", "TestPress.opens": "Ui/Dialog" } } ] } })");
  }

  // Inserts the text into a JSON array as it stands, so it must consist of complete objects,
  // separated by commas. Each call overwrites the scene file of the previous one.
  Ref<SceneObject> Start(const std::string& objects) {
    WriteData("scenes/Panel.json", R"({ "objects": [ )" + objects + " ] }");
    application_.Start("Panel");
    return GetService<Scenes>().FindActiveObject("Panel");
  }
};

TEST_F(SceneReaderTest, PlacesTemplatesWithOverrides) {
  // The template "Ui/Button" has a TestPress, and a child "Label" with a TestLabel, whose text is
  // "Press". The first copy stays as it is, the second one is changed. The letter case of a
  // template's name doesn't matter.
  const Ref<SceneObject> panel = Start(R"({ "name": "Panel", "children": [
      { "template": "ui/button" },
      { "template": "Ui/Button", "name": "Buy",
        "override": { "TestPress.opens": "#Panel/Button",
                      "Label/TestLabel": { "text": "Buy", "style": { "size": 30 } },
                      "Label/SceneObject": { "active": false, "children": [ { "name": "Mark" } ] } } }
      ] })");
  ASSERT_TRUE(panel);
  const Ref<SceneObject> button = panel->GetChild(0);
  EXPECT_EQ(button->GetName(), "Button");
  EXPECT_EQ(button->GetComponent<TestPress>()->label->text, "Press");

  const Ref<SceneObject> buy = panel->GetChild(1);
  const Ref<TestPress> press = buy->GetComponent<TestPress>();
  const Ref<TestLabel> label = press->label;
  // Both copies have a label, so the reference could lead into the wrong one. The label's parent
  // tells which copy it belongs to.
  EXPECT_EQ(label->GetSceneObject()->GetParent(), buy)
      << "References in a template must lead into the same copy of it.";
  EXPECT_EQ(press->opens, button) << "References in an override must lead into the scene file.";
  EXPECT_EQ(label->text, "Buy");
  // The override sets only the size: 30 replaces the template's 20, while bold stays true,
  // although its default is false.
  EXPECT_EQ(label->style.size, 30);
  EXPECT_TRUE(label->style.bold) << "Members without an override must keep the template's value.";
  EXPECT_FALSE(label->GetSceneObject()->IsActiveSelf());
  EXPECT_EQ(label->GetSceneObject()->GetChild(0)->GetName(), "Mark");
}

TEST_F(SceneReaderTest, PlacesTemplatesWithAdditions) {
  // The template "Ui/Button" already has a child, but no TestLabel of its own.
  const Ref<SceneObject> panel = Start(R"({ "name": "Panel", "children": [
      { "template": "Ui/Button", "name": "Buy", "tag": "Shop", "transform": { "position": [1, 2, 3] },
        "components": [ { "type": "TestLabel", "text": "own" } ],
        "children": [ { "name": "Icon" } ] } ] })");
  ASSERT_TRUE(panel);
  const Ref<SceneObject> buy = panel->GetChild(0);
  EXPECT_EQ(buy->GetTag(), "Shop");
  EXPECT_EQ(buy->GetTransform()->GetLocalPosition(), glm::vec3(1, 2, 3));
  EXPECT_EQ(buy->GetComponent<TestLabel>()->text, "own");
  // Index 0 is the template's child "Label". Added children come after it.
  EXPECT_EQ(buy->GetChild(1)->GetName(), "Icon");
}

TEST_F(SceneReaderTest, OverridesReachTemplatesInsideTemplates) {
  // The template "Ui/Dialog" contains a copy of "Ui/Button". It is named "Close" and has the text
  // "Close".
  const Ref<SceneObject> panel = Start(R"({ "name": "Panel", "children": [
      { "template": "Ui/Dialog", "override": { "Close/Label/TestLabel.text": "Done" } } ] })");
  ASSERT_TRUE(panel);
  const Ref<SceneObject> dialog = panel->GetChild(0);
  // Three values compete for this text: "Press" from the button, "Close" from the dialog and
  // "Done" from the scene. The outermost one wins. The override's path uses "Close", the name that
  // the dialog gave to its button.
  EXPECT_EQ(dialog->GetChild(0)->GetComponent<TestPress>()->label->text, "Done");
  // Here the path after # starts below the template's root, so it doesn't contain "Dialog".
  EXPECT_EQ(GetService<ResourceLibrary>().Load<TestLabel>("Ui/Dialog#Close/Label")->text, "Close")
      << "The template itself must not change.";
}

TEST_F(SceneReaderTest, TemplateCanReferToItself) {
  // The button in the template "Ui/Dialog" opens "Ui/Dialog".
  const Ref<SceneObject> panel =
      Start(R"({ "name": "Panel", "children": [ { "template": "Ui/Dialog" } ] })");
  ASSERT_TRUE(panel);
  const Ref<SceneObject> dialog = panel->GetChild(0);
  // This member only refers to the dialog, so nothing is placed a second time. An entry with
  // "template" would make the dialog contain itself, which is an error.
  const Ref<SceneObject> opened = dialog->GetChild(0)->GetComponent<TestPress>()->opens;
  ASSERT_TRUE(opened);
  EXPECT_EQ(opened, GetService<ResourceLibrary>().Load<SceneObject>("Ui/Dialog"))
      << "The reference must lead to the template itself, not to its copy in the scene.";
}

TEST_F(SceneReaderTest, ErrorsNameTheFileOfAnInvalidAsset) {
  // There is no position with the index 1.
  WriteData("resources/Art/Hat.json",
            R"({ "type": "Mesh", "positions": [[0, 0, 0]], "indices": [0, 0, 1] })");
  // A texture of this size needs two pixels.
  WriteData("resources/Art/Felt.json",
            R"({ "type": "Texture", "width": 2, "height": 1, "pixels": [[255, 0, 0, 255]] })");
  for (const std::string name : {"Art/Hat", "Art/Felt"}) {
    try {
      GetService<ResourceLibrary>().Load<DataAsset>(name);
      FAIL() << name << " must be rejected.";
    } catch (const Error& error) {
      EXPECT_NE(std::string(error.what()).find(name + ".json"), std::string::npos) << error.what();
    }
  }
}

TEST_F(SceneReaderTest, ErrorsNameTheFileObjectAndMember) {
  WriteData("resources/Ui/Loop.json", R"({ "object": { "name": "Loop", "children": [
      { "template": "Ui/Loop" } ] } })");
  WriteData("resources/Ui/Bad.json", R"({ "object": { "name": "Bad", "components": [
      { "type": "TestLabel", "txt": "" } ] } })");
  // The entry becomes the only child of "Panel". The error message must contain each of the
  // expected parts.
  struct Case {
    std::string entry;
    std::vector<std::string> expected;
  };
  // Has no closing brace. Each case that uses it appends one more member and closes the object.
  const std::string buy = R"({ "template": "Ui/Button", "name": "Buy", )";
  // If an override's target doesn't exist, the error names the override's key. If the target
  // exists but has no such member, the error names the object that was reached, such as
  // "Panel/Buy/Label".
  const Case cases[] = {
      {R"({ "template": "Ui/Buton" })", {"object \"Panel\"", "There is no template \"Ui/Buton\""}},
      {R"({ "template": "Ui/Loop" })", {"Loop.json", "contains itself"}},
      {R"({ "template": "Ui/Bad", "name": "Buy" })",
       {"Bad.json", "object \"Panel/Buy\", TestLabel", "no \"txt\""}},
      {buy + R"("override": { "Labl/TestLabel.text": "" } })",
       {"object \"Panel/Buy\", override \"Labl/TestLabel.text\"", "no object \"Labl\""}},
      {buy + R"("override": { "Label/TestPress.label": "" } })", {"no component \"TestPress\""}},
      {buy + R"("override": { "Label/TestLabel.txt": "" } })",
       {"object \"Panel/Buy/Label\", TestLabel", "no \"txt\""}},
      {buy + R"("override": { "Label/TestLabel.text": 5 } })",
       {"object \"Panel/Buy/Label\", TestLabel.text: "}},
      {buy + R"("override": { "Label/TestLabel.style": { "type": 5 } } })", {"no \"type\""}},
      {buy + R"("override": { "Label/SceneObject.name": "Text" } })", {"cannot be changed"}},
      {buy + R"("override": 5 })", {"\"override\" must be a JSON object"}},
      {buy + R"("components": [ { "type": "TestPress" } ] })", {"change it by \"override\""}},
      {R"({ "name": "Plain", "override": {} })", {"\"override\" must be a JSON object"}},
      {buy + R"("colour": 1 })", {"object \"Panel/Buy\"", "no \"colour\""}},
  };
  const std::size_t objectCount = GetService<ObjectHeap>().GetObjectCount();
  for (const Case& bad : cases) {
    EXPECT_THROW(Start(R"({ "name": "Panel", "children": [ )" + bad.entry + " ] }"),
                 InvalidOperationError);
    // Takes the reports away, so that the next case starts with none. Otherwise its count would be
    // 2.
    const std::vector<std::string> reported = TakeExceptions();
    ASSERT_EQ(reported.size(), 1u);
    // The scene file must be named even if the mistake is in a template: "Ui/Bad" has to give both
    // "Panel.json" and "Bad.json".
    EXPECT_NE(reported[0].find("Panel.json"), std::string::npos) << reported[0];
    for (const std::string& part : bad.expected) {
      EXPECT_NE(reported[0].find(part), std::string::npos) << reported[0];
    }
  }
  // The objects of a failed start don't have to vanish at once. The count is compared only after
  // these frames.
  RunFrames(3);
  EXPECT_EQ(GetService<ObjectHeap>().GetObjectCount(), objectCount)
      << "The objects of invalid scenes must be destroyed.";
}

}  // namespace
}  // namespace engine
