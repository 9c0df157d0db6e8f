#pragma once

#include <functional>
#include <glm/gtc/quaternion.hpp>
#include <glm/vec3.hpp>
#include <string_view>

#include "framework/persistence/save/stored_value.h"
#include "game/idle/scene_controllers.h"

namespace Game {

class Activity;
class Building;
class Queue;

// A fan as the stadium's places see him: queues line him up, activities let him take part, and
// exits lead him away.
class IFan : public IVisitor {
 public:
  virtual engine::Ref<engine::SceneObject> GetFanObject() const = 0;
  // Keeps his place in the world. Empty for where all fans live.
  virtual void SetFanParent(const engine::Ref<engine::SceneObject>& parent) = 0;

  // The heading counts once he has arrived.
  virtual void SetDestination(const glm::vec3& target, const glm::quat& heading) = 0;
  // The same with a small step forward, as in a queue.
  virtual void StepToDestination(const glm::vec3& target, const glm::quat& heading) = 0;
  // Stands at his destination.
  virtual bool IsInPosition() const = 0;
  // His way has ended, wherever that was.
  virtual bool GetHasReachedTheDestination() const = 0;

  virtual void QueueJoined(const engine::Ref<Queue>& queue) = 0;
  virtual void QueueNotJoined(const engine::Ref<Queue>& queue) = 0;
  virtual void FinishedWaiting(const engine::Ref<Building>& building,
                               const engine::Ref<Queue>& oldQueue) = 0;

  // He has gone to the activity's place and waits there for its start.
  virtual bool IsTraining() const = 0;
  virtual void StartActivity(const engine::Ref<Activity>& activity) = 0;
  virtual void FinishedActivity(const engine::Ref<Building>& building,
                                const engine::Ref<Activity>& activity) = 0;
  virtual bool GetShouldRepeatActivity() const = 0;
  virtual void RepeatActivity(const engine::Ref<Activity>& activity) = 0;
  // Only someone who still queues changes his mind.
  virtual void OverrideActivity(const engine::Ref<Activity>& activity) = 0;

  virtual void UpdateActivityProgress(float progress) = 0;
  virtual void SetProgressExtraOffset(float offset) = 0;
  virtual bool IsVisible() const = 0;
  virtual void SetVisible(bool visible) = 0;

  // Off, the fan is somebody else's to move.
  virtual void SetAgentActive(bool active) = 0;
  virtual float GetAgentSpeed() const = 0;
  virtual void SetAgentSpeed(float speed) = 0;
  // Ends his way where he is.
  virtual void ResetAgentPosition() = 0;

  virtual void SetBool(std::string_view parameter, bool value) = 0;
  virtual void SetTrigger(std::string_view parameter) = 0;
  virtual void ResetTrigger(std::string_view parameter) = 0;
  virtual void SetAnimationSpeedMultiplier(float multiplier) = 0;

  // Others learn when he comes near; nothing bounces off him.
  virtual void AddCollisionSphere() = 0;
  virtual void RemoveCollisionSphere() = 0;
  // At an exit: he disappears.
  virtual void LeaveWorld() = 0;

  virtual void AddSaveData(Brumbold::StoredDictionary& output) const = 0;
};

using FanReference = engine::Ref<IFan>;

// Where the saved records of queues and activities have their fans, and how many there are.
inline constexpr const char* savedFansKey = "Characters";
int CountSavedFans(Brumbold::StoredDictionary& record);

// Whether the fan at a queue's head may go now. All are asked, and all must agree.
using WaitDoneHandler =
    std::function<bool(const engine::Ref<Queue>& queue, const FanReference& fan)>;

// Where fans leave the world.
class IWorldExit {
 public:
  virtual ~IWorldExit() = default;
  // Fans try the exits with a higher priority first.
  virtual int GetPriority() const = 0;
  // Whether the exit takes the fan.
  virtual bool Add(const FanReference& fan) = 0;
  virtual bool CanRemove(const FanReference& fan) const = 0;
  virtual bool Remove(const FanReference& fan) = 0;
};

}  // namespace Game
