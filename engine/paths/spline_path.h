#pragma once

#include <cstddef>
#include <glm/gtc/quaternion.hpp>
#include <glm/mat3x3.hpp>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/scene/component.h"

namespace engine {

// How a place on a path is told: by the distance from its start, or by waypoints, where 1.5 is half
// the way between the second and the third.
enum class PathUnits { Distance, Waypoints };

// A smooth line through waypoints. It stands in the space of its object and moves with it; all
// that it answers is of the world.
//
// A place beyond the end is the end, and on a loop the path goes round again. A path without
// waypoints is the place of its object.
class SplinePath final : public Component {
 public:
  static void Describe(TypeBuilder<SplinePath>& type);

  struct Waypoint {
    static void Describe(TypeBuilder<Waypoint>& type);

    glm::vec3 position{0};
    // Leads from the waypoint along the path; the longer, the wider the bend. A third of the way to
    // the next waypoint gives an even pace.
    glm::vec3 tangent{0};

    bool operator==(const Waypoint&) const = default;
  };

  const std::vector<Waypoint>& GetWaypoints() const { return waypoints_; }
  void SetWaypoints(std::vector<Waypoint> waypoints);
  // Whether the last waypoint leads back to the first.
  bool IsLooped() const { return looped_; }
  void SetLooped(bool looped);

  float GetLength() const;
  // The length in the given units.
  float GetEnd(PathUnits units) const;

  glm::vec3 GetPosition(float place, PathUnits units) const;
  // Forward along the path, and upright as its object is.
  glm::quat GetOrientation(float place, PathUnits units) const;
  glm::vec3 GetEndPosition() const {
    return GetPosition(GetEnd(PathUnits::Waypoints), PathUnits::Waypoints);
  }

  // The same place in the other units, held to the path or brought into its first round.
  float ToWaypoints(float distance) const;
  float ToDistance(float waypoints) const;

 private:
  std::size_t GetSegmentCount() const;
  float Hold(float place, float end) const;
  // Both in the space of the object; the place is in waypoints.
  glm::vec3 GetLocalPosition(float place) const;
  glm::vec3 GetLocalDirection(float place) const;
  // The distances from the start at even steps between the waypoints.
  const std::vector<float>& GetDistances() const;

  std::vector<Waypoint> waypoints_;
  bool looped_ = false;
  mutable std::vector<float> distances_;
  // The turn and scale for which the distances were measured.
  mutable glm::mat3 measured_{0};
};

}  // namespace engine
