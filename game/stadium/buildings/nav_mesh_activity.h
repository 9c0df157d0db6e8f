#pragma once

#include <string>
#include <vector>

#include "engine/world/collider.h"
#include "game/stadium/buildings/activity.h"

namespace Game {

// What a fan carries during an activity.
struct Equipment {
  static void Describe(engine::TypeBuilder<Equipment>& type);

  engine::Ref<engine::SceneObject> itemPrefab;
  // The name of the part of his figure that it hangs on.
  std::string parentTransform;
  // Of a part below that one; empty for the part itself.
  std::string childTransformName;
};

// Something that a fan uses on a target.
class Weapon : public engine::Component {
 public:
  ENGINE_BASES(Weapon, engine::Component);

  // The template of whoever carries it.
  void SetParentPrefab(const engine::Ref<engine::SceneObject>& prefab) { parentPrefab_ = prefab; }
  const engine::Ref<engine::SceneObject>& GetParentPrefab() const { return parentPrefab_; }
  virtual void Fire() = 0;

 private:
  engine::Ref<engine::SceneObject> parentPrefab_;
};

// On a fan during the activity, so that the events of clips with kit have somebody who hears them.
class NavMeshActivityEventListener final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<NavMeshActivityEventListener>& type);

 private:
  void Ignore() {}
};

// Fans walk about an area with their kit, and stop at places of their own choice, where they turn
// to a target if they stand in front of one.
class NavMeshActivity final : public Activity {
 public:
  static void Describe(engine::TypeBuilder<NavMeshActivity>& type);

  void Reset() override;
  engine::Ref<engine::Transform> CharacterEngaged(const FanReference& fan) override;
  void StartActivity() override;
  void EndActivity() override;
  void RefreshSpeedMultiplier() override;

 protected:
  void UpdateActivity() override;
  void OnBecomeAvailable() override;

 private:
  // One of the fans, and his present stop.
  struct Wanderer {
    FanReference fan;
    // Before the activity.
    float agentSpeed = 0;
    float time = 0;
    float pauseTime = 0;
    bool fired = false;
  };

  void BeginStop(Wanderer& wanderer) const;
  void UpdateStop(Wanderer& wanderer) const;
  void GoElsewhere(Wanderer& wanderer) const;
  engine::Ref<engine::Transform> FindTarget(const Wanderer& wanderer) const;
  void AddKit(const FanReference& fan);
  void RemoveKit();

  // The parameter that his animator has set meanwhile, and the trigger of each stop.
  std::string animatorState_;
  std::string stopTrigger_;
  float minStopDelay_ = 0;
  float stopDelay_ = 2;
  float walkSpeedMultiplier_ = 1;
  engine::Ref<engine::BoxCollider> movementArea_;
  std::vector<engine::Ref<engine::Transform>> targets_;
  std::vector<Equipment> equipment_;

  std::vector<Wanderer> wanderers_;
  std::vector<engine::Ref<engine::SceneObject>> addedKit_;
};

}  // namespace Game
