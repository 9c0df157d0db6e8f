#pragma once

#include "engine/paths/spline_path.h"
#include "engine/scene/component.h"

namespace engine {

// Rides on a path and takes its object along, turned as the path is.
class DollyCart final : public Component {
 public:
  static void Describe(TypeBuilder<DollyCart>& type);

  // The distance from the start of the path. It stays on the path: a cart that has come to the end
  // is at the path's length, and on a loop it begins again.
  float GetPosition() const { return position_; }
  // The object goes there at once.
  void SetPosition(float position);

  void OnFrame() override;

  Ref<SplinePath> path;
  // Units per second of game time; backwards when it is negative.
  float speed = 0;

 private:
  float position_ = 0;
};

}  // namespace engine
