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

enum class BuildingState { Locked, Building, Built };
ENGINE_ENUMERATION(BuildingState, Locked, Building, Built);

// Stands for one area of the stadium. It shows whether the area is open and what has been bought
// for it, and has the queues and activities that fans find there.
//
// An area is built the moment it is unlocked. The state is worked out anew at each refresh, so that
// another world shows its own.
class Building : public engine::Component, public IBuilding {
 public:
  static void Describe(engine::TypeBuilder<Building>& type);

  virtual void Setup(const engine::Ref<BuildingsController>& controller);
  virtual void RefreshMetadata();
  virtual void SetLevels();
  // What is below the building has changed.
  virtual void GetComponents();

  const engine::Ref<BuildingsController>& GetBuildingsController() const { return controller_; }
  IdleGame& GetGame() const;
  bool IsInitialised() const;

  AreaId GetAreaId() const override { return areaId_; }
  const std::string& GetAreaName() const { return areaName_; }
  // The same without a number at its end, for texts that several areas share.
  std::string GetAreaIdForLoc() const;
  AreaClass GetAreaClass() const { return areaClass_; }
  DepartmentId GetDepartmentId() const { return departmentId_; }
  const std::vector<std::string>& GetUpgrades() const { return upgrades_; }
  BuildingState GetBuildState() const { return state_; }
  bool IsBuilt() const override { return state_ == BuildingState::Built; }
  double GetUnlockCost() const { return unlockCost_; }
  void SetUnlockCost(double cost) { unlockCost_ = cost; }
  // None before the set-up.
  std::string GetLocalisedName() const;

  // Of the area, as its upgrades have it now.
  double GetProcessingCapacity() const;
  double GetProcessingRate() const;
  double GetProductValue() const;
  // Of a stand: its seats.
  double GetMisc() const;
  float GetPercentageOfCompletedUpgrades() const;

  engine::Ref<engine::SceneObject> GetBuildingObject() const override { return GetSceneObject(); }
  void PlayUnlockEffect() override;
  void RiseAfter(float seconds) override;
  const engine::Ref<engine::ParticleSystem>& GetUnlockParticles() const {
    return unlockedParticles_;
  }
  // Looks at the building while its menu is open. False when it has no camera of its own.
  bool ToggleMenuOpened(bool opened) override;

  // The queue with the most room; when all are full, any of them. Empty without queues.
  virtual engine::Ref<Queue> GetAvaliableQueue() const;
  // Where to go from the head of that queue. Empty when everything is taken.
  engine::Ref<Activity> GetNextAvailableActivity(const engine::Ref<Queue>& sourceQueue) const;
  engine::Ref<Queue> GetLinkedQueue(const engine::Ref<Activity>& activity) const;
  // Of all its queues.
  void AddWaitDoneHandler(const WaitDoneHandler& handler);
  const std::vector<engine::Ref<Queue>>& GetQueues() const { return queues_; }
  const std::vector<engine::Ref<Activity>>& GetActivities() const { return activities_; }
  int GetTotalActivities() const;
  int GetAvailableActivities() const;
  // Nobody stands or plays here any more.
  virtual void ResetQueuesAndActivities();

  // Called by the activities.
  void ActivityStarted();
  void ActivityEnded();
  int GetActiveActivities() const { return activeActivities_; }
  // Seconds of one round of an activity.
  float GetProcessingSpeed() const;
  // In place of every activity's own duration.
  void SetActivityDurationOverride(float seconds) { overrideDuration_ = seconds; }
  void ClearActivityDurationOverride() { overrideDuration_.reset(); }
  const std::optional<float>& GetOverrideDuration() const { return overrideDuration_; }
  void RefreshActivitiesSpeedMultiplier();

  bool HasExit() const { return static_cast<bool>(exit_); }
  glm::vec3 GetExitPosition() const;
  glm::quat GetExitRotation() const;

  // Who stands in the queues and takes part in the activities, and what waits to be collected.
  void Save();
  void Load();

 private:
  // Of a building that earns by itself.
  virtual Takings* FindTakings() { return nullptr; }
  std::string GetDataKey() const;
  void PlayUpgradeParticles(const std::string& upgradeId);
  void RefreshSign();
  void Rise();

  // Authored.
  AreaId areaId_ = noArea;
  std::vector<DecorationLevel> decorationLevels_;
  engine::Ref<engine::SceneObject> builtParent_;
  // The empty lot.
  engine::Ref<engine::SceneObject> lockedParent_;
  engine::Ref<engine::SceneObject> constructionParent_;
  engine::Ref<engine::ParticleSystem> unlockedParticles_;
  engine::Ref<engine::Animator> animator_;

  // Looks at the building while its menu is open.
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
