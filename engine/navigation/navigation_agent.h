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

// Makes its object walk over the ground, around obstacles and other agents. Other code may move and
// turn the object while the agent stands still.
//
// Agents walk after the routines (coroutines) of a frame. Lengths are in world units, whatever the
// object's scale.
class NavigationAgent final : public Component {
 public:
  static void Describe(TypeBuilder<NavigationAgent>& type);

  // Finds a path at once and follows it from now on. If the destination is off the ground, the
  // agent walks as close to it as it can. Returns false and changes nothing if the agent is
  // disabled or there is no ground nearby.
  bool SetDestination(const glm::vec3& destination);
  // Returns the last destination, even after the agent has arrived there. Without a destination,
  // for example after Warp or ResetPath, returns the agent's own position.
  glm::vec3 GetDestination() const;
  // Ends the path; the agent stops at once.
  void ResetPath();
  // Moves the object to the position, or to the nearest ground, and ends the current path. Returns
  // false and changes nothing if there is no ground nearby.
  bool Warp(const glm::vec3& position);

  // True from the call of SetDestination until the agent has stopped at the end of the path.
  bool HasPath() const { return hasPath_; }
  // Whether the ground has changed since the path was found. The agent finds a new path before it
  // walks on.
  bool IsPathStale() const;
  // The status of the latest path. A partial path ends as close to the destination as possible.
  NavigationPath::Status GetPathStatus() const { return path_.status; }
  // The distance to the end of the path; 0 without a path.
  float GetRemainingDistance() const;

  // 0 while the agent stands.
  const glm::vec3& GetVelocity() const { return velocity_; }

  void OnEnabled() override;
  void OnDisabled() override;

  // In metres per second, metres per second squared and degrees per second.
  float speed = 3.5f;
  float acceleration = 8;
  float angularSpeed = 720;
  // The agent has arrived when GetRemainingDistance is not greater than this value. It then walks
  // on until only half this distance is left, so that it never stops just before it has arrived.
  float stoppingDistance = 0;
  float radius = 0.5f;
  float height = 2;
  AreaMask areaMask = allAreas;

  // If true, the agent stands still but keeps its path.
  bool isStopped = false;
  // If false, other code moves the object: the agent itself does not walk, and others do not avoid
  // it.
  bool updatePosition = true;
  bool updateRotation = true;

 private:
  friend class AgentCrowd;

  bool IsWalking() const { return hasPath_ && !isStopped && updatePosition && speed > 0; }
  void Stand();
  // Finds a path from the object's current position.
  bool FindPathTo(const glm::vec3& destination);
  void UpdatePath(float seconds);
  // The agent stops at this distance from the end of the path.
  float GetHaltDistance() const { return stoppingDistance / 2; }
  glm::vec2 GetNextCorner() const;
  // Follows the path for this distance. `heading` is the direction to the next corner, adjusted to
  // avoid other agents. Its length is 1.
  void Walk(float distance, const glm::vec2& heading);
  struct Step {
    glm::vec2 position;
    // The direction in which the agent walks at the end of the step. Its length is 1.
    glm::vec2 direction;
  };
  // Returns where the agent gets if it walks this distance, and counts the corners that it passes.
  Step FollowPath(float distance, const glm::vec2& heading);
  // Returns the position that the agent reaches on its way to the target. It slides along walls and
  // walks at most `maxDistance`.
  glm::vec2 SlideOverGround(const glm::vec2& target, float maxDistance);
  void Turn(float seconds);

  NavigationPath path_;
  std::size_t nextCorner_ = 0;
  // The length of the path after the next corner.
  float lengthAfterNextCorner_ = 0;
  std::int64_t groundRevision_ = 0;
  bool hasPath_ = false;
  bool hasDestination_ = false;
  glm::vec3 destination_{0};

  glm::vec3 velocity_{0};
  // The position to which the agent last moved its object. If the object is elsewhere, other code
  // has moved it.
  glm::vec3 position_{0};
  // How fast the agent moves to the right to avoid other agents, in metres per second.
  float sidewaysSpeed_ = 0;
  // Whether the agent has left the straight line to the next corner to avoid other agents. Walls
  // may now be in the way.
  bool hasLeftPath_ = false;
  // The seconds since the agent left the path. After a short time, it finds a new one.
  float timeOffPath_ = 0;
  // The agent's position on the ground while it is off its path. The polygon is 0 if it is unknown.
  GroundMesh::Place place_;
};

}  // namespace engine
