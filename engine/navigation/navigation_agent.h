#pragma once

#include <cstddef>
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include "engine/navigation/area_mask.h"
#include "engine/navigation/ground_mesh.h"
#include "engine/navigation/navigation_path.h"
#include "engine/scene/component.h"

namespace engine {

// Walks its object over the ground, around obstacles and other agents. An agent that stands is
// never moved or turned: the object may be placed and turned freely, and the agent goes on from
// there. All agents walk at the same point of the frame, after the frame callbacks and the
// routines. Lengths are those of the world, whatever the object's scale.
class NavigationAgent final : public Component {
 public:
  static void Describe(TypeBuilder<NavigationAgent>& type);

  // The way is found inside the call; nothing is ever pending. A destination off the ground counts
  // as the nearest point on it, but one steps right up to a wall. False, and without an effect,
  // while the agent is disabled or there is no ground near it.
  bool SetDestination(const glm::vec3& destination);
  // As it was set, even after the arrival; the agent's own position before the first one, after a
  // warp and after ResetPath.
  glm::vec3 GetDestination() const;
  // Stands still at once.
  void ResetPath();
  // Puts the object on the ground at the position, or else nearest to it, and ends the present way.
  // False, and without an effect, when there is no ground near.
  bool Warp(const glm::vec3& position);

  // From the call of SetDestination until the agent has come to rest at the way's end.
  bool HasPath() const { return hasPath_; }
  // The ground has changed since the way was found. The agent finds a new one when it next walks.
  bool IsPathStale() const;
  // Of the latest way: complete, partial when it ends as near to the destination as one can get.
  NavigationPath::Status GetPathStatus() const { return path_.status; }
  // Along the way to its end; 0 without one.
  float GetRemainingDistance() const;

  // 0 while the agent stands.
  const glm::vec3& GetVelocity() const { return velocity_; }
  bool IsOnNavMesh() const;

  void OnEnabled() override;
  void OnDisabled() override;

  // Metres and degrees per second.
  float speed = 3.5f;
  float acceleration = 8;
  float angularSpeed = 720;
  // An agent halts well within this distance of its way's end.
  float stoppingDistance = 0;
  float radius = 0.5f;
  float height = 2;
  AreaMask areaMask = allAreas;

  // Keeps the way, but stands.
  bool isStopped = false;
  // Without it the object is somebody else's to move: the agent stands and is in nobody's way.
  bool updatePosition = true;
  bool updateRotation = true;

 private:
  friend class AgentCrowd;

  bool IsWalking() const { return hasPath_ && !isStopped && updatePosition && speed > 0; }
  void Stand();
  // From where the object is now.
  bool FindWay(const glm::vec3& destination);
  void RefreshWay(float seconds);
  // How far before its end the way is over.
  float GetHaltDistance() const { return stoppingDistance / 2; }
  glm::vec2 GetNextCorner() const;
  // Follows the way for a distance; the heading, of length 1, replaces the direct one to the next
  // corner.
  void Walk(float distance, const glm::vec2& heading);
  void Turn(float seconds);

  NavigationPath path_;
  std::size_t nextCorner_ = 0;
  // From the next corner to the last.
  float lengthBeyond_ = 0;
  std::int64_t groundRevision_ = 0;
  bool hasPath_ = false;
  bool hasDestination_ = false;
  glm::vec3 destination_{0};

  glm::vec3 velocity_{0};
  // Where the agent left its object.
  glm::vec3 position_{0};
  // To the right, to let others pass; metres per second.
  float sway_ = 0;
  // Whoever has swayed is no longer on the line to the next corner: walls may stand in the way.
  bool strayed_ = false;
  float timeAstray_ = 0;
  GroundMesh::Place place_;
};

}  // namespace engine
