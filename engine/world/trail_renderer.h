#pragma once

#include <deque>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/animation/animation_curve.h"
#include "engine/maths/colour.h"
#include "engine/world/renderer.h"

namespace engine {

// A ribbon that stays behind in the air where its object has flown, and always shows its broad
// side.
class TrailRenderer final : public Renderer {
 public:
  static void Describe(TypeBuilder<TrailRenderer>& type);

  struct Point {
    glm::vec3 position{0};
    // Of game time, since the object was there.
    float age = 0;
    // Nothing is drawn between this point and the one before it.
    bool begins = false;
  };

  // From the oldest to the newest, which is where the object is while it emits.
  const std::deque<Point>& GetPoints() const { return points_; }
  // As the trail looks there.
  float GetWidth(const Point& point) const;
  Colour GetColour(const Point& point) const;

  // Call it after the object has been put somewhere else, or the trail leads there.
  void Clear() { points_.clear(); }

  void OnDisabled() override;
  void OnLateFrame() override;

  // Without it nothing is added, and what is there fades away.
  bool emitting = true;
  // Seconds until a point of the trail is gone.
  float time = 0.5f;
  // In the units of the scene, from 0 at the object to 1 at the end of the trail.
  AnimationCurve width = AnimationCurve::Linear(0, 0.2f, 1, 0);
  // At even distances, from the object to the end of the trail.
  std::vector<Colour> colours{white, {1, 1, 1, 0}};
  // How far the object moves before the trail gets its next corner.
  float minimumDistance = 0.1f;

 private:
  float GetPart(const Point& point) const;

  std::deque<Point> points_;
  // Whether the newest point still moves with the object.
  bool attached_ = false;
};

}  // namespace engine
