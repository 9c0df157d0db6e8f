#include "engine/assets/instantiate.h"
#include "engine/assets/resource_library.h"
#include "engine/base/object_heap.h"
#include "engine/scene/component.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace engine {
namespace SceneTests {

class DoorSettings : public DataAsset {
 public:
  static void Describe(TypeBuilder<DoorSettings>& type) {
    type.Base<DataAsset>();
    ENGINE_MEMBERS(DoorSettings, speed, next);
  }
  void OnAfterLoad() override { loaded = true; }

  float speed = 0;
  Ref<DoorSettings> next;
  bool loaded = false;
};
ENGINE_REGISTER_TYPE(DoorSettings);

class Door : public Component {
 public:
  static void Describe(TypeBuilder<Door>& type) {
    type.Base<Component>();
    ENGINE_MEMBERS(Door, speed, handle, other, settings);
    type.Method("Open", &Door::Open);
  }
  void OnCreated() override { foundHandle = handle && handle->GetParent() == GetSceneObject(); }
  void Open(const std::string& how) { opened = how; }

  float speed = 1;
  Ref<SceneObject> handle;
  Ref<Door> other;
  Ref<DoorSettings> settings;
  bool foundHandle = false;
  std::string opened;
};
ENGINE_REGISTER_TYPE(Door);

constexpr std::string_view gateScene = R"({ "objects": [
  { "name": "Gate", "tag": "Entrance", "layer": 9,
    "transform": { "position": [0, 1, 0] },
    "components": [
      { "type": "Door", "speed": 2.5, "handle": "#Gate/Handle", "other": "#Outside",
        "settings": "Config/SETTINGS" } ],
    "children": [ { "name": "Handle", "transform": { "position": [1, 0, 0] } } ] },
  { "name": "Outside", "components": [ { "type": "Door" } ] },
  { "name": "Hidden", "active": false, "components": [ { "type": "Door", "enabled": false } ] } ] })";

class SceneTest : public tests::ApplicationFixture {
 protected:
  SceneTest() {
    WriteData("scenes/Gate.json", gateScene);
    WriteData("resources/config/Settings.json",
              R"({ "type": "DoorSettings", "speed": 3, "next": "config/settings" })");
  }
};

TEST_F(SceneTest, LoadsObjectsWithTheirReferences) {
  application_.Start("gate");
  Scenes& scenes = GetService<Scenes>();
  const Ref<SceneObject> gate = scenes.FindActiveObject("Gate");
  ASSERT_TRUE(gate);
  EXPECT_EQ(scenes.FindActiveObjectWithTag("Entrance"), gate);
  const Ref<Door> door = gate->GetComponent<Door>();
  EXPECT_EQ(door->speed, 2.5f);
  EXPECT_TRUE(door->foundHandle);
  EXPECT_EQ(door->handle->GetTransform()->GetPosition(), glm::vec3(1, 1, 0));
  EXPECT_EQ(door->other->GetName(), "Outside");
  EXPECT_EQ(door->settings->speed, 3);
  EXPECT_TRUE(door->settings->loaded);
  EXPECT_EQ(door->settings->next, door->settings)
      << "An asset that refers to itself must not be loaded twice.";
  EXPECT_EQ(scenes.FindComponents<Door>().size(), 2u);
  EXPECT_EQ(scenes.FindComponents<Door>(Inactive::Include).size(), 3u);

  EXPECT_TRUE(scenes.SendMessage("Gate", "Open", "wide"));
  EXPECT_EQ(door->opened, "wide");
  EXPECT_FALSE(scenes.SendMessage("Hidden", "Open", ""));
}

TEST_F(SceneTest, ACopyRefersToItsOwnParts) {
  application_.Start("Gate");
  const Ref<Door> door = GetService<Scenes>().FindActiveObject("Gate")->GetComponent<Door>();
  door->other = door;
  const Ref<Door> copy = InstantiateAs(door);
  ASSERT_TRUE(copy);
  EXPECT_NE(copy, door);
  EXPECT_TRUE(copy->foundHandle);
  EXPECT_NE(copy->handle, door->handle);
  EXPECT_EQ(copy->other, copy);
  EXPECT_EQ(copy->settings, door->settings);
  EXPECT_EQ(copy->GetSceneObject()->GetLayer(), 9);
  EXPECT_EQ(copy->GetTransform()->GetPosition(), glm::vec3(0, 1, 0));

  const Ref<DoorSettings> settings = InstantiateAs(door->settings);
  settings->speed = 4;
  EXPECT_EQ(door->settings->speed, 3);
}

TEST_F(SceneTest, SwitchingScenesFreesTheOldObjects) {
  WriteData("scenes/Empty.json", R"({ "objects": [ { "name": "Nothing" } ] })");
  application_.Start("Gate");
  Scenes& scenes = GetService<Scenes>();
  const Ref<SceneObject> kept = scenes.FindActiveObject("Outside");
  scenes.KeepAcrossScenes(kept);
  const std::shared_ptr<Scene> gate = scenes.Find("Gate");
  EXPECT_EQ(scenes.LoadAdditive("Missing"), nullptr);
  const std::shared_ptr<SceneOperation> load = scenes.LoadAdditive("Empty");
  EXPECT_FALSE(load->IsDone());
  RunFrames(1);
  ASSERT_TRUE(load->IsDone());
  scenes.SetActive(load->GetScene());
  const std::size_t before = GetService<ObjectHeap>().GetObjectCount();
  scenes.Unload(gate);
  RunFrames(3);
  EXPECT_FALSE(gate->IsValid());
  EXPECT_TRUE(kept);
  EXPECT_FALSE(scenes.FindActiveObject("Gate"));
  // Three objects with a transform each, and two doors.
  EXPECT_EQ(GetService<ObjectHeap>().GetObjectCount(), before - 8);
}

TEST_F(SceneTest, ErrorsNameTheFileObjectAndMember) {
  struct Case {
    const char* text;
    const char* expected;
  };
  const Case cases[] = {
      {R"({ "objects": [ { "name": "A", "components": [ { "type": "Door", "speed": "fast" } ] } ] })",
       R"(object "A", Door.speed)"},
      {R"({ "objects": [ { "name": "A", "components": [ { "type": "Door", "sped": 1 } ] } ] })",
       R"(Door has no "sped", only enabled, )"},
      {R"({ "objects": [ { "name": "A", "children": [ { "name": "B",
           "components": [ { "type": "Gone" } ] } ] } ] })",
       R"(object "A/B")"},
      {R"({ "objects": [ { "name": "A", "components": [ { "type": "Door", "handle": "#B" } ] } ] })",
       R"("#B" leads to no SceneObject)"},
      {R"({ "objects": [ { "name": "A", "components": [ { "type": 5 } ] } ] })", R"(object "A")"},
      {R"({ "objects": [ )", "line"},
  };
  const std::size_t before = GetService<ObjectHeap>().GetObjectCount();
  for (const Case& bad : cases) {
    WriteData("scenes/Gate.json", bad.text);
    EXPECT_THROW(application_.Start("Gate"), InvalidOperationError);
    const std::vector<std::string> reported = TakeExceptions();
    ASSERT_EQ(reported.size(), 1u);
    EXPECT_NE(reported[0].find("Gate.json"), std::string::npos) << reported[0];
    EXPECT_NE(reported[0].find(bad.expected), std::string::npos) << reported[0];
  }
  RunFrames(3);
  EXPECT_EQ(GetService<ObjectHeap>().GetObjectCount(), before);
}

TEST_F(SceneTest, LoadsCyclicResourcesAndReloadsDestroyedOnes) {
  WriteData("resources/Left.json", R"({ "object": { "name": "Left", "components": [
      { "type": "Door", "other": "Right" } ] } })");
  WriteData("resources/Right.json", R"({ "object": { "name": "Right", "components": [
      { "type": "Door", "other": "Left" } ] } })");
  ResourceLibrary& resources = GetService<ResourceLibrary>();
  const Ref<SceneObject> left = resources.Load<SceneObject>("left");
  ASSERT_TRUE(left);
  EXPECT_EQ(left->GetComponent<Door>()->other->other, left->GetComponent<Door>());

  GetService<ObjectHeap>().DestroyNow(left);
  const Ref<SceneObject> fresh = resources.Load<SceneObject>("left");
  EXPECT_TRUE(fresh);
  EXPECT_NE(fresh, left);
  resources.Unload(fresh);
  EXPECT_FALSE(fresh);
  EXPECT_TRUE(resources.Load<SceneObject>("left"));
}

}  // namespace SceneTests
}  // namespace engine
