#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/transform.h"

namespace engine {
class NavigationAgent;
}

namespace Game {

class Player;

// Walks a player about, turns him, and keeps his legs in step.
class PlayerMovement {
 public:
  explicit PlayerMovement(Player& player) : player_(player) {}

  void Setup();
  void Update();

  void SetDestination(const glm::vec3& position);
  void SetDestination(const engine::Ref<engine::Transform>& place) {
    SetDestination(place->GetPosition());
  }
  // With a shuffle, as one moves up in a line.
  void StepToDestination(const glm::vec3& position);
  void StopDestination();
  // He finishes his movement first.
  void StartAfter(float seconds);
  // He stands, but is not in position until he has been put there.
  void AwaitTeleport(const glm::vec3& position);
  // At once, without a step.
  void Teleport(const glm::vec3& position);

  // The way is over, wherever it has led.
  bool GetHasReachedTheDestination() const;
  // He stands where he was sent.
  bool IsInPosition() const { return inPosition_; }
  float GetRemainingDistance() const;
  glm::vec3 GetDestination() const;
  bool IsWalking() const;
  float GetHeight() const;
  // How near to a place counts as there.
  float GetTolerance() const;

  // Turns round to it, unless he walks.
  void LookAt(const glm::vec3& position);
  void LookAt(const engine::Ref<engine::Transform>& place) { LookAt(place->GetPosition()); }
  // Towards what he last looked at.
  void KeepLooking() { isTurning_ = true; }

 private:
  void Animate();
  void Turn();

  Player& player_;
  engine::Ref<engine::NavigationAgent> agent_;
  glm::vec3 target_{0};
  glm::vec3 lookAt_{0};
  // What the player has bought for gems; it counts between the plays.
  float walkMultiplier_ = 1;
  float timeBeforeStart_ = 0;
  bool inPosition_ = false;
  bool walking_ = false;
  bool isTurning_ = false;
};

}  // namespace Game
