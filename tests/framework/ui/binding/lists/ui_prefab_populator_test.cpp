#include "framework/ui/binding/lists/ui_prefab_populator.h"

#include "engine/assets/instantiate.h"
#include "framework/ui/binding/effects/particle_populators.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "tests/framework/ui/binding/populator_fixture.h"

namespace Brumbold::Ui {
namespace UiPrefabPopulatorTests {

using engine::Ref;
using engine::SceneObject;

// The position of the prefabs that WritePrefab writes.
constexpr glm::vec3 prefabPosition{5, 6, 0};

// An object "Panel" that shows the prefab of the node "effect". It already has a child, "Corner".
class UiPrefabPopulatorTest : public tests::PopulatorFixture {
 protected:
  UiPrefabPopulatorTest() {
    WritePrefab("Tree");
    WritePrefab("Bush");
  }

  // `prefabInstance` is the component's own prefab: the name of a prefab, or a reference to an
  // object of the scene.
  void Open(const std::string& prefabInstance = "") {
    Open("UiDataStorageNodePrefab", "UiPrefabPopulator", prefabInstance);
  }
  void Open(const std::string& nodeType, const std::string& populatorType,
            const std::string& prefabInstance) {
    OpenPanel(R"([
        { "key": "UiDataStorageNodeRawText", "value": [
            { "identifier": "hits" }, { "identifier": "outs" } ] },
        { "key": ")" +
              nodeType + R"(", "value": [
            { "identifier": "effect", "substitutionList": [ "#hits", "#outs" ] } ] } ])");
    const std::string prefab = prefabInstance.empty() ? "null" : '"' + prefabInstance + '"';
    Show(R"([ { "name": "Panel", "transform": { "type": "RectTransform" },
        "components": [ { "type": ")" +
         populatorType + R"(", "prefabData": "panel#effect", "id": "mine",
            "prefabInstance": )" +
         prefab + R"( } ],
        "children": [ { "name": "Corner", "transform": { "type": "RectTransform" } } ] } ])");
    panel_ = FindObject("Panel");
    node_ = Find<UiDataStorageNodePrefab>("effect");
  }

  void WritePrefab(const std::string& name, const std::string& component = "") {
    WriteData("resources/" + name + ".json",
              R"({ "object": { "name": ")" + name +
                  R"(", "transform": { "type": "RectTransform", "position": [5, 6, 0] },
                     "components": [ )" +
                  component + " ] } }");
  }
  static Ref<SceneObject> Load(const std::string& name) {
    return engine::GetService<engine::ResourceLibrary>().Load<SceneObject>(name);
  }

  Ref<SceneObject> panel_;
  Ref<UiDataStorageNodePrefab> node_;
};

TEST_F(UiPrefabPopulatorTest, ShowsACopyOfThePrefab) {
  Open();
  ASSERT_EQ(panel_->GetChildCount(), 1u) << "The panel already has the child \"Corner\".";
  node_->prefab.SetValue(Load("Tree"));
  RunFrames(2);
  ASSERT_EQ(panel_->GetChildCount(), 2u);
  EXPECT_EQ(panel_->GetChild(1)->GetName(), "Tree");
}

TEST_F(UiPrefabPopulatorTest, MovesTheCopyToANewParent) {
  Open();
  node_->prefab.SetValue(Load("Tree"));
  RunFrames(1);
  const Ref<SceneObject> tree = panel_->GetChild(1);
  node_->parent.SetValue(
      RectTransformChild(panel_->GetComponent<engine::RectTransform>(), "Corner"));
  RunFrames(1);
  EXPECT_EQ(tree->GetParent(), FindObject("Corner"));
  EXPECT_EQ(tree->GetTransform()->GetLocalPosition(), prefabPosition)
      << "The copy should have the prefab's position, relative to its new parent.";
}

TEST_F(UiPrefabPopulatorTest, ReplacesTheCopyWhenThePrefabChanges) {
  Open();
  node_->prefab.SetValue(Load("Tree"));
  node_->parent.SetValue(
      RectTransformChild(panel_->GetComponent<engine::RectTransform>(), "Corner"));
  RunFrames(1);
  const Ref<SceneObject> corner = FindObject("Corner");
  const Ref<SceneObject> tree = corner->GetChild(0);
  node_->prefab.SetValue(Load("Bush"));
  RunFrames(1);
  EXPECT_FALSE(tree) << "The old copy must be destroyed.";
  EXPECT_EQ(corner->GetChild(0)->GetName(), "Bush");

  node_->prefab.SetValue(nullptr);
  RunFrames(2);
  EXPECT_EQ(corner->GetChildCount(), 0u);
}

TEST_F(UiPrefabPopulatorTest, ReportsEachChangeOfThePrefab) {
  // The node's event passes the identifier of the populator, which is "mine".
  Open();
  std::vector<std::string> changedPopulators;
  node_->PrefabHasChanged().Add(
      [&changedPopulators](const std::string& id) { changedPopulators.push_back(id); });
  node_->prefab.SetValue(Load("Tree"));
  RunFrames(2);
  EXPECT_EQ(changedPopulators, (std::vector<std::string>{"mine"}));

  // A new parent is not a change of the prefab.
  node_->parent.SetValue(
      RectTransformChild(panel_->GetComponent<engine::RectTransform>(), "Corner"));
  RunFrames(1);
  EXPECT_EQ(changedPopulators, (std::vector<std::string>{"mine"}));

  node_->prefab.SetValue(Load("Bush"));
  RunFrames(1);
  node_->prefab.SetValue(nullptr);
  RunFrames(2);
  EXPECT_EQ(changedPopulators, (std::vector<std::string>{"mine", "mine", "mine"}));
}

TEST_F(UiPrefabPopulatorTest, CanMoveAndReplaceAnObjectOfTheScene) {
  // The populator's own prefab is the object "Corner", which is already in the scene. The populator
  // copies this object and destroys the original one.
  Open("#Panel/Corner");
  ASSERT_EQ(panel_->GetChildCount(), 1u);
  const Ref<SceneObject> copy = panel_->GetChild(0);
  EXPECT_EQ(copy->GetName(), "Corner");

  const Ref<SceneObject> bush = engine::Instantiate(Load("Bush"));
  node_->parent.SetValue(RectTransformChild(bush->GetComponent<engine::RectTransform>(), ""));
  RunFrames(1);
  EXPECT_EQ(copy->GetParent(), bush);

  node_->prefab.SetValue(Load("Tree"));
  RunFrames(1);
  EXPECT_FALSE(copy);
  EXPECT_EQ(bush->GetChild(0)->GetName(), "Tree");
}

TEST_F(UiPrefabPopulatorTest, DoesNotDestroyItsOwnPrefab) {
  // Without a prefab in the node, the populator shows a copy of its own one.
  Open("Tree");
  const Ref<SceneObject> ownPrefab = Load("Tree");
  ASSERT_EQ(panel_->GetChildCount(), 2u);
  EXPECT_EQ(panel_->GetChild(1)->GetName(), "Tree");
  node_->prefab.SetValue(Load("Bush"));
  RunFrames(2);
  EXPECT_EQ(panel_->GetChild(1)->GetName(), "Bush");
  EXPECT_TRUE(ownPrefab) << "Only the copy may be destroyed.";
}

// The texts of the nodes "hits" and "outs" replace these tokens in other texts.
class PrefabTokenTest : public UiPrefabPopulatorTest {
 protected:
  PrefabTokenTest() {
    Open();
    hits_ = Find<UiDataStorageNodeRawText>("hits");
    outs_ = Find<UiDataStorageNodeRawText>("outs");
  }

  Ref<UiDataStorageNodeRawText> hits_;
  Ref<UiDataStorageNodeRawText> outs_;
};

TEST_F(PrefabTokenTest, ReplacesTokensInTheTranslatedText) {
  // The test's manager translates a text by writing "en:" in front of it. Check several scores,
  // because each one must replace the texts of the one before.
  const std::pair<const char*, const char*> scores[] = {
      {"3", "3"}, {"4", "4"}, {"5", "10"}, {"10", "5"}};
  for (const auto& [hits, outs] : scores) {
    hits_->text.SetValue(hits);
    outs_->text.SetValue(outs);
    EXPECT_EQ(node_->Format("{hits}/{outs}"), std::string("en:") + hits + "/" + outs);
  }
}

TEST_F(PrefabTokenTest, KeepsTokensWithoutAText) {
  EXPECT_EQ(node_->Format("{hits} {unknown}"), "en:{hits} {unknown}");
}

TEST_F(PrefabTokenTest, KeepsIncompleteTokens) {
  hits_->text.SetValue("1");
  EXPECT_EQ(node_->Format("{hits} {\nhits} {hits"), "en:1 {\nhits} {hits");
}

TEST_F(PrefabTokenTest, AddsThePrefixToEachReplacedToken) {
  hits_->text.SetValue("1");
  hits_->prefix.SetValue("+");
  EXPECT_EQ(node_->Format("{hits}{hits}"), "en:+1+1");
}

TEST_F(PrefabTokenTest, DoesNotSearchReplacementsForTokens) {
  hits_->text.SetValue("1");
  outs_->text.SetValue("{hits}");
  EXPECT_EQ(node_->Format("{outs}"), "en:{hits}");
}

TEST_F(PrefabTokenTest, StopsAtAnEmptyEntry) {
  hits_->text.SetValue("1");
  node_->substitutionList = {hits_, nullptr};
  EXPECT_EQ(node_->Format("{hits} {outs} {hits}"), "en:1 {outs} 1");
}

class UiParticlePrefabPopulatorTest : public UiPrefabPopulatorTest {
 protected:
  UiParticlePrefabPopulatorTest() {
    WritePrefab("Sparks", R"({ "type": "ParticleSystem", "burst": 1, "loops": false,
                               "duration": 0.2, "lifetime": 0.2, "fades": false })");
    Open("UiDataStorageNodeParticlePrefab", "UiParticlePrefabPopulator", "");
    particleNode_ = node_.As<UiDataStorageNodeParticlePrefab>();
    particleNode_->prefab.SetValue(Load("Sparks"));
    RunFrames(1);
    system_ = panel_->GetChild(1)->GetComponent<engine::ParticleSystem>();
  }

  Ref<UiDataStorageNodeParticlePrefab> particleNode_;
  Ref<engine::ParticleSystem> system_;
};

TEST_F(UiParticlePrefabPopulatorTest, ATriggerPlaysTheParticlesOnce) {
  // The particle system emits one particle, and is finished after 0.4 s.
  EXPECT_FALSE(system_->IsPlaying());
  particleNode_->Trigger();
  EXPECT_TRUE(particleNode_->active.GetValue());
  RunFrames(2);
  EXPECT_FALSE(particleNode_->active.IsAssigned());
  EXPECT_EQ(system_->GetParticles().size(), 1u);
  RunFrames(10, 0.1);
  EXPECT_FALSE(system_->IsPlaying());
}

TEST_F(UiParticlePrefabPopulatorTest, RepeatsTheParticlesUntilThePopulatorIsDisabled) {
  particleNode_->active.SetValue(true);
  int starts = 0;
  // The particles take 0.4 s, and these frames take 2 s.
  for (int frame = 0; frame < 20; ++frame) {
    const bool wasPlaying = system_->IsPlaying();
    RunFrames(1);
    if (!wasPlaying && system_->IsPlaying()) {
      ++starts;
    }
  }
  EXPECT_GT(starts, 1);

  panel_->GetComponent<UiPopulator>()->SetEnabled(false);
  // Wait until the current particles are gone.
  RunFrames(5);
  EXPECT_FALSE(system_->IsPlaying());
}

}  // namespace UiPrefabPopulatorTests
}  // namespace Brumbold::Ui
