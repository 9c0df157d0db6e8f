#pragma once

#include "engine/scene/component.h"

namespace engine {

// Sets the field of view of the virtual camera on its object, so that a chosen height of the world
// fills the view at the target, however far away that is. An orthographic view does not show it.
class FollowZoom final : public Component {
 public:
  static void Describe(TypeBuilder<FollowZoom>& type);

  // Returns the field of view after the seconds, which may be infinite.
  float Follow(float fieldOfView, float distance, float seconds) const;

  // In units of the world; the larger, the more can be seen.
  float width = 2;
  // The seconds that a change takes.
  float damping = 1;
  // In degrees.
  float minimumFieldOfView = 3;
  float maximumFieldOfView = 60;
};

}  // namespace engine
