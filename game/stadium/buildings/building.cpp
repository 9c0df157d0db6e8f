/*
 * Connects one area of the game's economy with its building in the scene. Setup looks up the area,
 * collects the activities and queues below the building's object and gives them a reference to it.
 * RefreshMetadata then shows the building as locked or built and applies levels and queue sizes.
 * Fans are directed by GetAvaliableQueue and GetNextAvailableActivity, while running activities
 * report back through ActivityStarted and ActivityEnded, which drive the building's animation.
 * Save and Load pass records to the queues and activities by their keys. Setup must come before
 * the methods that use GetGame, because that dereferences controller_.
 */
#include "game/stadium/buildings/building.h"

#include <algorithm>

#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/save/saved_containers.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"
#include "game/idle/idle_game.h"
#include "game/idle/settings.h"
#include "game/stadium/buildings/activity.h"
#include "game/stadium/buildings/buildings_controller.h"
#include "game/stadium/buildings/queue.h"
#include "game/stadium/buildings/sign.h"
#include "game/stadium/buildings/takings.h"

namespace Game {

namespace {

constexpr const char* activitiesKey = "Activities";
constexpr const char* queuesKey = "Queues";
constexpr const char* activeParameter = "on";

// A component counts as inactive if it is missing, or if its object or any parent is hidden, for
// example inside a decoration level that isn't shown.
template <typename TComponent>
bool IsActive(const engine::Ref<TComponent>& component) {
  return component && component->GetSceneObject()->IsActiveInHierarchy();
}

// Passes each queue or activity its own record from the building's saved data. `part` selects the
// records of the queues or those of the activities.
template <typename TComponent>
void LoadComponents(Brumbold::StoredDictionary& document, const char* part,
                    const std::vector<engine::Ref<TComponent>>& components) {
  const auto found = document.find(part);
  const std::shared_ptr<Brumbold::StoredDictionary> records =
      found != document.end() ? found->second.FindContainer<Brumbold::StoredDictionary>() : nullptr;
  if (records == nullptr) {
    return;
  }
  for (const engine::Ref<TComponent>& component : components) {
    const std::string key = component->GetIdKey();
    // A component without a record, such as one added after the game was saved, keeps the state it
    // has.
    if (const auto record = records->find(key); record != records->end()) {
      component->Load(record->second.FindContainer<Brumbold::StoredDictionary>());
    }
  }
}

}  // namespace

void Building::Describe(engine::TypeBuilder<Building>& type) {
  type.Base<engine::Component>();
  type.Base<IBuilding>();
  ENGINE_MEMBERS(Building, areaId_, decorationLevels_, builtParent_, lockedParent_,
                 constructionParent_, unlockedParticles_);
  type.Member("Controller", &Building::animator_);
}
ENGINE_REGISTER_TYPE(Building);
ENGINE_REGISTER_TYPE(BuildingExit);

IdleGame& Building::GetGame() const {
  return *controller_->GetGame();
}

// GetGame dereferences both pointers without a test, so code that may run before Setup has to ask
// here first, as GetLocalisedName does.
bool Building::IsInitialised() const {
  return controller_ && controller_->GetGame();
}

void Building::Setup(const engine::Ref<BuildingsController>& controller) {
  controller_ = controller;
  IdleGame& game = GetGame();
  areaName_ = engine::GetEnumerationName(areaId_);
  upgrades_ = game.areaValues->GetAreaUpgrades(areaId_);
  const engine::Ref<MetaDataStorageIdleAreasController>& area = game.tuning->GetArea(areaId_);
  departmentId_ = area->GetDepartment();
  areaClass_ = area->areaClass;

  uiCamera_ =
      GetSceneObject()->GetComponentInChildren<engine::VirtualCamera>(engine::Inactive::Include);
  // The loops below go through the lists that this call fills.
  GetComponents();
  // An animator chosen in the data files comes first. There may still be none after this, so later
  // uses test for it.
  if (!animator_) {
    animator_ = GetComponent<engine::Animator>();
  }
  for (const engine::Ref<Activity>& activity : activities_) {
    activity->Setup(this);
  }
  for (const engine::Ref<Queue>& queue : queues_) {
    queue->SetUp(this);
  }
  // Fans wait in their queue until an activity is free.
  AddWaitDoneHandler([this](const engine::Ref<Queue>& queue, const FanReference&) {
    return static_cast<bool>(GetNextAvailableActivity(queue));
  });
  // Prepare the decorations before RefreshMetadata, which shows their levels through SetLevels.
  for (const DecorationLevel& decoration : decorationLevels_) {
    decoration.Prepare();
  }

  RefreshMetadata();
  if (const auto sign = GetSceneObject()->GetComponentInChildren<Sign>(engine::Inactive::Include)) {
    sign->GetSceneObject()->SetActive(true);
  }
  RefreshSign();
  language_ = game.settings->LanguageHasChanged().Subscribe([this] { RefreshSign(); });
  // Deactivate the building's own camera until its menu opens.
  ToggleMenuOpened(false);
  upgradeLevels_ = game.areaUpgrades->AreaUpgradeHasChangedLevel().Subscribe(
      [this](const std::string& upgradeId, const std::string& areaId, int) {
        // The event reports upgrades of other areas too.
        if (areaId == areaName_) {
          PlayUpgradeParticles(upgradeId);
        }
      });
}

// Reads the area's state from the game each time, so it can be called again after a change. A
// locked building stops after ShowState and keeps its decoration levels and queue sizes as they
// were.
void Building::RefreshMetadata() {
  IdleGame& game = GetGame();
  const bool unlocked = game.areas->GetAreaUnlocked(areaId_);
  state_ = unlocked ? BuildingState::Built : BuildingState::Locked;
  ShowState();
  if (!unlocked) {
    return;
  }
  SaveBuiltFlag();
  SetLevels();
  // This has to follow SetLevels, which collects queues_ again.
  for (const engine::Ref<Queue>& queue : queues_) {
    queue->SetSize(game.areaValues->GetAreaQueueSize(areaId_));
  }
}

void Building::ShowState() {
  // Areas open at once, so the construction site is never shown.
  if (constructionParent_) {
    constructionParent_->SetActive(false);
  }
  if (builtParent_) {
    builtParent_->SetActive(IsBuilt());
  }
  if (lockedParent_) {
    lockedParent_->SetActive(!IsBuilt());
  }
}

// For an area named "Gym_01" in world 2, the key is "Gym_01_world2_built".
void Building::SaveBuiltFlag() {
  IdleGame& game = GetGame();
  // Nothing reads this value, but it is part of the format of saved games.
  game.GetSaveGameManager().SetBoolean(
      areaName_ + "_world" + std::to_string(game.worlds->GetWorld()) + "_built", true);
}

// Several decorations may belong to the same upgrade, and each of them is set to its level. An
// upgrade without a decoration changes nothing here.
void Building::SetLevels() {
  for (const std::string& upgradeId : upgrades_) {
    for (const DecorationLevel& decoration : decorationLevels_) {
      if (decoration.IsForUpgrade(upgradeId)) {
        decoration.Show(GetGame().areaValues->GetUpgradeVisualLevel(areaId_, upgradeId));
      }
    }
  }
  // The building's exit may belong to a level that has just become visible. Call GetComponents
  // again, because it can't find a hidden exit.
  GetComponents();
}

void Building::PlayUpgradeParticles(const std::string& upgradeId) {
  const int level = GetGame().areaValues->GetUpgradeVisualLevel(areaId_, upgradeId);
  if (level < 1) {
    return;
  }
  // Visual levels count from 1, so level 3 uses buildingLevels[2]. Level 0 has returned above,
  // because -1 would turn into a huge unsigned index.
  const auto index = static_cast<std::size_t>(level - 1);
  for (const DecorationLevel& decoration : decorationLevels_) {
    // An upgrade can have more levels than the decoration has stages. Then no particles play.
    if (decoration.IsForUpgrade(upgradeId) && index < decoration.buildingLevels.size()) {
      decoration.buildingLevels[index].PlayUpgradeParticle();
    }
  }
}

void Building::GetComponents() {
  const engine::Ref<engine::SceneObject>& object = GetSceneObject();
  // Hidden activities and queues are collected too, so that Setup also reaches those that become
  // visible later. Code that picks one for a fan therefore has to check IsActive.
  activities_ = object->GetComponentsInChildren<Activity>(engine::Inactive::Include);
  queues_ = object->GetComponentsInChildren<Queue>(engine::Inactive::Include);
  exit_ = object->GetComponentInChildren<BuildingExit>();
}

// "Gym_07" becomes "Gym", but "Gym_14" stays as it is. The number is removed wherever it stands in
// the name, not just at the end.
std::string Building::GetAreaIdForLoc() const {
  // Remove the numbers from "_01" to "_13".
  constexpr int maxNumber = 13;
  std::string name = areaName_;
  for (int number = 1; number <= maxNumber; ++number) {
    const std::string suffix = (number < 10 ? "_0" : "_") + std::to_string(number);
    name = engine::Replace(name, suffix, "");
  }
  return name;
}

std::string Building::GetLocalisedName() const {
  return IsInitialised() ? GetGame().Localise(areaName_, "buildings") : std::string();
}

void Building::RefreshSign() {
  if (const auto sign = GetSceneObject()->GetComponentInChildren<Sign>(engine::Inactive::Include)) {
    sign->Refresh(GetLocalisedName());
  }
}

double Building::GetProcessingCapacity() const {
  return GetGame().areaValues->GetAreaCapacity(areaId_);
}

double Building::GetProcessingRate() const {
  return GetGame().areaValues->GetAreaProcessingRate(areaId_);
}

double Building::GetProductValue() const {
  return GetGame().areaValues->GetAreaProductValue(areaId_);
}

double Building::GetMisc() const {
  return GetGame().areaValues->GetAreaTotalMisc(areaId_);
}

float Building::GetPercentageOfCompletedUpgrades() const {
  return GetGame().areaValues->GetAreaUpgradeCompletionPercentage(areaId_);
}

void Building::PlayUnlockEffect() {
  if (unlockedParticles_) {
    unlockedParticles_->Play();
  }
}

bool Building::ToggleMenuOpened(bool opened) {
  if (uiCamera_) {
    uiCamera_->GetSceneObject()->SetActive(opened);
  }
  // Tells the caller whether the building has a camera of its own, not whether the menu is open.
  return static_cast<bool>(uiCamera_);
}

engine::Ref<Queue> Building::GetAvaliableQueue() const {
  engine::Ref<Queue> best;
  int maxSpaces = 0;
  std::vector<engine::Ref<Queue>> active;
  for (const engine::Ref<Queue>& queue : queues_) {
    if (IsActive(queue)) {
      active.push_back(queue);
      // A full queue never passes this test, because maxSpaces starts at 0. On a tie the earlier
      // queue stays: with 2, 5 and 5 spaces, the second queue is chosen.
      if (queue->GetSpaces() > maxSpaces) {
        best = queue;
        maxSpaces = queue->GetSpaces();
      }
    }
  }
  if (best) {
    return best;
  }
  // All queues are full, but the fan may get a place by the time they arrive.
  return Brumbold::ExtensionMethods::Random(active);
}

engine::Ref<Activity> Building::GetNextAvailableActivity(
    const engine::Ref<Queue>& sourceQueue) const {
  const engine::Ref<Activity> linked =
      sourceQueue ? sourceQueue->GetLinkedActivity() : engine::Ref<Activity>();
  // A busy linked activity still counts, because the fan can wait for it. A hidden one doesn't, so
  // its fans are treated as having no activity of their own.
  const bool hasLinked = IsActive(linked);
  if (hasLinked && !linked->IsBusy()) {
    return linked;
  }
  std::vector<engine::Ref<Activity>> available;
  for (const engine::Ref<Activity>& activity : activities_) {
    if (!IsActive(activity) || activity->IsBusy()) {
      continue;
    }
    // Fans who can still wait for their own activity leave this one to the fans in its queue. Fans
    // without an activity of their own take any, because they might never get one otherwise.
    if (hasLinked) {
      const engine::Ref<Queue> ownQueue = GetLinkedQueue(activity);
      // An activity that has no active queue of its own, or an empty one, is open to fans from
      // other queues.
      if (ownQueue && !ownQueue->IsEmpty()) {
        continue;
      }
    }
    available.push_back(activity);
  }
  // Random returns nothing if the list is empty.
  return Brumbold::ExtensionMethods::Random(available);
}

engine::Ref<Queue> Building::GetLinkedQueue(const engine::Ref<Activity>& activity) const {
  const auto found = std::ranges::find_if(queues_, [&activity](const engine::Ref<Queue>& queue) {
    // Hidden queues are skipped, so they can't keep an activity reserved for themselves.
    return IsActive(queue) && queue->GetLinkedActivity() == activity;
  });
  return found != queues_.end() ? *found : engine::Ref<Queue>();
}

// Reaches the queues that are in the list at this moment. A queue that is collected later doesn't
// get the handler.
void Building::AddWaitDoneHandler(const WaitDoneHandler& handler) {
  for (const engine::Ref<Queue>& queue : queues_) {
    queue->AddWaitDoneHandler(handler);
  }
}

int Building::GetTotalActivities() const {
  return static_cast<int>(std::ranges::count_if(activities_, IsActive<Activity>));
}

int Building::GetAvailableActivities() const {
  return static_cast<int>(
      std::ranges::count_if(activities_, [](const engine::Ref<Activity>& activity) {
        return IsActive(activity) && !activity->IsBusy();
      }));
}

void Building::ResetQueuesAndActivities() {
  // Collect the components again first, so that those added since the last time are reset too.
  GetComponents();
  for (const engine::Ref<Queue>& queue : queues_) {
    queue->Reset();
  }
  for (const engine::Ref<Activity>& activity : activities_) {
    activity->Reset();
  }
}

void Building::LoadTakings() {
  if (Takings* const takings = FindTakings()) {
    takings->Load(GetGame(), areaName_);
  }
}

void Building::ActivityStarted() {
  // Activities can overlap, so they are counted. If two are running and one ends, the count falls
  // to 1 and the animation stays on.
  ++activeActivities_;
  if (animator_) {
    animator_->SetBool(activeParameter, true);
  }
}

void Building::ActivityEnded() {
  // An end without a matching start must not push the count below 0. From -1, two starts would
  // only give 1, and the first end would switch the animation off while the other activity is
  // still running.
  activeActivities_ = std::max(activeActivities_ - 1, 0);
  if (animator_) {
    animator_->SetBool(activeParameter, activeActivities_ > 0);
  }
}

// Returns the processing rate unchanged, and Activity uses it as the length of a run. A rate of 20
// makes an activity last 20 seconds before any speed-up, so a higher value means slower service.
float Building::GetProcessingSpeed() const {
  return static_cast<float>(GetProcessingRate());
}

void Building::RefreshActivitiesSpeedMultiplier() {
  for (const engine::Ref<Activity>& activity : activities_) {
    // Hidden activities can be left out, because StartActivity sets the speed of the fans'
    // animations itself.
    if (IsActive(activity)) {
      activity->RefreshSpeedMultiplier();
    }
  }
}

glm::vec3 Building::GetExitPosition() const {
  // Without an exit, this is the origin of the world and not a useful place. Ask HasExit first, as
  // AnimatorActivity::GotoExit does.
  return exit_ ? exit_->GetTransform()->GetPosition() : glm::vec3(0);
}

glm::quat Building::GetExitRotation() const {
  return exit_ ? exit_->GetTransform()->GetRotation() : engine::noRotation;
}

// The number of the world is part of the key, so the same area has separate data in each world.
// "Gym_01" in world 2 gives "BuildingData_2_Gym_01". Changing the format would make existing saved
// data unreachable.
std::string Building::GetDataKey() const {
  return "BuildingData_" + std::to_string(GetGame().worlds->GetWorld()) + "_" + areaName_;
}

void Building::Save() {
  // The takings are stored apart from the document built below, and not every building has them.
  if (const Takings* const takings = FindTakings()) {
    takings->Save(GetGame(), areaName_);
  }
  Brumbold::StoredDictionary activities;
  for (const engine::Ref<Activity>& activity : activities_) {
    // Activities that haven't started get no record, so fans who are still gathering for one
    // aren't saved with it.
    if (activity && activity->IsStarted()) {
      activities[activity->GetIdKey()] = activity->GetSaveData();
    }
  }
  Brumbold::StoredDictionary queues;
  for (const engine::Ref<Queue>& queue : queues_) {
    if (queue) {
      // Queues are saved under their own keys, whether or not they are visible.
      queues[queue->GetIdKey()] = queue->GetSaveData();
    }
  }
  const auto document = std::make_shared<Brumbold::StoredDictionary>();
  (*document)[activitiesKey] = std::move(activities);
  (*document)[queuesKey] = std::move(queues);
  GetGame().GetSaveGameManager().SetDictionary(GetDataKey(), document);
}

void Building::Load() {
  // Load the takings before the test below, because they don't depend on the building's own
  // document and must also come back when that is absent.
  LoadTakings();
  Brumbold::SaveGameManager& saves = GetGame().GetSaveGameManager();
  if (!saves.HasKey(GetDataKey())) {
    return;
  }
  // Ignore the building's saved data if it is damaged.
  auto document = Brumbold::ReadOrDefault(Brumbold::StoredDictionary(), [&] {
    return *saves.GetDictionary<std::string, Brumbold::StoredValue>(GetDataKey());
  });
  // Records are matched by key to the components collected so far, so Setup must have filled both
  // lists by now.
  LoadComponents(document, activitiesKey, activities_);
  LoadComponents(document, queuesKey, queues_);
}

}  // namespace Game
