#pragma once

#include "engine/paths/spline_path.h"
#include "engine/scene/component.h"

namespace engine {

// Moves its scene object along a path and turns it in the path's direction.
class DollyCart final : public Component {
 public:
  static void Describe(TypeBuilder<DollyCart>& type);

  // The distance from the start of the path. The cart stops at the end of the path, or starts again
  // if the path is looped.
  float GetPosition() const { return position_; }
  // Moves the object along the path at once, without waiting for the next frame.
  void SetPosition(float position);

  void OnFrame() override;

  Ref<SplinePath> path;
  // In units per second of game time. If it is negative, the cart moves backwards.
  float speed = 0;

 private:
  float position_ = 0;
};

}  // namespace engine
