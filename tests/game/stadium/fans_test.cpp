#include "engine/base/object_heap.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/idle/game_scene.h"
#include "game/rules/areas.h"
#include "game/stadium/buildings/nav_mesh_activity.h"
#include "game/stadium/buildings/progress_meter_parent.h"
#include "game/stadium/buildings/queue.h"
#include "game/stadium/camera/drag_camera_controller.h"
#include "game/stadium/fans/character_spawner.h"
#include "game/stadium/fans/crowd.h"
#include "game/stadium/fans/vip_character.h"
#include "tests/game/stadium/small_stadium_fixture.h"

namespace Game {
namespace FansTests {

// A stand with an activity, and a queue for it.
constexpr const char* stand = R"({ "name": "Stand", "components": [ { "type": "Stands",
    "areaId": "Area_Stand_S" } ], "children": [
      { "name": "Queue", "transform": { "position": [5, 0, 5] }, "components": [
        { "type": "Queue", "waitTime": 2, "linkedActivity": "#Buildings/Stand/Show" } ] },
      { "name": "Door", "transform": { "position": [6, 0, 3] }, "components": [
        { "type": "BuildingExit" } ] },
      { "name": "Show", "transform": { "position": [5, 0, 2] }, "components": [
        { "type": "Activity", "activityDuration": 2 } ] } ] })";

constexpr const char* fanPrefab = R"(, { "name": "Fan", "active": false, "components": [
    { "type": "Character" }, { "type": "NavigationAgent", "speed": 4, "stoppingDistance": 0.2 } ] })";

// A spawner with five places, which sends waves of this many fans. One second after the call of
// Spawn, a fan comes to each place, then again every two seconds until the wave is complete.
std::string MakeSpawner(int count) {
  return std::string(fanPrefab) +
         R"(, { "name": "Spawner", "transform": { "position": [-10, 0, 0] }, "components": [
      { "type": "CharacterSpawner", "numberToSpawn": )" +
         std::to_string(count) + R"(, "characterPrefabs": ["#Fan"],
        "spawnTransforms": ["#Spawner/1", "#Spawner/2", "#Spawner/3", "#Spawner/4", "#Spawner/5"] } ],
      "children": [ { "name": "1" }, { "name": "2", "transform": { "position": [0, 0, 2] } },
        { "name": "3", "transform": { "position": [0, 0, 4] } },
        { "name": "4", "transform": { "position": [0, 0, 6] } },
        { "name": "5", "transform": { "position": [0, 0, 8] } } ] })";
}
constexpr const char* worldExit = R"(, { "name": "Exit", "transform": { "position": [12, 0, 0] },
    "components": [ { "type": "DemoExitController" } ] })";

class FansTest : public tests::SmallStadiumFixture {
 protected:
  static int CountFans() { return engine::GetService<Visitors>().GetNumberOfActiveCharacters(); }
  // Returns false if the fan isn't in this state within 40 seconds.
  bool WaitForState(const engine::Ref<Character>& fan, Character::State state) {
    return RunUntil(40, 0.1, [&] { return fan->GetCurrentState() == state; });
  }
};

TEST_F(FansTest, FansArriveInGroupsAndLeaveThroughTheOpenExit) {
  const std::string closedExit = R"(, { "name": "ClosedExit", "active": false, "components": [
      { "type": "DemoExitController" } ] })";
  Start(stand, MakeSpawner(12) + closedExit + worldExit);
  CharacterSpawner& spawner = *Find<CharacterSpawner>();
  // Five fans come after one second, then up to five more every two seconds.
  spawner.Spawn();
  EXPECT_EQ(CountFans(), 0);
  RunSeconds(1.2);
  EXPECT_EQ(CountFans(), 5);
  RunSeconds(2.2);
  EXPECT_EQ(CountFans(), 5 + 5);
  EXPECT_TRUE(spawner.IsSpawning());
  RunSeconds(2.2);
  EXPECT_EQ(CountFans(), 5 + 5 + 2);
  EXPECT_FALSE(spawner.IsSpawning());

  EXPECT_TRUE(RunUntil(15, 0.1, [] { return CountFans() == 0; })) << "Not all fans have left.";
}

TEST_F(FansTest, FansComeUpToTheMaximumAndStayUntilTheSceneIsShutDown) {
  Start(stand, MakeSpawner(10));
  // Fewer than the ten fans who would like to come.
  constexpr int maximum = 7;
  engine::GetService<Visitors>().maximum = maximum;
  Find<CharacterSpawner>()->Spawn();
  // Nobody leaves, because there is no exit.
  RunSeconds(10);
  EXPECT_EQ(CountFans(), maximum);
  GetGame().scene->ShutdownSplitScene();
  RunSeconds(0.2);
  EXPECT_EQ(CountFans(), 0);
}

TEST_F(FansTest, SpeedUpgradesAffectFansAlreadyInTheStadium) {
  Start(stand, MakeSpawner(1));
  Find<CharacterSpawner>()->Spawn();
  RunSeconds(1.2);
  const auto fan = Crowd::Get().GetRoot()->GetComponentInChildren<Character>();
  // Each item in the list raises the walking speed.
  for (const auto& item : GetGame().tuning->GetHardCurrencyItemList()) {
    const float before = fan->GetAgentSpeed();
    GetGame().wallet->SetHardCurrency(1000);
    GetGame().hardCurrencyItems->UpgradeHardCurrencyItem(item);
    EXPECT_GT(fan->GetAgentSpeed(), before) << item->id;
  }
}

TEST_F(FansTest, FansOnlyComeWhileTheSpawnerIsActive) {
  Start(stand, std::string(fanPrefab) + R"(, { "name": "Drop", "active": false, "components": [
        { "type": "CharacterSpawner", "numberToSpawn": 1, "characterPrefabs": ["#Fan"],
          "spawnTransforms": ["#Drop"] },
        { "type": "CharachterDrop", "waitDelay": 2 } ] })");
  // If the spawner were active, a fan would have come while the game started.
  EXPECT_EQ(CountFans(), 0);
  Find<CharacterSpawner>()->GetSceneObject()->SetActive(true);
  // The fan comes after waitDelay, two seconds, and the spawner's own delay of one second.
  RunSeconds(4);
  EXPECT_EQ(CountFans(), 1);
}

TEST_F(FansTest, EmptyWavesWithoutADelayDontStopTheGame) {
  Start(stand, R"(, { "name": "Drop", "components": [
        { "type": "CharacterSpawner", "numberToSpawn": 0 },
        { "type": "CharachterDrop", "waitDelay": 0 } ] })");
  // The test would never get here if the waves followed each other within one frame.
  EXPECT_EQ(CountFans(), 0);
}

TEST_F(FansTest, FansWalkTheirPathBeforeTheyLeave) {
  Start(stand, MakeSpawner(1) + worldExit + R"(, { "name": "Path", "components": [
      { "type": "SplinePath", "waypoints": [
        { "position": [-10, 0, 0] }, { "position": [-15, 0, 0] }, { "position": [-15, 0, 15] } ] } ] })");
  Find<CharacterSpawner>()->Spawn();
  RunSeconds(1.2);
  const auto fan = Crowd::Get().GetRoot()->GetComponentInChildren<Character>();
  ASSERT_TRUE(fan);
  fan->SetPath(Find<engine::SplinePath>());
  // The path leads the fan away from the exit, which is at x = 12 and z = 0.
  EXPECT_TRUE(RunUntil(10, 0.1, [&fan] { return fan->GetTransform()->GetPosition().z > 12; }));
  EXPECT_TRUE(RunUntil(15, 0.1, [] { return CountFans() == 0; })) << "The fan has not left.";
}

TEST_F(FansTest, TheCameraFollowsAVipUntilTheyAreGone) {
  Start(stand, R"(, { "template": "world/stadium_camera", "name": "Camera" },
      { "name": "Guest", "active": false, "transform": { "position": [3, 0, 4] }, "components": [
        { "type": "VIPCharacter" }, { "type": "NavigationAgent" } ] })");
  const auto camera = Find<DragCameraController>();
  const float usualDamping = camera->GetZoomDamping();
  const auto guest =
      engine::GetService<engine::Scenes>().FindComponent<VIPCharacter>(engine::Inactive::Include);
  guest->GetSceneObject()->SetActive(true);
  RunSeconds(2);
  EXPECT_LT(glm::distance(camera->GetFollowPosition(), guest->GetTransform()->GetPosition()), 0.1f);
  constexpr float defaultWalkZoom = 15;
  EXPECT_EQ(camera->GetComponent<engine::FollowZoom>()->width, defaultWalkZoom);
  EXPECT_NE(camera->GetZoomDamping(), usualDamping);

  engine::Destroy(guest->GetSceneObject());
  RunSeconds(0.2);
  EXPECT_EQ(camera->GetZoomDamping(), usualDamping);
}

TEST_F(FansTest, AFanQueuesJoinsTheActivityAndLeaves) {
  Start(stand, MakeSpawner(1));
  Find<CharacterSpawner>()->Spawn();
  RunSeconds(1.2);
  engine::Ref<Character> fan = Crowd::Get().GetRoot()->GetComponentInChildren<Character>();
  ASSERT_TRUE(fan);
  fan->SetAreasToVisit({AreaId::Area_Stand_S});
  fan->SearchNextBuilding();
  EXPECT_EQ(fan->GetCurrentState(), Character::State::ReachingQueue);

  const engine::Ref<Queue> queue = Find<Queue>();
  EXPECT_TRUE(WaitForState(fan, Character::State::Queueing));
  EXPECT_FALSE(queue->IsEmpty());
  Brumbold::StoredDictionary savedQueue = queue->GetSaveData();
  // Despite its name, PeopleInActivityAtStart returns how many fans the saved queue contains.
  EXPECT_EQ(Queue::PeopleInActivityAtStart(savedQueue), 1);

  const engine::Ref<Activity> show = Find<Activity>();
  EXPECT_TRUE(RunUntil(40, 0.1, [&show] { return show->IsStarted(); }));
  EXPECT_TRUE(queue->IsEmpty());

  EXPECT_TRUE(WaitForState(fan, Character::State::ExitingBuilding));
  EXPECT_TRUE(WaitForState(fan, Character::State::ExitingWorld));
  // Three seconds after its end, the activity accepts new fans.
  EXPECT_TRUE(show->IsBusy());
  RunSeconds(3.2);
  EXPECT_FALSE(show->IsBusy());
}

TEST_F(FansTest, AFanTakesEquipmentTurnsToTheTargetWandersAndReturnsTheEquipment) {
  Start(R"({ "name": "Stand", "components": [ { "type": "Stands", "areaId": "Area_Stand_S" } ],
      "children": [
        { "name": "Area", "components": [ { "type": "BoxCollider", "centre": [9, 0, 0],
            "size": [12, 1, 12] } ] },
        { "name": "Target", "transform": { "position": [0, 0, -5] } },
        { "name": "Range", "components": [ { "type": "NavMeshActivity", "minStopDelay": 1,
            "stopDelay": 1, "walkSpeedMultiplier": 2, "movementArea": "#Buildings/Stand/Area",
            "targets": ["#Buildings/Stand/Target"],
            "equipment": [ { "itemPrefab": "#Bat", "parentTransform": "Hand" } ] } ] } ] })",
        R"(, { "name": "Bat" }, { "name": "Fan", "components": [ { "type": "Character" },
            { "type": "NavigationAgent", "speed": 2, "stoppingDistance": 0.2 } ],
            "children": [ { "name": "Hand" } ] })");
  const engine::Ref<Character> fan = Find<Character>();
  const engine::Ref<NavMeshActivity> range = Find<NavMeshActivity>();
  fan->Setup(Find<BuildingsController>());
  fan->EngageInActivity(range);
  ASSERT_TRUE(RunUntil(5, 0.1, [&range] { return range->IsStarted(); }));
  const engine::Ref<engine::SceneObject> hand = fan->GetSceneObject()->GetChild(0);
  EXPECT_EQ(hand->GetChildCount(), 1) << "The fan has no bat.";
  EXPECT_TRUE(fan->GetComponent<NavMeshActivityEventListener>());
  constexpr float usualSpeed = 2;
  constexpr float walkSpeedMultiplier = 2;
  EXPECT_FLOAT_EQ(fan->GetAgentSpeed(),
                  usualSpeed * walkSpeedMultiplier * range->GetSpeedMultiplier());

  // The target is behind the fan.
  RunSeconds(0.45, 0.02);
  EXPECT_LT(fan->GetTransform()->GetForward().z, -0.9f);

  // After a second, the fan walks to the area, which is some way off.
  const glm::vec3 start = fan->GetTransform()->GetPosition();
  RunSeconds(1.5);
  EXPECT_GT(glm::distance(fan->GetTransform()->GetPosition(), start), 1);

  range->EndActivity();
  RunSeconds(0.1);
  EXPECT_FLOAT_EQ(fan->GetAgentSpeed(), usualSpeed);
  EXPECT_EQ(hand->GetChildCount(), 0) << "The fan still has the bat.";

  // Three seconds after its end, the activity accepts new fans.
  EXPECT_TRUE(range->IsBusy());
  RunSeconds(3.1);
  EXPECT_FALSE(range->IsBusy());
  EXPECT_FALSE(fan->GetComponent<NavMeshActivityEventListener>());
}

// An object with two meters, and a camera.
constexpr const char* meters = R"(, { "template": "world/stadium_camera", "name": "Camera" },
    { "name": "Stop", "transform": { "position": [3, 0, 4] }, "children": [
      { "template": "world/meter", "name": "One", "transform": { "position": [0, 2, 0] } },
      { "template": "world/meter", "name": "Two", "transform": { "position": [0, 3, 0] } } ] })";

TEST_F(FansTest, MetersIgnoreSmallChangesOfProgressExceptNearTheEnd) {
  Start(stand, meters);
  const engine::Ref<ProgressMeter> meter = Find<ProgressMeter>();
  EXPECT_FALSE(meter->GetSceneObject()->IsActiveSelf());

  // The meter ignores changes of up to 0.02, except above 0.9.
  for (const auto& [progress, shownProgress] : {std::pair{0.01f, 0.0f},
                                                {0.5f, 0.5f},
                                                {0.515f, 0.5f},
                                                {0.94f, 0.94f},
                                                {0.95f, 0.95f},
                                                {0.0f, 0.0f}}) {
    meter->SetProgress(progress);
    EXPECT_FLOAT_EQ(meter->GetProgress(), shownProgress) << progress;
  }
}

TEST_F(FansTest, MetersFollowTheirOwnersAndFaceTheCamera) {
  Start(stand, meters);
  const engine::Ref<ProgressMeter> meter = Find<ProgressMeter>();
  meter->SetProgress(0.5f);
  const auto stop = engine::GetService<engine::Scenes>().FindActiveObject("Stop");
  stop->GetTransform()->SetPosition({-5, 0, 1});
  RunSeconds(0.1);
  EXPECT_FLOAT_EQ(meter->GetTransform()->GetPosition().x, -5);

  // From now on, the meters face the camera.
  Find<ProgressMeterParent>()->OnInitialise(Find<IdleGame>());
  EXPECT_LT(glm::distance(meter->GetTransform()->GetForward(),
                          engine::Camera::GetMain()->GetTransform()->GetForward()),
            1e-3f);
}

TEST_F(FansTest, TheListOfMetersContainsOnlyExistingMeters) {
  Start(stand, meters);
  const engine::Ref<ProgressMeterParent> parent = Find<ProgressMeterParent>();
  ASSERT_TRUE(parent);
  // The scene contains two meters. One of them is then destroyed.
  EXPECT_EQ(parent->GetMeters().size(), 2);
  engine::Destroy(Find<ProgressMeter>()->GetSceneObject());
  RunSeconds(0.1);
  EXPECT_EQ(parent->GetMeters().size(), 1);
}

}  // namespace FansTests
}  // namespace Game
