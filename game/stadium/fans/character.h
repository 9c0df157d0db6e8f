#pragma once

#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/navigation/navigation_agent.h"
#include "engine/paths/spline_path.h"
#include "engine/world/renderer.h"
#include "game/stadium/buildings/buildings_controller.h"
#include "game/stadium/buildings/progress_meter.h"
#include "template/widgets/pool.h"

namespace Game {

// A fan, who visits several areas of the stadium and then leaves. In each area, they queue and take
// part in an activity.
//
// Fans come from a pool. Call Setup after taking a fan from it.
class Character : public engine::Component, public IFan, public Template::IPooledObject {
 public:
  static void Describe(engine::TypeBuilder<Character>& type);

  enum class State {
    Idle,
    ReachingQueue,
    Queueing,
    Engaging,
    Training,
    ExitingBuilding,
    ExitingWorld,
    AbandoningWorld
  };

  // If loadData is set, the fan continues from the saved state. Otherwise, they join initialQueue
  // or, if that is null, look for a building.
  void Setup(const engine::Ref<BuildingsController>& buildings,
             const engine::Ref<Queue>& initialQueue = nullptr,
             const engine::Ref<Activity>& startingActivity = nullptr,
             Brumbold::StoredDictionary* loadData = nullptr);

  const engine::Ref<BuildingsController>& GetBuildingsController() const { return buildings_; }
  // Sets the controller, and forgets which areas the fan has visited.
  void SetBuildingsController(const engine::Ref<BuildingsController>& buildings);

  State GetCurrentState() const { return state_; }
  void SetCurrentState(State state) { state_ = state; }
  const engine::Ref<Queue>& GetTargetQueue() const { return targetQueue_; }
  // Only remembers the queue. Call JoinQueue to line up.
  void SetTargetQueue(const engine::Ref<Queue>& queue) { targetQueue_ = queue; }
  const engine::Ref<IWorldExit>& GetTargetExit() const { return targetExit_; }
  void SetTargetExit(const engine::Ref<IWorldExit>& exit) { targetExit_ = exit; }
  const std::vector<AreaId>& GetAreasToVisit() const { return areasToVisit_; }
  void SetAreasToVisit(std::vector<AreaId> areas) { areasToVisit_ = std::move(areas); }
  const std::vector<AreaId>& GetAreasVisited() const { return areasVisited_; }
  int GetAreasCompleted() const { return static_cast<int>(areasVisited_.size()); }
  const engine::Ref<ProgressMeter>& GetProgressMeter() const { return progressMeter_; }

  virtual std::vector<AreaId> GetActivityList() const { return {}; }
  virtual void SearchNextBuilding();
  virtual void JoinQueue(const engine::Ref<Queue>& queue);
  void EngageInActivity(const engine::Ref<Activity>& activity);
  void JoinWorldExit();
  void AbandonQueue();
  void SetIdle();
  // Makes the fan walk along the path. SetDestination has no effect until the fan reaches the end
  // of the path.
  void SetPath(const engine::Ref<engine::SplinePath>& path);

  // Sets the fan's own multiplier. The walking speed is the speed from the prefab, times this
  // multiplier, times the speed upgrade for all fans.
  void SetAgentSpeedMultiplier(float multiplier);
  bool IsAgentActive() const { return !agent_->isStopped; }
  void ResetAgentPosition(const glm::vec3& position);
  void SelfDestroy(float seconds);
  bool IsSelfDestroying() const { return selfDestroying_; }
  double GetProductProcessedEarnings() const { return productEarnings_; }
  void SetInteger(std::string_view parameter, int value);
  // Does nothing. Meant for logging what a single fan does, for debugging.
  void AddDebugEntry(const std::string& /*entry*/) {}

  // IVisitor
  void ShowCollectedMoney(const std::string& amount) override;
  void AddProductProcessedEarnings(double amount) override { productEarnings_ += amount; }

  // IFan
  engine::Ref<engine::SceneObject> GetFanObject() const override { return GetSceneObject(); }
  void SetFanParent(const engine::Ref<engine::SceneObject>& parent) override;
  void SetDestination(const glm::vec3& target, const glm::quat& heading) override;
  void StepToDestination(const glm::vec3& target, const glm::quat& heading) override;
  bool IsInPosition() const override { return inPosition_; }
  bool GetHasReachedTheDestination() const override;
  void QueueJoined(const engine::Ref<Queue>& queue) override;
  void QueueNotJoined(const engine::Ref<Queue>& queue) override;
  void FinishedWaiting(const engine::Ref<Building>& building,
                       const engine::Ref<Queue>& oldQueue) override;
  bool IsTraining() const override { return state_ == State::Training; }
  void StartActivity(const engine::Ref<Activity>& activity) override;
  void FinishedActivity(const engine::Ref<Building>& building,
                        const engine::Ref<Activity>& activity) override;
  bool GetShouldRepeatActivity() const override { return false; }
  void RepeatActivity(const engine::Ref<Activity>& activity) override {
    EngageInActivity(activity);
  }
  void OverrideActivity(const engine::Ref<Activity>& activity) override;
  void UpdateActivityProgress(float progress) override;
  void SetProgressExtraOffset(float offset) override;
  bool IsVisible() const override;
  void SetVisible(bool visible) override;
  void SetAgentActive(bool active) override;
  float GetAgentSpeed() const override { return agent_->speed; }
  void SetAgentSpeed(float speed) override { agent_->speed = speed; }
  void ResetAgentPosition() override;
  void SetBool(std::string_view parameter, bool value) override;
  void SetTrigger(std::string_view parameter) override;
  void ResetTrigger(std::string_view parameter) override;
  void SetAnimationSpeedMultiplier(float multiplier) override;
  void AddCollisionSphere() override;
  void RemoveCollisionSphere() override;
  void LeaveWorld() override { SelfDestroy(0); }
  void AddSaveData(Brumbold::StoredDictionary& output) const override;

  // IPooledObject
  void Reuse(const engine::Ref<engine::SceneObject>& prefab) override;
  void Recycle() override;
  engine::Ref<engine::Transform> GetTransform() const override { return Component::GetTransform(); }

  void OnCreated() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void Load(Brumbold::StoredDictionary& data, const engine::Ref<Activity>& targetActivity,
            const engine::Ref<Queue>& initialQueue);
  engine::Routine ExitBuilding(engine::Ref<Building> building);
  void DelayedDestroy();
  void ContinueVisit();
  void FollowPath();
  void SetDestinationOnPath();
  void UpdateWalk();
  void UpdateArrival();
  // Called in every frame while the fan is at their target.
  void ActAtTarget();
  // Called until the fan reaches their target. `hasStopped` is true if they stand still before it.
  void UpdateWayToTarget(bool hasStopped);
  // Sets the fan's speed multiplier back to 1 if they are leaving and already far away from the
  // stadium.
  void ResetSpeedWhenFarAway();
  void TurnToHeading();
  // The animator is updated once in this many frames. Fewer updates save time.
  int CalculateAnimationInterval(bool onScreen) const;
  void UpdateAnimator(bool onScreen);
  // Count the fan as active, or stop counting them.
  void AddToActiveCount();
  void RemoveFromActiveCount();

  // The renderers that SetVisible enables and disables. Set in data files.
  std::vector<engine::Ref<engine::Renderer>> toHide_;

  engine::Ref<BuildingsController> buildings_;
  engine::Ref<engine::Animator> animator_;
  engine::Ref<engine::NavigationAgent> agent_;
  engine::Ref<ProgressMeter> progressMeter_;
  float baseWalkSpeed_ = 0;

  State state_ = State::Idle;
  std::vector<AreaId> areasToVisit_;
  std::vector<AreaId> areasVisited_;
  engine::Ref<Queue> targetQueue_;
  engine::Ref<Activity> targetActivity_;
  engine::Ref<IWorldExit> targetExit_;
  double productEarnings_ = 0;
  bool selfDestroying_ = false;
  bool isCounted_ = false;

  // The destination, at the fan's current height, and the direction to face there, in degrees.
  glm::vec3 target_{0};
  float headingYRotation_ = 0;
  bool inPosition_ = false;
  engine::Ref<engine::SplinePath> splinePath_;
  float pathProgress_ = 0;

  bool isWalking_ = false;
  int animationInterval_ = 0;
  int animationPhase_ = 0;
  bool forceAnimatorUpdate_ = false;
};

ENGINE_ENUMERATION(Character::State, Idle, ReachingQueue, Queueing, Engaging, Training,
                   ExitingBuilding, ExitingWorld, AbandoningWorld);

}  // namespace Game
