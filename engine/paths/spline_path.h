#pragma once

#include <cstddef>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat3x3.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/scene/component.h"

namespace engine {

// A place on a path is given either as the distance from the path's start, or as the index of a
// waypoint. The index can have a fraction: 1.5 is halfway between waypoints 1 and 2.
enum class PathUnits { Distance, Waypoints };

// A smooth curve through waypoints. Waypoints are in the local space of the object, but the methods
// return positions and lengths in world space.
//
// A place beyond the end of the path counts as the end, or wraps around if the path is looped. A
// path without waypoints is a single point, the position of its object.
class SplinePath final : public Component {
 public:
  static void Describe(TypeBuilder<SplinePath>& type);

  struct Waypoint {
    static void Describe(TypeBuilder<Waypoint>& type);

    glm::vec3 position{0};
    // The direction of the path at this waypoint. A longer tangent makes a wider bend. The usual
    // length is a third of the distance to the next waypoint.
    glm::vec3 tangent{0};

    bool operator==(const Waypoint&) const = default;
  };

  const std::vector<Waypoint>& GetWaypoints() const { return waypoints_; }
  void SetWaypoints(std::vector<Waypoint> waypoints);
  // Whether the last waypoint leads back to the first.
  bool IsLooped() const { return looped_; }
  void SetLooped(bool looped);

  float GetLength() const;
  // Returns the place at which the path ends, in these units.
  float GetEnd(PathUnits units) const;

  glm::vec3 GetPosition(float place, PathUnits units) const;
  // Returns a rotation that looks along the path. The path's object decides which way is up.
  glm::quat GetOrientation(float place, PathUnits units) const;
  glm::vec3 GetEndPosition() const {
    return GetPosition(GetEnd(PathUnits::Waypoints), PathUnits::Waypoints);
  }

  // These convert between the distance from the path's start and the index of a waypoint, which can
  // have a fraction. A place beyond the end of the path is clamped, or wraps around if the path is
  // looped.
  float ToWaypoints(float distance) const;
  float ToDistance(float waypoints) const;

 private:
  std::size_t GetSegmentCount() const;
  float ClampOrWrap(float place, float end) const;
  // Converts the place to the index of a waypoint, and clamps or wraps it.
  float ToValidWaypoints(float place, PathUnits units) const;
  // `place` is the index of a waypoint, or lies between two: 1.5 is halfway between waypoints 1 and
  // 2. The results are in local space.
  glm::vec3 GetLocalPosition(float place) const;
  glm::vec3 GetLocalDirection(float place) const;
  // Returns a table for converting between distances and waypoints. The path between two waypoints
  // is always divided into the same number of steps. The table holds the distance from the start of
  // the path to the end of each step.
  const std::vector<float>& GetDistances() const;

  std::vector<Waypoint> waypoints_;
  bool looped_ = false;
  mutable std::vector<float> distances_;
  // The rotation and scale of the path's object when `distances_` was calculated.
  mutable glm::mat3 measuredTransform_{0};
};

}  // namespace engine
