#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/transform.h"

namespace engine {
class NavigationAgent;
}

namespace Game {

class Player;

// Makes a team member walk and turn, with matching animations.
class PlayerMovement {
 public:
  explicit PlayerMovement(Player& player) : player_(player) {}

  void Setup();
  void Update();

  void SetDestination(const glm::vec3& position);
  void SetDestination(const engine::Ref<engine::Transform>& place) {
    SetDestination(place->GetPosition());
  }
  // Walks to the position with a shuffling step, to move up in a queue.
  void StepToDestination(const glm::vec3& position);
  void StopDestination();
  // Stands still for `seconds` before walking on.
  void StandStillFor(float seconds);
  // Stops the team member, who will be teleported to `position` soon. IsInPosition is false until
  // then.
  void AwaitTeleport(const glm::vec3& position);
  void Teleport(const glm::vec3& position);

  // Whether the walk is over. Unlike IsInPosition, this is also true if the destination can't be
  // reached.
  bool GetHasReachedTheDestination() const;
  // Whether the destination has been reached. After StopDestination, the current place counts as
  // the destination.
  bool IsInPosition() const { return inPosition_; }
  float GetRemainingDistance() const;
  glm::vec3 GetDestination() const;
  bool IsWalking() const;
  float GetHeight() const;
  // How close to their destination a team member must be to count as in position.
  float GetTolerance() const;

  // Turns towards the position, unless walking.
  void LookAt(const glm::vec3& position);
  void LookAt(const engine::Ref<engine::Transform>& place) { LookAt(place->GetPosition()); }
  // Continues to turn towards the last position that LookAt was given.
  void KeepLooking() { isTurning_ = true; }

 private:
  // Sets the speed for walking or running, and plays the matching animation.
  void UpdateGait();
  // Team members who move faster than `sprintThreshold` sprint.
  void Animate(float walkingSpeed, float sprintThreshold);
  void AnimateStartOrStop(bool isMoving);
  void Turn();

  Player& player_;
  engine::Ref<engine::NavigationAgent> agent_;
  glm::vec3 target_{0};
  glm::vec3 lookAt_{0};
  // How much faster team members walk between plays. The player buys this with gems.
  float walkMultiplier_ = 1;
  float standStillTime_ = 0;
  bool inPosition_ = false;
  bool walking_ = false;
  bool isTurning_ = false;
};

}  // namespace Game
