#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/base/event.h"
#include "engine/camera_rig/virtual_camera.h"
#include "engine/world/particle_system.h"
#include "game/idle/scene_controllers.h"
#include "game/stadium/buildings/building_exit.h"
#include "game/stadium/buildings/decoration_level.h"
#include "game/stadium/buildings/fan.h"

namespace Game {

class Activity;
class BuildingsController;
class Queue;
class Takings;

// Areas change from Locked to Built at once, because this game has no construction time.
enum class BuildingState { Locked, Building, Built };
ENGINE_ENUMERATION(BuildingState, Locked, Building, Built);

// One area of the stadium. Shows whether the area is open and what has been bought for it, and
// contains the queues and activities for the fans.
class Building : public engine::Component, public IBuilding {
 public:
  static void Describe(engine::TypeBuilder<Building>& type);

  virtual void Setup(const engine::Ref<BuildingsController>& controller);
  // Shows the current state of the area. A built area can be locked again after the player has
  // moved to another stadium.
  virtual void RefreshMetadata();
  virtual void SetLevels();
  // Finds the activities, queues and exit again. Call this after the building's child objects have
  // changed.
  virtual void GetComponents();

  const engine::Ref<BuildingsController>& GetBuildingsController() const { return controller_; }
  IdleGame& GetGame() const;
  bool IsInitialised() const;

  AreaId GetAreaId() const override { return areaId_; }
  const std::string& GetAreaName() const { return areaName_; }
  // The area's name without a number such as "_01", for texts that several areas share.
  std::string GetAreaIdForLoc() const;
  AreaClass GetAreaClass() const { return areaClass_; }
  DepartmentId GetDepartmentId() const { return departmentId_; }
  const std::vector<std::string>& GetUpgrades() const { return upgrades_; }
  BuildingState GetBuildState() const { return state_; }
  bool IsBuilt() const override { return state_ == BuildingState::Built; }
  double GetUnlockCost() const { return unlockCost_; }
  void SetUnlockCost(double cost) { unlockCost_ = cost; }
  // Empty before Setup.
  std::string GetLocalisedName() const;

  // The area's values in the economy, including the effects of its upgrades.
  double GetProcessingCapacity() const;
  double GetProcessingRate() const;
  double GetProductValue() const;
  // A value whose meaning depends on the kind of area. For a stand, it is the number of seats.
  double GetMisc() const;
  float GetPercentageOfCompletedUpgrades() const;

  engine::Ref<engine::SceneObject> GetBuildingObject() const override { return GetSceneObject(); }
  void PlayUnlockEffect() override;
  const engine::Ref<engine::ParticleSystem>& GetUnlockParticles() const {
    return unlockedParticles_;
  }
  // Call this when the building's menu opens or closes. While the menu is open, the building's own
  // camera shows the building. Returns false if the building has no camera.
  bool ToggleMenuOpened(bool opened) override;

  // Returns the queue with the most room, or a random one if all are full. Empty if there are no
  // queues.
  virtual engine::Ref<Queue> GetAvaliableQueue() const;
  // Returns a free activity for the next fan in `sourceQueue`. Empty if all activities are busy.
  engine::Ref<Activity> GetNextAvailableActivity(const engine::Ref<Queue>& sourceQueue) const;
  engine::Ref<Queue> GetLinkedQueue(const engine::Ref<Activity>& activity) const;
  // Adds the handler to all queues of the building.
  void AddWaitDoneHandler(const WaitDoneHandler& handler);
  const std::vector<engine::Ref<Queue>>& GetQueues() const { return queues_; }
  const std::vector<engine::Ref<Activity>>& GetActivities() const { return activities_; }
  int GetTotalActivities() const;
  int GetAvailableActivities() const;
  // Removes all fans from the queues and activities.
  virtual void ResetQueuesAndActivities();

  // The building's activities call these functions when they start and end.
  void ActivityStarted();
  void ActivityEnded();
  int GetActiveActivities() const { return activeActivities_; }
  // How many seconds an activity takes.
  float GetProcessingSpeed() const;
  // Replaces the duration of all activities.
  void SetActivityDurationOverride(float seconds) { overrideDuration_ = seconds; }
  void ClearActivityDurationOverride() { overrideDuration_.reset(); }
  const std::optional<float>& GetOverrideDuration() const { return overrideDuration_; }
  void RefreshActivitiesSpeedMultiplier();

  bool HasExit() const { return static_cast<bool>(exit_); }
  glm::vec3 GetExitPosition() const;
  glm::quat GetExitRotation() const;

  // Saves the fans in queues and activities, and the money that waits to be collected. Load only
  // restores the money.
  void Save();
  void Load();
  // Loads the money that waits to be collected in the current world.
  void LoadTakings();

 private:
  // Returns nullptr unless the building earns money itself, like a store or vendor.
  virtual Takings* FindTakings() { return nullptr; }
  std::string GetDataKey() const;
  void ShowState();
  void SaveBuiltFlag();
  void PlayUpgradeParticles(const std::string& upgradeId);
  void RefreshSign();

  // Set in data files.
  AreaId areaId_ = noArea;
  std::vector<DecorationLevel> decorationLevels_;
  engine::Ref<engine::SceneObject> builtParent_;
  // The empty lot that is shown while the area is locked.
  engine::Ref<engine::SceneObject> lockedParent_;
  engine::Ref<engine::SceneObject> constructionParent_;
  engine::Ref<engine::ParticleSystem> unlockedParticles_;
  engine::Ref<engine::Animator> animator_;

  // Shows the building while its menu is open.
  engine::Ref<engine::VirtualCamera> uiCamera_;
  engine::Ref<BuildingsController> controller_;
  std::string areaName_;
  AreaClass areaClass_ = AreaClass::Area_Stand;
  DepartmentId departmentId_ = DepartmentId::None;
  std::vector<std::string> upgrades_;
  double unlockCost_ = 0;
  BuildingState state_ = BuildingState::Locked;

  std::vector<engine::Ref<Activity>> activities_;
  std::vector<engine::Ref<Queue>> queues_;
  engine::Ref<BuildingExit> exit_;
  int activeActivities_ = 0;
  std::optional<float> overrideDuration_;

  engine::Subscription language_;
  engine::Subscription upgradeLevels_;
};

}  // namespace Game
