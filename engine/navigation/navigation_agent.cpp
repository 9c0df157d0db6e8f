#include "engine/navigation/navigation_agent.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/navigation/agent_crowd.h"
#include "engine/navigation/navigation_ground.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// How far agents may walk beyond the edge of the ground. The ground ends a little before each wall,
// and agents must be able to walk right up to the wall.
constexpr float maxDistanceBeyondEdge = 0.75f;
constexpr float maxWarpDistance = 100;

glm::vec2 ToHorizontal(const glm::vec3& position) {
  return {position.x, position.z};
}

float GetHorizontalDistance(const glm::vec3& first, const glm::vec3& second) {
  return glm::distance(ToHorizontal(first), ToHorizontal(second));
}

// The path never leaves the ground. If the destination is just beyond the edge of the ground, for
// example right beside a wall, extends the path to it.
void ExtendBeyondEdge(NavigationPath& path, const glm::vec3& destination) {
  glm::vec3& end = path.corners.back();
  const float missing = GetHorizontalDistance(end, destination);
  if (path.status == NavigationPath::Status::Complete && missing > 0 &&
      missing <= maxDistanceBeyondEdge) {
    end = GetService<NavigationGround>().SnapToSurface({destination.x, end.y, destination.z});
  }
}

}  // namespace

void NavigationAgent::Describe(TypeBuilder<NavigationAgent>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(NavigationAgent, speed, acceleration, angularSpeed, stoppingDistance, radius,
                 height, areaMask);
}
ENGINE_REGISTER_TYPE(NavigationAgent);

void NavigationAgent::OnEnabled() {
  GetService<AgentCrowd>().Add(*this);
}

void NavigationAgent::OnDisabled() {
  GetService<AgentCrowd>().Remove(*this);
  ResetPath();
}

bool NavigationAgent::SetDestination(const glm::vec3& destination) {
  // The sum is only finite if all three coordinates are.
  const bool isFinite = std::isfinite(destination.x + destination.y + destination.z);
  if (!IsActiveAndEnabled() || !isFinite) {
    return false;
  }
  // Don't search for a path again if the agent is already on its way there.
  if (hasPath_ && destination == destination_ && !hasLeftPath_ && !IsPathStale()) {
    return true;
  }
  if (!FindPathTo(destination)) {
    return false;
  }
  destination_ = destination;
  hasDestination_ = true;
  return true;
}

glm::vec3 NavigationAgent::GetDestination() const {
  return hasDestination_ ? destination_ : GetTransform()->GetPosition();
}

void NavigationAgent::ResetPath() {
  hasPath_ = false;
  hasDestination_ = false;
  Stand();
}

void NavigationAgent::Stand() {
  velocity_ = glm::vec3(0);
  sidewaysSpeed_ = 0;
}

bool NavigationAgent::Warp(const glm::vec3& position) {
  NavigationGround& ground = GetService<NavigationGround>();
  const std::optional<glm::vec3> nearest = ground.FindNearest(position, maxWarpDistance, areaMask);
  if (!nearest) {
    return false;
  }
  ResetPath();
  glm::vec3 target = *nearest;
  if (GetHorizontalDistance(*nearest, position) <= maxDistanceBeyondEdge) {
    // The agent may stand here, right beside a wall, so only adjust its height.
    target = {position.x, nearest->y, position.z};
  }
  GetTransform()->SetPosition(target);
  return true;
}

bool NavigationAgent::IsPathStale() const {
  return hasPath_ && groundRevision_ != GetService<NavigationGround>().GetRevision();
}

float NavigationAgent::GetRemainingDistance() const {
  if (!hasPath_) {
    return 0;
  }
  const glm::vec2 position = ToHorizontal(GetTransform()->GetPosition());
  return glm::distance(position, GetNextCorner()) + lengthAfterNextCorner_;
}

glm::vec2 NavigationAgent::GetNextCorner() const {
  return ToHorizontal(path_.corners[nextCorner_]);
}

bool NavigationAgent::FindPathTo(const glm::vec3& destination) {
  NavigationGround& ground = GetService<NavigationGround>();
  NavigationPath& found = GetService<AgentCrowd>().GetSparePath();
  position_ = GetTransform()->GetPosition();
  ground.FindPath(position_, destination, areaMask, found);
  if (found.status == NavigationPath::Status::Invalid) {
    return false;
  }
  std::swap(path_, found);
  ExtendBeyondEdge(path_, destination);

  // The first corner is the start of the path. Only an agent that is far from the ground has to
  // walk there first; the others skip it.
  const std::vector<glm::vec3>& corners = path_.corners;
  const bool isAtStart = GetHorizontalDistance(corners.front(), position_) <= maxDistanceBeyondEdge;
  nextCorner_ = isAtStart && corners.size() > 1 ? 1 : 0;
  lengthAfterNextCorner_ = 0;
  for (std::size_t corner = nextCorner_ + 1; corner < corners.size(); ++corner) {
    lengthAfterNextCorner_ += GetHorizontalDistance(corners[corner - 1], corners[corner]);
  }

  groundRevision_ = ground.GetRevision();
  hasLeftPath_ = false;
  timeOffPath_ = 0;
  place_.polygon = 0;  // Unknown. SlideOverGround looks it up when it is needed.
  hasPath_ = true;
  // The agent may be at its destination already.
  if (GetRemainingDistance() <= GetHaltDistance()) {
    hasPath_ = false;
    Stand();
  }
  return true;
}

void NavigationAgent::UpdatePath(float seconds) {
  constexpr float maxTimeOffPath = 0.3f;
  // Smaller distances don't count as a move by other code.
  constexpr float minMove = 0.01f;
  if (hasLeftPath_) {
    timeOffPath_ += seconds;
  }
  const bool wasMoved = GetHorizontalDistance(GetTransform()->GetPosition(), position_) > minMove;
  const bool needsNewPath = wasMoved || IsPathStale() || timeOffPath_ > maxTimeOffPath;
  if (needsNewPath && !FindPathTo(destination_)) {
    path_.status = NavigationPath::Status::Invalid;
    hasPath_ = false;
    Stand();
  }
}

void NavigationAgent::Walk(float distance, const glm::vec2& heading) {
  const float toCorner = glm::distance(ToHorizontal(position_), GetNextCorner());
  const float distanceToStop = toCorner + lengthAfterNextCorner_ - GetHaltDistance();
  const bool arrives = distance >= distanceToStop;
  // Near the corner, the agent must not be kept on the ground, because the destination may be
  // slightly beyond the edge.
  const bool mustStayOnGround = hasLeftPath_ && toCorner > maxDistanceBeyondEdge;

  const Step step = FollowPath(std::min(distance, distanceToStop), heading);
  glm::vec2 position = step.position;
  if (mustStayOnGround) {
    position = SlideOverGround(position, distance);
  } else {
    // Forget the polygon, because it isn't updated here. SlideOverGround will look it up again.
    place_.polygon = 0;
  }
  position_ = GetService<NavigationGround>().SnapToSurface({position.x, position_.y, position.y});
  GetTransform()->SetPosition(position_);
  if (arrives) {
    hasPath_ = false;
    Stand();
  } else {
    velocity_ = glm::vec3(step.direction.x, 0, step.direction.y) * glm::length(velocity_);
  }
}

NavigationAgent::Step NavigationAgent::FollowPath(float distance, const glm::vec2& heading) {
  glm::vec2 position = ToHorizontal(position_);
  float toCorner = glm::distance(position, GetNextCorner());
  if (distance < toCorner) {
    return {position + heading * distance, heading};
  }
  // Pass all corners that are within reach, then walk straight towards the next one.
  while (distance >= toCorner && nextCorner_ + 1 < path_.corners.size()) {
    distance -= toCorner;
    position = GetNextCorner();
    ++nextCorner_;
    toCorner = glm::distance(position, GetNextCorner());
    lengthAfterNextCorner_ -= toCorner;
  }
  const glm::vec2 direction = toCorner > 0 ? (GetNextCorner() - position) / toCorner : heading;
  return {position + direction * distance, direction};
}

glm::vec2 NavigationAgent::SlideOverGround(const glm::vec2& target, float maxDistance) {
  if (place_.polygon == 0) {
    place_.position = position_;
  }
  GetService<NavigationGround>().Slide(place_, {target.x, position_.y, target.y}, areaMask);
  const glm::vec2 start = ToHorizontal(position_);
  const glm::vec2 step = ToHorizontal(place_.position) - start;
  const float length = glm::length(step);
  // An agent that is off the ground walks back to it instead of jumping there.
  return start + (length > maxDistance ? step * (maxDistance / length) : step);
}

void NavigationAgent::Turn(float seconds) {
  const Ref<Transform> transform = GetTransform();
  const glm::vec2 forward(transform->GetLocalToWorld()[2].x, transform->GetLocalToWorld()[2].z);
  const glm::vec2 wanted = ToHorizontal(velocity_);
  // The angle from `forward` to `wanted`. It is positive if the agent must turn to the right.
  const float angle = glm::degrees(
      std::atan2(forward.y * wanted.x - forward.x * wanted.y, glm::dot(forward, wanted)));
  constexpr float minAngle = 0.1f;
  if (std::abs(angle) > minAngle) {
    const float maxTurn = angularSpeed * seconds;
    const float turn = std::clamp(angle, -maxTurn, maxTurn);
    transform->SetRotation(AngleAxis(turn, upAxis) * transform->GetRotation());
  }
}

}  // namespace engine
