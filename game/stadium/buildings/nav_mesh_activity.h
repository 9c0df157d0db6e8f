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
  // The name of the fan's body part that holds the item.
  std::string parentTransform;
  // If the item belongs on a child object of that body part, the name of this child. Otherwise
  // empty.
  std::string childTransformName;
};

// Equipment that a fan can use on a target during an activity.
class Weapon : public engine::Component {
 public:
  ENGINE_BASES(Weapon, engine::Component);

  // The prefab of the fan who carries the weapon.
  void SetParentPrefab(const engine::Ref<engine::SceneObject>& prefab) { parentPrefab_ = prefab; }
  const engine::Ref<engine::SceneObject>& GetParentPrefab() const { return parentPrefab_; }
  virtual void Fire() = 0;

 private:
  engine::Ref<engine::SceneObject> parentPrefab_;
};

// Ignores events of the fans' animation clips, such as OnFire. Added to fans during a
// NavMeshActivity, because the engine expects a handler for each event.
class NavMeshActivityEventListener final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<NavMeshActivityEventListener>& type);

 private:
  void Ignore() {}
};

// Fans walk around in an area with their equipment and stop at random places. If a fan stops in
// front of a target, they turn to it.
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
  // A fan who walks around, and the state of their current pause.
  struct Wanderer {
    FanReference fan;
    // The fan's speed before the activity.
    float agentSpeed = 0;
    // Seconds since the pause began, and its length.
    float time = 0;
    float pauseTime = 0;
    // Whether the fan has played the animation for this pause, and fired their weapon if they have
    // a target.
    bool hasActed = false;
  };

  // Chooses how long the fan's next stop will last. Its time begins when the fan has arrived.
  void PlanStop(Wanderer& wanderer) const;
  // Turns the fan to their target, if they have one, and then plays the animation for the stop.
  void UpdateStop(Wanderer& wanderer) const;
  void PlayStopAction(Wanderer& wanderer, bool hasTarget) const;
  void WalkToRandomPosition(Wanderer& wanderer) const;
  engine::Ref<engine::Transform> FindTarget(const Wanderer& wanderer) const;
  void AddKit(const FanReference& fan);
  void RemoveKit();

  // Parameters of the fans' animators. animatorState_ is true during the whole activity, and
  // stopTrigger_ is set each time a fan stops.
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
