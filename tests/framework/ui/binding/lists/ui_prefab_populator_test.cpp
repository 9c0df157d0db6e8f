#include "framework/ui/binding/lists/ui_prefab_populator.h"

#include "engine/assets/instantiate.h"
#include "framework/ui/binding/effects/particle_populators.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "tests/framework/ui/ui_data_fixture.h"

namespace Brumbold::Ui {
namespace UiPrefabPopulatorTests {

using engine::Ref;

class UiPrefabPopulatorTest : public tests::UiDataFixture {
 protected:
  void Open(const std::string& nodeType, const std::string& populatorType,
            const std::string& prefabInstance = "null") {
    // All files are written here, because those that are added after the first load are not found.
    WriteTemplate("Tree");
    WriteTemplate("Bush");
    WriteTemplate("Sparks", R"({ "type": "ParticleSystem", "burst": 1, "loops": false,
                                 "duration": 0.2, "lifetime": 0.2, "fades": false })");
    WriteData("scenes/Panel.json", R"({ "objects": [
        { "name": "Panel", "transform": { "type": "RectTransform" }, "components": [
            { "type": ")" + populatorType +
                                       R"(", "prefabData": "panel#effect", "id": "mine",
              "prefabInstance": )" + prefabInstance +
                                       R"( } ],
          "children": [ { "name": "Corner", "transform": { "type": "RectTransform" } } ] } ] })");
    OpenPanel(R"([
        { "key": "UiDataStorageNodeRawText", "value": [
            { "identifier": "a" }, { "identifier": "b" } ] },
        { "key": ")" +
              nodeType + R"(", "value": [
            { "identifier": "effect", "substitutionList": [ "#a", "#b" ] } ] } ])");
    engine::GetService<engine::Scenes>().LoadAdditive("Panel");
    RunFrames(2);
    panel_ = engine::GetService<engine::Scenes>().FindActiveObject("Panel");
    node_ = Find<UiDataStorageNodePrefab>("effect");
  }
  static Ref<engine::SceneObject> Load(const std::string& name) {
    return engine::GetService<engine::ResourceLibrary>().Load<engine::SceneObject>(name);
  }
  void WriteTemplate(const std::string& name, const std::string& component = "") {
    WriteData("resources/" + name + ".json", R"({ "object": { "name": ")" + name +
                                                 R"(", "transform": { "type": "RectTransform",
                   "position": [5, 6, 0] }, "components": [ )" +
                                                 component + " ] } }");
  }

  Ref<engine::SceneObject> panel_;
  Ref<UiDataStorageNodePrefab> node_;
};

TEST_F(UiPrefabPopulatorTest, ReplacesOrMovesTheCopyWhenTheNodeChanges) {
  Open("UiDataStorageNodePrefab", "UiPrefabPopulator");
  std::string events;
  node_->PrefabHasChanged().Add([&events](const std::string& id) { events += id + " "; });
  node_->prefab.SetValue(Load("Tree"));
  RunFrames(2);
  ASSERT_EQ(panel_->GetChildCount(), 2u);
  const Ref<engine::SceneObject> tree = panel_->GetChild(1);
  EXPECT_EQ(tree->GetName(), "Tree");

  node_->parent.SetValue(
      RectTransformChild(panel_->GetComponent<engine::RectTransform>(), "Corner"));
  RunFrames(1);
  EXPECT_EQ(tree->GetParent(), panel_->GetChild(0));
  EXPECT_EQ(tree->GetTransform()->GetLocalPosition(), glm::vec3(5, 6, 0));

  node_->prefab.SetValue(Load("Bush"));
  RunFrames(1);
  EXPECT_FALSE(tree);
  EXPECT_EQ(panel_->GetChild(0)->GetChild(0)->GetName(), "Bush");
  node_->prefab.SetValue(nullptr);
  RunFrames(2);
  EXPECT_EQ(panel_->GetChild(0)->GetChildCount(), 0u);
  EXPECT_EQ(events, "mine mine mine ");
}

TEST_F(UiPrefabPopulatorTest, ReplacesAnAuthoredObjectWithACopy) {
  Open("UiDataStorageNodePrefab", "UiPrefabPopulator", R"("#Panel/Corner")");
  ASSERT_EQ(panel_->GetChildCount(), 1u);
  const Ref<engine::SceneObject> copy = panel_->GetChild(0);
  EXPECT_EQ(copy->GetName(), "Corner");
  // The copy can still be moved, although the original has been destroyed.
  const Ref<engine::SceneObject> bush = engine::Instantiate(Load("Bush"));
  node_->parent.SetValue(RectTransformChild(bush->GetComponent<engine::RectTransform>(), ""));
  RunFrames(1);
  EXPECT_EQ(copy->GetParent(), bush);
  node_->prefab.SetValue(Load("Tree"));
  RunFrames(1);
  EXPECT_FALSE(copy);
  EXPECT_EQ(bush->GetChild(0)->GetName(), "Tree");
}

TEST_F(UiPrefabPopulatorTest, DoesNotDestroyAnAuthoredTemplate) {
  Open("UiDataStorageNodePrefab", "UiPrefabPopulator", R"("Tree")");
  const Ref<engine::SceneObject> tree = Load("Tree");
  ASSERT_EQ(panel_->GetChildCount(), 2u);
  EXPECT_EQ(panel_->GetChild(1)->GetName(), "Tree");
  node_->prefab.SetValue(Load("Bush"));
  RunFrames(2);
  EXPECT_EQ(panel_->GetChild(1)->GetName(), "Bush");
  EXPECT_TRUE(tree);
}

TEST_F(UiPrefabPopulatorTest, SubstitutesTextsOfOtherNodes) {
  Open("UiDataStorageNodePrefab", "UiPrefabPopulator");
  const auto a = Find<UiDataStorageNodeRawText>("a");
  const auto b = Find<UiDataStorageNodeRawText>("b");
  const auto format = [&](const char* first, const char* second, const char* text) {
    a->text.SetValue(first);
    b->text.SetValue(second);
    return node_->Format(text);
  };
  EXPECT_EQ(node_->Format("{a} {c}"), "en:{a} {c}");
  EXPECT_EQ(format("3", "3", "{a}/{b}"), "en:3/3");
  EXPECT_EQ(format("4", "4", "{a}/{b}"), "en:4/4");
  EXPECT_EQ(format("5", "10", "{a}/{b}"), "en:5/10");
  EXPECT_EQ(format("10", "5", "{a}/{b}"), "en:10/5");
  a->prefix.SetValue("+");
  EXPECT_EQ(format("1", "{c}", "{a}{a} {\na} {b} {a"), "en:+1+1 {\na} {c} {a");
  // A missing entry ends the replacement. The rest of the text is shown as it is.
  node_->substitutionList = {a, nullptr};
  EXPECT_EQ(node_->Format("{a} {b} {a}"), "en:+1 {b} +1");
}

TEST_F(UiPrefabPopulatorTest, ATriggerPlaysTheParticlesOnce) {
  Open("UiDataStorageNodeParticlePrefab", "UiParticlePrefabPopulator");
  const auto node = node_.As<UiDataStorageNodeParticlePrefab>();
  node->prefab.SetValue(Load("Sparks"));
  RunFrames(1);
  const auto system = panel_->GetChild(1)->GetComponent<engine::ParticleSystem>();
  EXPECT_FALSE(system->IsPlaying());
  node->Trigger();
  EXPECT_TRUE(node->active.GetValue());
  RunFrames(2);
  EXPECT_FALSE(node->active.IsAssigned());
  EXPECT_EQ(system->GetParticles().size(), 1u);
  RunFrames(10);
  EXPECT_FALSE(system->IsPlaying());

  // While the node is active, the particle system plays again and again, until the populator is
  // disabled.
  node->active.SetValue(true);
  int bursts = 0;
  for (int frame = 0; frame < 20; ++frame) {
    const bool wasPlaying = system->IsPlaying();
    RunFrames(1);
    bursts += !wasPlaying && system->IsPlaying() ? 1 : 0;
  }
  EXPECT_GT(bursts, 1);
  panel_->GetComponent<UiPopulator>()->SetEnabled(false);
  RunFrames(5);
  EXPECT_FALSE(system->IsPlaying());
}

}  // namespace UiPrefabPopulatorTests
}  // namespace Brumbold::Ui
