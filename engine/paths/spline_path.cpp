#include "engine/paths/spline_path.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

// To measure the curve between two waypoints, it is approximated by this many straight lines.
constexpr int stepsPerSegment = 32;

// A waypoint's tangent is the vector from the waypoint to a control point of a Bézier curve. The
// curve's derivative at the waypoint is three times that vector.
constexpr float tangentToSlope = 3;

}  // namespace

ENGINE_REGISTER_TYPE(SplinePath);

void SplinePath::Waypoint::Describe(TypeBuilder<Waypoint>& type) {
  ENGINE_MEMBERS(Waypoint, position, tangent);
}

void SplinePath::Describe(TypeBuilder<SplinePath>& type) {
  type.Base<Component>();
  type.Property("waypoints", &SplinePath::GetWaypoints, &SplinePath::SetWaypoints);
  type.Property("looped", &SplinePath::IsLooped, &SplinePath::SetLooped);
}

void SplinePath::SetWaypoints(std::vector<Waypoint> waypoints) {
  waypoints_ = std::move(waypoints);
  distances_.clear();
}

void SplinePath::SetLooped(bool looped) {
  looped_ = looped;
  distances_.clear();
}

std::size_t SplinePath::GetSegmentCount() const {
  if (waypoints_.size() < 2) {
    return 0;
  }
  return looped_ ? waypoints_.size() : waypoints_.size() - 1;
}

float SplinePath::GetLength() const {
  return GetDistances().back();
}

float SplinePath::GetEnd(PathUnits units) const {
  return units == PathUnits::Distance ? GetLength() : static_cast<float>(GetSegmentCount());
}

float SplinePath::ClampOrWrap(float place, float end) const {
  // Don't wrap `end` itself: the end of the path must not become its start.
  if (looped_ && end > 0 && (place < 0 || place > end)) {
    return Repeat(place, end);
  }
  return std::clamp(place, 0.0f, end);
}

float SplinePath::ToValidWaypoints(float place, PathUnits units) const {
  return units == PathUnits::Distance ? ToWaypoints(place) : ClampOrWrap(place, GetEnd(units));
}

glm::vec3 SplinePath::GetPosition(float place, PathUnits units) const {
  return GetTransform()->ToWorld(GetLocalPosition(ToValidWaypoints(place, units)));
}

glm::quat SplinePath::GetOrientation(float place, PathUnits units) const {
  const Transform& transform = *GetTransform();
  const glm::vec3 direction = GetLocalDirection(ToValidWaypoints(place, units));
  const glm::vec3 forward = glm::mat3(transform.GetLocalToWorld()) * direction;
  if (forward == glm::vec3(0)) {
    // This part of the path has no length, and therefore no direction.
    return transform.GetRotation();
  }
  return LookRotation(forward, transform.GetUp());
}

float SplinePath::ToWaypoints(float distance) const {
  const std::vector<float>& distances = GetDistances();
  const float clamped = ClampOrWrap(distance, distances.back());
  // Find the step that contains this distance, then the fraction of that step.
  const auto next = std::upper_bound(distances.begin(), distances.end(), clamped);
  if (next == distances.end()) {
    return GetEnd(PathUnits::Waypoints);
  }
  const auto previous = next - 1;
  const float steps = static_cast<float>(previous - distances.begin());
  const float fraction = (clamped - *previous) / (*next - *previous);
  return (steps + fraction) / stepsPerSegment;
}

float SplinePath::ToDistance(float waypoints) const {
  const std::vector<float>& distances = GetDistances();
  const float steps = ClampOrWrap(waypoints, GetEnd(PathUnits::Waypoints)) * stepsPerSegment;
  const std::size_t previous = static_cast<std::size_t>(steps);
  const std::size_t next = std::min(previous + 1, distances.size() - 1);
  const float fraction = steps - static_cast<float>(previous);
  return LerpUnclamped(distances[previous], distances[next], fraction);
}

glm::vec3 SplinePath::GetLocalPosition(float place) const {
  const std::size_t segments = GetSegmentCount();
  if (segments == 0) {
    return waypoints_.empty() ? glm::vec3(0) : waypoints_.front().position;
  }
  const std::size_t segment = std::min(static_cast<std::size_t>(place), segments - 1);
  const Waypoint& from = waypoints_[segment];
  // In a looped path, the last segment leads back to the first waypoint.
  const Waypoint& to = waypoints_[(segment + 1) % waypoints_.size()];
  return Hermite(from.position, from.tangent * tangentToSlope, to.position,
                 to.tangent * tangentToSlope, place - static_cast<float>(segment));
}

glm::vec3 SplinePath::GetLocalDirection(float place) const {
  // Calculate the direction from two points close to `place`, because the derivative is 0 at a
  // waypoint without a tangent. Keep both in the same segment, because the path may have a corner
  // at a waypoint.
  const float segment = std::min(std::floor(place), GetEnd(PathUnits::Waypoints) - 1);
  constexpr float reach = 1e-3f;
  const float start = std::clamp(place - reach, segment, segment + 1);
  const float end = std::clamp(place + reach, segment, segment + 1);
  return GetLocalPosition(end) - GetLocalPosition(start);
}

const std::vector<float>& SplinePath::GetDistances() const {
  // The position of the object doesn't matter, only its rotation and scale.
  const glm::mat3 shape(GetTransform()->GetLocalToWorld());
  if (!distances_.empty() && measuredTransform_ == shape) {
    return distances_;
  }
  measuredTransform_ = shape;
  distances_.assign(1, 0);
  glm::vec3 last = GetLocalPosition(0);
  const std::size_t steps = GetSegmentCount() * stepsPerSegment;
  for (std::size_t step = 1; step <= steps; ++step) {
    const glm::vec3 next = GetLocalPosition(static_cast<float>(step) / stepsPerSegment);
    distances_.push_back(distances_.back() + glm::length(shape * (next - last)));
    last = next;
  }
  return distances_;
}

}  // namespace engine
