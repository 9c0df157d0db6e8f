/*
 * Writes scenes and resources as JSON, loads them, and checks the objects that result. The
 * fixture's constructor writes the files, and each test then starts the application or loads a
 * resource, so a test that needs other contents must replace a file before that. Two small types
 * with registered members serve as the loaded data, and they note what they saw in their
 * callbacks. Tests about freed memory compare the number of objects in the heap before and after.
 */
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
    // The member "loaded" is left out, so a file can't set it, and only OnAfterLoad makes it true.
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
    // Registers the method under a name, which is how SendMessage finds it from the string "Open".
    type.Method("Open", &Door::Open);
  }
  // Keeps the result of that moment, since looking at the handle later couldn't tell whether it
  // was set in time. The result is false if there is no handle.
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

// A reference with "#" is a path to an object in the same scene, and one without it names a
// resource. "#Outside" names an object but fills a Ref<Door>, so it leads to the component on that
// object. "Config/SETTINGS" differs in letter case from the file that the fixture writes.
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
    // The asset's "next" leads back to the asset itself, so loading must cope with a reference to
    // something that is still being loaded.
    WriteData("resources/config/Settings.json",
              R"({ "type": "DoorSettings", "speed": 3, "next": "config/settings" })");
  }

  // Starts with the scene above, and returns the door of its first object.
  Ref<Door> StartAtGate() {
    application_.Start("Gate");
    return scenes_.FindActiveObject("Gate")->GetComponent<Door>();
  }

  // Counts every object in the heap, so transforms and components count as well as scene objects.
  static std::size_t CountObjects() { return GetService<ObjectHeap>().GetObjectCount(); }

  Scenes& scenes_ = GetService<Scenes>();
};

TEST_F(SceneTest, SceneNamesIgnoreLetterCase) {
  application_.Start("gate");
  EXPECT_TRUE(scenes_.FindActiveObject("Gate"));
}

TEST_F(SceneTest, LoadsObjectsWithTheirComponents) {
  const Ref<Door> door = StartAtGate();
  ASSERT_TRUE(door);
  // The default in the class is 1, so 2.5 can only come from the file.
  EXPECT_EQ(door->speed, 2.5f);
  EXPECT_EQ(scenes_.FindActiveObjectWithTag("Entrance"), door->GetSceneObject());
}

TEST_F(SceneTest, LoadsReferencesToObjectsInTheScene) {
  const Ref<Door> door = StartAtGate();
  EXPECT_EQ(door->handle->GetName(), "Handle");
  EXPECT_EQ(door->other->GetName(), "Outside");
  EXPECT_TRUE(door->foundHandle) << "References must be set before OnCreated runs.";
}

TEST_F(SceneTest, LoadedPositionsAreRelativeToTheParent) {
  const Ref<Door> door = StartAtGate();
  // The gate is at [0, 1, 0] in the world, and its handle at [1, 0, 0] in the gate.
  EXPECT_EQ(door->handle->GetTransform()->GetPosition(), glm::vec3(1, 1, 0));
}

TEST_F(SceneTest, LoadsReferencesToAssets) {
  const Ref<DoorSettings> settings = StartAtGate()->settings;
  EXPECT_EQ(settings->speed, 3);
  EXPECT_TRUE(settings->loaded) << "OnAfterLoad was not called.";
  EXPECT_EQ(settings->next, settings) << "An asset that refers to itself must not be loaded twice.";
}

TEST_F(SceneTest, FindsInactiveComponentsOnlyOnRequest) {
  StartAtGate();
  // The objects "Gate" and "Outside" are active, but "Hidden" isn't.
  EXPECT_EQ(scenes_.FindComponents<Door>().size(), 2u);
  EXPECT_EQ(scenes_.FindComponents<Door>(Inactive::Include).size(), 3u);
}

TEST_F(SceneTest, SendsMessagesOnlyToActiveObjects) {
  const Ref<Door> door = StartAtGate();
  EXPECT_TRUE(scenes_.SendMessage("Gate", "Open", "wide"));
  EXPECT_EQ(door->opened, "wide");
  // "Hidden" has a Door with the same method, so the message fails only because the object is
  // inactive.
  EXPECT_FALSE(scenes_.SendMessage("Hidden", "Open", "wide"));
}

TEST_F(SceneTest, CopyOfAnObjectRefersToItsOwnParts) {
  const Ref<Door> door = StartAtGate();
  // Makes the door refer to itself. In the copy, such a reference must lead to the copy and not
  // back to the original.
  door->other = door;
  // Although only the component is passed, its whole object is copied, including the child that
  // serves as the handle.
  const Ref<Door> copy = InstantiateAs(door);
  ASSERT_TRUE(copy);
  EXPECT_NE(copy, door);
  EXPECT_EQ(copy->other, copy);
  EXPECT_NE(copy->handle, door->handle);
  EXPECT_EQ(copy->handle->GetParent(), copy->GetSceneObject());
  EXPECT_TRUE(copy->foundHandle) << "The copied handle must already be there in OnCreated.";
  EXPECT_EQ(copy->settings, door->settings) << "Assets are shared, not copied.";
}

TEST_F(SceneTest, CopyOfAnObjectKeepsItsLayerAndPosition) {
  const Ref<Door> copy = InstantiateAs(StartAtGate());
  EXPECT_EQ(copy->GetSceneObject()->GetLayer(), 9);
  EXPECT_EQ(copy->GetTransform()->GetPosition(), glm::vec3(0, 1, 0));
}

TEST_F(SceneTest, ChangingACopiedAssetKeepsTheOriginal) {
  const Ref<DoorSettings> original = StartAtGate()->settings;
  const Ref<DoorSettings> copy = InstantiateAs(original);
  EXPECT_EQ(copy->speed, 3);
  copy->speed = 4;
  EXPECT_EQ(original->speed, 3);
}

TEST_F(SceneTest, LoadsFurtherScenesInTheNextFrame) {
  WriteData("scenes/Empty.json", R"({ "objects": [ { "name": "Nothing" } ] })");
  StartAtGate();
  const std::shared_ptr<SceneOperation> load = scenes_.LoadAdditive("Empty");
  // The call only requests the scene. Its objects appear during the next frame, so code that needs
  // them has to wait until IsDone.
  EXPECT_FALSE(load->IsDone());
  RunFrames(1);
  EXPECT_TRUE(load->IsDone());
  EXPECT_TRUE(scenes_.FindActiveObject("Nothing"));
  EXPECT_TRUE(scenes_.FindActiveObject("Gate")) << "The first scene must stay loaded.";
}

TEST_F(SceneTest, CannotLoadAMissingScene) {
  // A missing scene gives a null pointer here and not an exception, so callers must check the
  // result.
  EXPECT_EQ(scenes_.LoadAdditive("Missing"), nullptr);
}

TEST_F(SceneTest, UnloadingASceneFreesItsObjects) {
  StartAtGate();
  const Ref<SceneObject> kept = scenes_.FindActiveObject("Outside");
  // Takes "Outside" out of the fate of its scene. Its object, transform and door must survive the
  // Unload below.
  scenes_.KeepAcrossScenes(kept);
  const std::shared_ptr<Scene> gate = scenes_.Find("Gate");
  const std::size_t countBefore = CountObjects();
  scenes_.Unload(gate);
  RunFrames(3);  // The memory of destroyed objects is only freed in a later frame.
  EXPECT_FALSE(gate->IsValid());
  EXPECT_FALSE(scenes_.FindActiveObject("Gate"));
  EXPECT_TRUE(kept);
  // "Gate", "Handle" and "Hidden", a transform for each, and two doors.
  constexpr std::size_t freedCount = 3 + 3 + 2;
  // The exact count of 8 also shows that the settings asset stays in the heap when the scene that
  // used it is unloaded.
  EXPECT_EQ(CountObjects(), countBefore - freedCount);
}

// Tests scene files that contain a mistake.
class SceneErrorTest : public SceneTest {
 protected:
  // Replaces the scene file and expects one report that names the file and contains the given
  // part. Whatever was created before the mistake was found must be freed again.
  void ExpectError(std::string_view scene, std::string_view expectedPart) {
    const std::size_t countBefore = CountObjects();
    WriteData("scenes/Gate.json", scene);
    EXPECT_THROW(application_.Start("Gate"), InvalidOperationError);
    const std::vector<std::string> reported = TakeExceptions();
    // On failure, ASSERT_EQ leaves this function, so reported[0] is not read from an empty list.
    ASSERT_EQ(reported.size(), 1u);
    EXPECT_NE(reported[0].find("Gate.json"), std::string::npos) << reported[0];
    EXPECT_NE(reported[0].find(expectedPart), std::string::npos) << reported[0];
    RunFrames(3);
    EXPECT_EQ(CountObjects(), countBefore) << "Objects of the faulty scene were not freed.";
  }
};

TEST_F(SceneErrorTest, InvalidJsonIsReportedWithItsLine) {
  ExpectError(R"({ "objects": [ )", "line");
}

TEST_F(SceneErrorTest, InvalidValueIsReportedWithItsObjectAndMember) {
  ExpectError(R"({ "objects": [
      { "name": "A", "components": [ { "type": "Door", "speed": "fast" } ] } ] })",
              R"(object "A", Door.speed)");
}

// The expected text ends with a comma, because the list goes on with the members of Door after
// "enabled", which comes from the base class.
TEST_F(SceneErrorTest, UnknownMemberIsReportedWithTheKnownOnes) {
  ExpectError(R"({ "objects": [
      { "name": "A", "components": [ { "type": "Door", "sped": 1 } ] } ] })",
              R"(Door has no "sped", only enabled, )");
}

TEST_F(SceneErrorTest, UnknownClassIsReportedWithThePathOfItsObject) {
  ExpectError(R"({ "objects": [
      { "name": "A", "children": [ { "name": "B", "components": [ { "type": "Gone" } ] } ] } ] })",
              R"(object "A/B")");
}

TEST_F(SceneErrorTest, InvalidClassNameIsReportedWithItsObject) {
  ExpectError(R"({ "objects": [ { "name": "A", "components": [ { "type": 5 } ] } ] })",
              R"(object "A")");
}

// No object in this scene is called "B". The message names the type that the member needs, here
// SceneObject.
TEST_F(SceneErrorTest, MissingTargetOfAReferenceIsReported) {
  ExpectError(R"({ "objects": [
      { "name": "A", "components": [ { "type": "Door", "handle": "#B" } ] } ] })",
              R"("#B" leads to no SceneObject)");
}

TEST_F(SceneTest, LoadsResourcesThatReferToEachOther) {
  // Loading "Left" requires "Right", which in turn refers to "Left" again. The second reference
  // must find the object that is being loaded, or the loading would go round in circles.
  WriteData("resources/Left.json", R"({ "object": { "name": "Left", "components": [
      { "type": "Door", "other": "Right" } ] } })");
  WriteData("resources/Right.json", R"({ "object": { "name": "Right", "components": [
      { "type": "Door", "other": "Left" } ] } })");
  // The names of resources ignore letter case.
  const Ref<Door> left = GetService<ResourceLibrary>().Load<Door>("left");
  ASSERT_TRUE(left);
  const Ref<Door> right = left->other;
  EXPECT_EQ(right->GetName(), "Right");
  EXPECT_EQ(right->other, left);
}

TEST_F(SceneTest, LoadsAResourceAgainAfterItWasDestroyedOrUnloaded) {
  WriteData("resources/left.json", R"({ "object": { "name": "Left" } })");
  ResourceLibrary& resources = GetService<ResourceLibrary>();
  const Ref<SceneObject> first = resources.Load<SceneObject>("left");
  // Destroys the object without telling the library, so a reference that it remembers would lead
  // to a dead object. Load must notice this and create a new one. Unload is the regular way and
  // also ends the object.
  GetService<ObjectHeap>().DestroyNow(first);
  const Ref<SceneObject> second = resources.Load<SceneObject>("left");
  EXPECT_TRUE(second);
  EXPECT_NE(second, first);
  resources.Unload(second);
  EXPECT_FALSE(second);
  EXPECT_TRUE(resources.Load<SceneObject>("left"));
}

}  // namespace SceneTests
}  // namespace engine
