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

// The interface through which queues, activities and exits control a fan.
class IFan : public IVisitor {
 public:
  virtual engine::Ref<engine::SceneObject> GetFanObject() const = 0;
  // Makes the fan's object a child of `parent`, without changing its position in the world. If
  // `parent` is empty, uses the common parent of all fans.
  virtual void SetFanParent(const engine::Ref<engine::SceneObject>& parent) = 0;

  // Makes the fan walk to the target, and then turn to the heading.
  virtual void SetDestination(const glm::vec3& target, const glm::quat& heading) = 0;
  // Like SetDestination, but plays the animation for a small step, as in a queue.
  virtual void StepToDestination(const glm::vec3& target, const glm::quat& heading) = 0;
  // Whether the fan stands at their destination.
  virtual bool IsInPosition() const = 0;
  // Whether the fan has stopped walking, even if they haven't reached the destination.
  virtual bool GetHasReachedTheDestination() const = 0;

  virtual void QueueJoined(const engine::Ref<Queue>& queue) = 0;
  virtual void QueueNotJoined(const engine::Ref<Queue>& queue) = 0;
  virtual void FinishedWaiting(const engine::Ref<Building>& building,
                               const engine::Ref<Queue>& oldQueue) = 0;

  // Whether the fan has arrived at an activity. They may still be waiting for its start.
  virtual bool IsTraining() const = 0;
  virtual void StartActivity(const engine::Ref<Activity>& activity) = 0;
  virtual void FinishedActivity(const engine::Ref<Building>& building,
                                const engine::Ref<Activity>& activity) = 0;
  virtual bool GetShouldRepeatActivity() const = 0;
  virtual void RepeatActivity(const engine::Ref<Activity>& activity) = 0;
  // Changes which activity the fan is waiting for. Does nothing unless the fan is standing in a
  // queue.
  virtual void OverrideActivity(const engine::Ref<Activity>& activity) = 0;

  virtual void UpdateActivityProgress(float progress) = 0;
  virtual void SetProgressExtraOffset(float offset) = 0;
  virtual bool IsVisible() const = 0;
  virtual void SetVisible(bool visible) = 0;

  // The agent makes the fan walk. Deactivate it while other code moves the fan.
  virtual void SetAgentActive(bool active) = 0;
  virtual float GetAgentSpeed() const = 0;
  virtual void SetAgentSpeed(float speed) = 0;
  // Makes the fan stop walking at once.
  virtual void ResetAgentPosition() = 0;

  virtual void SetBool(std::string_view parameter, bool value) = 0;
  virtual void SetTrigger(std::string_view parameter) = 0;
  virtual void ResetTrigger(std::string_view parameter) = 0;
  virtual void SetAnimationSpeedMultiplier(float multiplier) = 0;

  // Adds a trigger collider, which lets other objects detect the fan.
  virtual void AddCollisionSphere() = 0;
  virtual void RemoveCollisionSphere() = 0;
  // Removes the fan, who has reached an exit.
  virtual void LeaveWorld() = 0;

  virtual void AddSaveData(Brumbold::StoredDictionary& output) const = 0;
};

using FanReference = engine::Ref<IFan>;

// Queues and activities save a list of their fans under this key. CountSavedFans returns the length
// of the list.
inline constexpr const char* savedFansKey = "Characters";
int CountSavedFans(Brumbold::StoredDictionary& record);

// Returns whether the fan at the front of the queue may leave the queue now. If there are several
// handlers, the fan only leaves if all of them return true.
using WaitDoneHandler =
    std::function<bool(const engine::Ref<Queue>& queue, const FanReference& fan)>;

// A place where fans leave the world.
class IWorldExit {
 public:
  virtual ~IWorldExit() = default;
  // Fans try the exits with a higher priority first.
  virtual int GetPriority() const = 0;
  // Returns whether the exit accepts the fan.
  virtual bool Add(const FanReference& fan) = 0;
  virtual bool CanRemove(const FanReference& fan) const = 0;
  virtual bool Remove(const FanReference& fan) = 0;
};

}  // namespace Game
