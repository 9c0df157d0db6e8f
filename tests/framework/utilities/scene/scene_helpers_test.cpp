/*
 * Checks components that prepare a scene when it loads or in its first frames: one swaps a child
 * for an instance of a template, one copies lightmap settings to a renderer, one plays particles
 * and one ties graphics to a toggle. Each test writes a small scene as JSON, loads it through the
 * fixture and looks at the objects that result. Whether a test runs a frame before a check
 * matters, since some effects must be there at once and others only after a frame.
 */
#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/scene/transform.h"
#include "engine/ui/controls/toggle.h"
#include "engine/world/renderer.h"
#include "framework/kernel/scene_nested_object.h"
#include "framework/utilities/scene/lightmap_merger.h"
#include "framework/utilities/scene/upgrade_particle_helper.h"
#include "framework/utilities/scene/virtual_template_child.h"
#include "framework/utilities/ui/toggle_graphics.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace SceneHelpersTests {

using engine::Ref;
using engine::SceneObject;
using VirtualTemplateManagement::VirtualTemplateChild;

class SceneHelpersTest : public tests::ApplicationFixture {
 protected:
  // Loads a scene with this object and returns the object.
  Ref<SceneObject> Load(const std::string& object) {
    // The scene file has the same name for each call, so a later call replaces the earlier scene's
    // data. The given text becomes the only entry of the list, which is why Load can return the
    // first root object.
    WriteData("scenes/Helpers.json", R"({ "objects": [ )" + object + " ] }");
    application_.Start("Helpers");
    return engine::GetService<engine::Scenes>().Find("Helpers")->GetRootObjects()[0];
  }

  // Returns an object whose child "Old" was replaced by an instance of the template "Tree".
  Ref<SceneObject> LoadVirtualTree() {
    WriteData("resources/Tree.json",
              R"({ "object": { "name": "Tree", "transform": { "scale": [1, 2, 3] } } })");
    // The parent has a position and a scale of its own, so that a test can tell local values of
    // the instance from those in the world.
    const Ref<SceneObject> parent = Load(
        R"({ "name": "Parent", "transform": { "position": [5, 0, 0], "scale": [2, 2, 2] },
             "children": [ { "name": "Place",
               "components": [ { "type": "VirtualTemplateChild", "childTemplate": "Tree" } ],
               "children": [ { "name": "Old" } ] } ] })");
    // After this frame the replacement is complete, so callers can look at the instance at once.
    RunFrames(1);
    return parent->GetChild(0);
  }
};

TEST_F(SceneHelpersTest, ReplacesAVirtualChildWithItsTemplate) {
  const Ref<SceneObject> place = LoadVirtualTree();
  EXPECT_EQ(place->GetName(), "Virtual_Tree");
  ASSERT_EQ(place->GetChildCount(), 1u);
  const Ref<SceneObject> tree = place->GetChild(0);
  EXPECT_EQ(tree->GetName(), "Tree");
  // The template lists no components, so this one must have been added when the instance was made.
  EXPECT_TRUE(tree->GetComponent<SceneNestedObject>());
  // The tree stands where its parents are, at x = 5. It keeps the template's scale, (1, 2, 3).
  EXPECT_EQ(tree->GetTransform()->GetPosition(), glm::vec3(5, 0, 0));
  // Only the local scale can be compared with the template. The parent's scale of 2 makes the tree
  // twice as large in the world.
  EXPECT_EQ(tree->GetTransform()->GetLocalScale(), glm::vec3(1, 2, 3));
}

TEST_F(SceneHelpersTest, ACopiedVirtualChildGetsNoSecondInstanceOfItsTemplate) {
  // LoadVirtualTree has already run a frame, so the copied object contains a tree from the start.
  // If the copied component added its template again in the next frame, there would be two
  // children.
  const Ref<SceneObject> copy = engine::Instantiate(LoadVirtualTree());
  RunFrames(1);
  EXPECT_EQ(copy->GetChildCount(), 1u);
}

TEST_F(SceneHelpersTest, AVirtualChildCanDestroyItsInstanceImmediately) {
  const Ref<SceneObject> place = LoadVirtualTree();
  const Ref<SceneObject> tree = place->GetChild(0);
  place->GetComponent<VirtualTemplateChild>()->DestroyInstantiatedObject();
  // The reference becomes false once its object is destroyed. No frame runs after the call, so
  // this would fail if the destruction waited for the end of the frame.
  EXPECT_FALSE(tree);
}

TEST_F(SceneHelpersTest, RemovesTheOldChildWithoutATemplate) {
  const Ref<SceneObject> place =
      Load(R"({ "name": "Place", "components": [ { "type": "VirtualTemplateChild" } ],
                "children": [ { "name": "Old" } ] })");
  RunFrames(1);
  // The name shows that no template was set. The old child is removed all the same, so the object
  // ends up empty.
  EXPECT_EQ(place->GetName(), "Virtual_NoChildAssigned");
  EXPECT_EQ(place->GetChildCount(), 0u);
}

TEST_F(SceneHelpersTest, MergesLightmapsThenRemovesItself) {
  constexpr int noLightmap = -1;
  const struct {
    int index;
    glm::vec4 expectedScaleOffset;
  } rows[] = {
      // Without a lightmap, the renderer keeps its default values.
      {noLightmap, {1, 1, 0, 0}},
      {3, {0.5f, 0.5f, 0.25f, 0}},
  };
  for (const auto& [index, expectedScaleOffset] : rows) {
    const Ref<SceneObject> object =
        Load(R"({ "name": "House", "components": [ { "type": "LightmapMerger", "lightMapIndex": )" +
             std::to_string(index) + R"(, "lightmapScaleOffset": [0.5, 0.5, 0.25, 0] } ],
             "children": [ { "name": "Roof", "components": [ { "type": "MeshRenderer" } ] } ] })");
    const Ref<engine::MeshRenderer> roof = object->GetComponentInChildren<engine::MeshRenderer>();
    // No frame has run yet, so the values must reach the renderer while the scene starts. In the
    // first row the index is -1 and the scale and offset from the JSON are ignored. In the second
    // row, index 3, they are copied.
    EXPECT_EQ(roof->lightmapIndex, index);
    EXPECT_EQ(roof->lightmapScaleOffset, expectedScaleOffset);
    EXPECT_TRUE(object->GetComponent<Utilities::LightmapMerger>());
    RunFrames(1);
    EXPECT_FALSE(object->GetComponent<Utilities::LightmapMerger>());
    EXPECT_TRUE(object) << "Only the component must be removed.";
    // The next row loads a scene with the same name, and Load looks it up by that name. Without
    // this, it could find the old one.
    engine::GetService<engine::Scenes>().DestroyAll();
  }
}

TEST_F(SceneHelpersTest, PlaysTheParticlesOfAnUpgrade) {
  const Ref<SceneObject> building = Load(
      R"({ "name": "Building", "components": [ { "type": "UpgradeParticleHelper" } ],
           "children": [
             { "name": "Smoke", "components": [
               { "type": "ParticleSystem", "duration": 1, "loops": false } ] },
             { "name": "Hidden", "active": false,
               "components": [ { "type": "ParticleSystem" } ] } ] })");
  const Ref<UpgradeParticleHelper> helper = building->GetComponent<UpgradeParticleHelper>();
  const auto smoke = building->GetChild(0)->GetComponent<engine::ParticleSystem>();
  helper->Play();
  EXPECT_FALSE(smoke->IsPlaying()) << "The helper finds its particle systems in its first frame.";
  RunFrames(1);
  // The first call had no effect, so the helper must be asked again now that it knows its particle
  // systems.
  helper->Play();
  EXPECT_TRUE(smoke->IsPlaying());
  EXPECT_FALSE(building->GetChild(1)->GetComponent<engine::ParticleSystem>()->IsPlaying())
      << "Inactive particle systems must not play.";
  // The smoke lasts for one second.
  RunFrames(2, 0.5);
  // Two frames of 0.5 seconds add up to the duration of 1. The smoke doesn't loop, so it stops
  // instead of starting again.
  EXPECT_FALSE(smoke->IsPlaying());
}

TEST_F(SceneHelpersTest, ShowsGraphicsWhileTheToggleIsOn) {
  const Ref<SceneObject> object = Load(
      R"({ "name": "Toggle", "components": [ { "type": "Toggle" },
             { "type": "ToggleGraphics", "graphic": [ "#Toggle/Mark" ] } ],
           "children": [ { "name": "Mark", "components": [ { "type": "Image" } ] } ] })");
  const Ref<engine::Graphic> mark = object->GetComponentInChildren<engine::Graphic>();
  // The JSON doesn't switch the toggle on, so the graphic must already be disabled after loading.
  EXPECT_FALSE(mark->IsEnabled());
  object->GetComponent<engine::Toggle>()->SetOn(true);
  // The graphic follows in the same call, without a frame in between.
  EXPECT_TRUE(mark->IsEnabled());
}

}  // namespace SceneHelpersTests
}  // namespace Brumbold
