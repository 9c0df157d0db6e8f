#pragma once

#include <deque>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/animation/animation_curve.h"
#include "engine/maths/colour.h"
#include "engine/world/renderer.h"

namespace engine {

// Draws a ribbon along the path that its scene object has taken. The ribbon always faces the
// camera.
class TrailRenderer final : public Renderer {
 public:
  static void Describe(TypeBuilder<TrailRenderer>& type);

  struct Point {
    glm::vec3 position{0};
    // The game time since the object was here.
    float age = 0;
    // Whether there is a gap before this point: nothing is drawn between it and the previous point.
    bool startsSegment = false;
  };

  // The points of the trail, from the oldest to the newest. While the trail emits, the newest one
  // is at the object.
  const std::deque<Point>& GetPoints() const { return points_; }
  // How the trail looks at this point.
  float GetWidth(const Point& point) const;
  Colour GetColour(const Point& point) const;

  // Call this after teleporting the object. Otherwise the trail connects the old place with the new
  // one.
  void Clear() { points_.clear(); }

  void OnDisabled() override;
  void OnLateFrame() override;

  // If this is false, the trail gets no new points and fades away.
  bool emitting = true;
  // Seconds until a point of the trail is gone.
  float time = 0.5f;
  // The width in world units, as a curve from 0 (at the object) to 1 (at the end of the trail).
  AnimationCurve width = AnimationCurve::Linear(0, 0.2f, 1, 0);
  // The colours, spaced evenly from the object to the end of the trail.
  std::vector<Colour> colours{white, {1, 1, 1, 0}};
  // How far the object must move before the trail gets a new point.
  float minimumDistance = 0.1f;

 private:
  float GetAgeFraction(const Point& point) const;

  std::deque<Point> points_;
  // Whether the trail is connected to the object, so that its newest point moves along.
  bool attached_ = false;
};

}  // namespace engine
