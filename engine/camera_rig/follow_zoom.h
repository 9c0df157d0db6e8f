#pragma once

#include "engine/scene/component.h"

namespace engine {

// Zooms the virtual camera on its object so that the view always has the same height at the target,
// however far away that is. Has no effect on an orthographic camera.
class FollowZoom final : public Component {
 public:
  static void Describe(TypeBuilder<FollowZoom>& type);

  // Returns the new field of view after `seconds`, which may be infinite to skip the damping.
  float Follow(float fieldOfView, float distance, float seconds) const;

  // Despite its name, this is the height of the view at the target, in world units.
  float width = 2;
  // How many seconds a change takes.
  float damping = 1;
  // In degrees.
  float minimumFieldOfView = 3;
  float maximumFieldOfView = 60;
};

}  // namespace engine
