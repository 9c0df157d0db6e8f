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

constexpr const char* stand = R"({ "name": "Stand", "components": [ { "type": "Stands",
    "areaId": "Area_Stand_S" } ], "children": [
      { "name": "Queue", "transform": { "position": [5, 0, 5] }, "components": [
        { "type": "Queue", "waitTime": 2, "linkedActivity": "#Buildings/Stand/Show" } ] },
      { "name": "Door", "transform": { "position": [6, 0, 3] }, "components": [
        { "type": "BuildingExit" } ] },
      { "name": "Show", "transform": { "position": [5, 0, 2] }, "components": [
        { "type": "Activity", "activityDuration": 2 } ] } ] })";

// A spawner with five places, which sends waves of this many fans.
std::string MakeSpawner(int count) {
  return R"(, { "name": "Fan", "active": false, "components": [ { "type": "Character" },
      { "type": "NavigationAgent", "speed": 4, "stoppingDistance": 0.2 } ] },
    { "name": "Spawner", "transform": { "position": [-10, 0, 0] }, "components": [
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
};

TEST_F(FansTest, FansArriveInGroupsAndLeave) {
  Start(stand, MakeSpawner(12) + R"(, { "name": "ClosedExit", "active": false, "components": [
      { "type": "DemoExitController" } ] })" +
                   worldExit);
  CharacterSpawner& spawner = *Find<CharacterSpawner>();
  spawner.Spawn();
  EXPECT_EQ(CountFans(), 0);
  RunSeconds(1.2);
  EXPECT_EQ(CountFans(), 5);
  RunSeconds(2.2);
  EXPECT_EQ(CountFans(), 10);
  EXPECT_TRUE(spawner.IsSpawning());
  RunSeconds(2.2);
  EXPECT_EQ(CountFans(), 12);
  EXPECT_FALSE(spawner.IsSpawning());
  RunSeconds(15);
  EXPECT_EQ(CountFans(), 0);
}

TEST_F(FansTest, FansAreLimitedAndStayWithoutAnExit) {
  Start(stand, MakeSpawner(10));
  engine::GetService<Visitors>().maximum = 7;
  Find<CharacterSpawner>()->Spawn();
  RunSeconds(10);
  EXPECT_EQ(CountFans(), 7);
  GetGame().scene->ShutdownSplitScene();
  RunSeconds(0.2);
  EXPECT_EQ(CountFans(), 0);
}

TEST_F(FansTest, SpeedUpgradesAffectFansAlreadyInTheStadium) {
  Start(stand, MakeSpawner(1));
  Find<CharacterSpawner>()->Spawn();
  RunSeconds(1.2);
  const auto fan = Crowd::Get().GetRoot()->GetComponentInChildren<Character>();
  for (const auto& item : GetGame().tuning->GetHardCurrencyItemList()) {
    const float before = fan->GetAgentSpeed();
    GetGame().wallet->SetHardCurrency(1000);
    GetGame().hardCurrencyItems->UpgradeHardCurrencyItem(item);
    EXPECT_GT(fan->GetAgentSpeed(), before) << item->id;
  }
}

TEST_F(FansTest, ADisabledSpawnerBringsNoFans) {
  Start(stand, R"(, { "name": "Fan", "active": false, "components": [ { "type": "Character" },
      { "type": "NavigationAgent" } ] },
    { "name": "Drop", "active": false, "components": [
        { "type": "CharacterSpawner", "numberToSpawn": 1, "characterPrefabs": ["#Fan"],
          "spawnTransforms": ["#Drop"] },
        { "type": "CharachterDrop", "waitDelay": 2 } ] })");
  EXPECT_EQ(CountFans(), 0);
  Find<CharacterSpawner>()->GetSceneObject()->SetActive(true);
  RunSeconds(4);
  EXPECT_EQ(CountFans(), 1);
}

// The path first leads away from the exit, so a fan who walks it leaves much later than one who
// goes straight to the exit.
TEST_F(FansTest, VisitorsWalkTheirPathBeforeTheyLeave) {
  Start(stand, R"(, { "name": "Fan", "active": false, "components": [ { "type": "Character" },
      { "type": "NavigationAgent", "speed": 4, "stoppingDistance": 0.2 } ] },
    { "name": "Drop", "components": [
        { "type": "CharacterSpawner", "numberToSpawn": 1, "characterPrefabs": ["#Fan"],
          "spawnTransforms": ["#Drop"] },
        { "type": "CharachterDrop", "waitDelay": 1000 },
        { "type": "Promenade", "paths": ["#Drop/Path"], "fansAtOpening": 3, "secondsBetweenStops": 1000 } ],
      "children": [ { "name": "Path", "components": [ { "type": "SplinePath", "waypoints": [
        { "position": [0, 0, 0] }, { "position": [-15, 0, 0] }, { "position": [-15, 0, 15] } ] } ] } ] })" +
                   std::string(worldExit));
  EXPECT_EQ(CountFans(), 3);
  Find<CharacterSpawner>()->Spawn();
  RunSeconds(6.2);
  const engine::Ref<Character> last =
      Crowd::Get().GetRoot()->GetComponentsInChildren<Character>().back();
  EXPECT_TRUE(last->IsOnPath());
  EXPECT_LT(last->GetTransform()->GetPosition().x, -12);
  RunSeconds(25);
  EXPECT_EQ(CountFans(), 0);
}

TEST_F(FansTest, TheCameraFollowsAVip) {
  Start(stand, R"(, { "template": "world/stadium_camera", "name": "Camera" },
      { "name": "Guest", "active": false, "transform": { "position": [3, 0, 4] }, "components": [
        { "type": "VIPCharacter" }, { "type": "NavigationAgent" } ] })");
  const auto camera = Find<DragCameraController>();
  const float damping = camera->GetZoomDamping();
  const auto guest =
      engine::GetService<engine::Scenes>().FindComponent<VIPCharacter>(engine::Inactive::Include);
  guest->GetSceneObject()->SetActive(true);
  RunSeconds(2);
  EXPECT_LT(glm::distance(camera->GetFollowPosition(), guest->GetTransform()->GetPosition()), 0.1f);
  EXPECT_EQ(camera->GetComponent<engine::FollowZoom>()->width, 15);
  EXPECT_NE(camera->GetZoomDamping(), damping);
  engine::Destroy(guest->GetSceneObject());
  RunSeconds(0.2);
  EXPECT_EQ(camera->GetZoomDamping(), damping);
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
  const engine::Ref<Activity> show = Find<Activity>();
  const auto waitFor = [this](const auto& condition) {
    for (int tenth = 0; tenth < 400 && !condition(); ++tenth) {
      RunSeconds(0.1);
    }
    return condition();
  };
  EXPECT_TRUE(waitFor([&] { return fan->GetCurrentState() == Character::State::Queueing; }));
  EXPECT_FALSE(queue->IsEmpty());
  Brumbold::StoredDictionary record = queue->GetSaveData();
  EXPECT_EQ(Queue::PeopleInActivityAtStart(record), 1);
  EXPECT_TRUE(waitFor([&] { return show->IsStarted(); }));
  EXPECT_TRUE(queue->IsEmpty());
  EXPECT_TRUE(waitFor([&] { return fan->GetCurrentState() == Character::State::ExitingBuilding; }));
  EXPECT_TRUE(waitFor([&] { return fan->GetCurrentState() == Character::State::ExitingWorld; }));
  EXPECT_TRUE(show->IsBusy());
  RunSeconds(3.2);
  EXPECT_FALSE(show->IsBusy());
}

// The fan starts with their back to the target, and has to turn to it. The area in which they then
// walk about is some way off.
TEST_F(FansTest, AFanWandersWithEquipmentAndReturnsIt) {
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
  const auto hasEquipment = [&fan] {
    return fan->GetComponent<NavMeshActivityEventListener>() &&
           fan->GetSceneObject()->GetChild(0)->GetChildCount() == 1;
  };
  for (int tenth = 0; tenth < 50 && !range->IsStarted(); ++tenth) {
    RunSeconds(0.1);
  }
  ASSERT_TRUE(range->IsStarted());
  EXPECT_TRUE(hasEquipment());
  EXPECT_FLOAT_EQ(fan->GetAgentSpeed(), 2 * 2 * range->GetSpeedMultiplier());
  RunSeconds(0.45, 0.02);
  EXPECT_LT(fan->GetTransform()->GetForward().z, -0.9f);
  const glm::vec3 start = fan->GetTransform()->GetPosition();
  RunSeconds(1.5);
  EXPECT_GT(glm::distance(fan->GetTransform()->GetPosition(), start), 1);

  range->EndActivity();
  RunSeconds(0.1);
  EXPECT_FLOAT_EQ(fan->GetAgentSpeed(), 2);
  EXPECT_EQ(fan->GetSceneObject()->GetChild(0)->GetChildCount(), 0);
  EXPECT_TRUE(range->IsBusy());
  RunSeconds(3.1);
  EXPECT_FALSE(range->IsBusy());
  EXPECT_FALSE(hasEquipment());
}

TEST_F(FansTest, MetersFollowTheirOwnersAndFaceTheCamera) {
  Start(stand, R"(, { "template": "world/stadium_camera", "name": "Camera" },
      { "name": "Stop", "transform": { "position": [3, 0, 4] }, "children": [
        { "template": "world/meter", "name": "One", "transform": { "position": [0, 2, 0] } },
        { "template": "world/meter", "name": "Two", "transform": { "position": [0, 3, 0] } } ] })");
  const engine::Ref<ProgressMeterParent> parent = Find<ProgressMeterParent>();
  ASSERT_TRUE(parent);
  ASSERT_EQ(parent->GetMeters().size(), 2);
  const engine::Ref<ProgressMeter> meter = *parent->GetMeters().begin();
  EXPECT_FALSE(meter->GetSceneObject()->IsActiveSelf());
  for (const auto& [set, shown] : {std::pair{0.01f, 0.0f},
                                   {0.5f, 0.5f},
                                   {0.515f, 0.5f},
                                   {0.94f, 0.94f},
                                   {0.95f, 0.95f},
                                   {0.0f, 0.0f}}) {
    meter->SetProgress(set);
    EXPECT_FLOAT_EQ(meter->GetProgress(), shown);
  }
  const auto stop = engine::GetService<engine::Scenes>().FindActiveObject("Stop");
  stop->GetTransform()->SetPosition({-5, 0, 1});
  RunSeconds(0.1);
  EXPECT_FLOAT_EQ(meter->GetTransform()->GetPosition().x, -5);

  parent->OnInitialise(Find<IdleGame>());
  EXPECT_LT(glm::distance(meter->GetTransform()->GetForward(),
                          engine::Camera::GetMain()->GetTransform()->GetForward()),
            1e-3f);
  engine::Destroy(meter->GetSceneObject());
  RunSeconds(0.1);
  EXPECT_EQ(parent->GetMeters().size(), 1);
}

}  // namespace FansTests
}  // namespace Game
