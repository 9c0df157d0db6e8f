#pragma once

#include "engine/scene/component.h"

namespace engine {

// Changes the field of view of the virtual camera on the same object, so that the target always has
// the same size on the screen, however far away it is. Has no effect on an orthographic camera.
class FollowZoom final : public Component {
 public:
  static void Describe(TypeBuilder<FollowZoom>& type);

  // Returns the new field of view after `seconds`, which may be infinite to skip the damping.
  float Follow(float fieldOfView, float distance, float seconds) const;

  // Despite its name, this is the height of the view at the target, in world units.
  float width = 2;
  // How many seconds the zoom takes to adapt when the distance changes.
  float damping = 1;
  // In degrees.
  float minimumFieldOfView = 3;
  float maximumFieldOfView = 60;
};

}  // namespace engine
