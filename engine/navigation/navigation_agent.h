#pragma once

#include <glm/vec3.hpp>

#include "engine/navigation/area_mask.h"
#include "engine/navigation/navigation_path.h"
#include "engine/scene/component.h"

namespace engine {

// Walks its object over the ground, around obstacles and other agents. Whoever stands is never
// moved or turned by an agent's work: the object may be placed and turned freely, and the agent
// goes on from there. All agents walk at the same point of the frame, behind the frame callbacks
// and the routines. Lengths are those of the world, whatever the object's scale.
class NavigationAgent final : public Component {
 public:
  static void Describe(TypeBuilder<NavigationAgent>& type);

  // The way is found inside the call; nothing is ever pending. A destination off the ground counts
  // as the nearest point on it. False, and without an effect, while the agent is disabled or there
  // is no ground near it.
  bool SetDestination(const glm::vec3& destination);
  // As it was set, even after the arrival; the agent's own position before the first one, after a
  // warp and after ResetPath.
  glm::vec3 GetDestination() const;
  // Stands still at once.
  void ResetPath();
  // Puts the object on the ground nearest to the position and ends the present way. False, and
  // without an effect, when there is no ground near.
  bool Warp(const glm::vec3& position);

  // From the call of SetDestination until the agent has come to rest at its end.
  bool HasPath() const { return hasPath_; }
  bool IsPathPending() const { return false; }
  // The ground has changed since the way was found. The agent finds a new one when it next walks.
  bool IsPathStale() const;
  // Of the latest way: complete, partial when it ends as near to the destination as one can get.
  NavigationPath::Status GetPathStatus() const { return path_.status; }
  // Along the way to its end; 0 without one.
  float GetRemainingDistance() const;

  // 0 while the agent stands.
  const glm::vec3& GetVelocity() const { return velocity_; }
  // What it would be if no other agent were near.
  const glm::vec3& GetDesiredVelocity() const { return desiredVelocity_; }
  bool IsOnNavMesh() const;

  void OnEnabled() override;
  void OnDisabled() override;

  // Metres and degrees per second.
  float speed = 3.5f;
  float acceleration = 8;
  float angularSpeed = 720;
  // An agent halts well within this distance of the end of its way.
  float stoppingDistance = 0;
  float radius = 0.5f;
  float height = 2;
  AreaMask areaMask = allAreas;

  // Keeps the way, but stands.
  bool isStopped = false;
  // Whether the agent moves and turns its object.
  bool updatePosition = true;
  bool updateRotation = true;

 private:
  friend class AgentCrowd;

  NavigationPath path_;
  glm::vec3 destination_{0};
  glm::vec3 velocity_{0};
  glm::vec3 desiredVelocity_{0};
  bool hasPath_ = false;
  bool hasDestination_ = false;
};

}  // namespace engine
