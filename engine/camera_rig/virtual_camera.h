#pragma once

#include "engine/scene/component.h"

namespace engine {

// A position, rotation and lens for the main camera. The main camera's CameraBrain shows the live
// virtual camera (see FindLive), and updates only that one:
//
// - a Transposer on the same object makes the virtual camera follow a target,
// - a look-at target makes it turn towards that target,
// - a FollowZoom on the same object sets its field of view.
//
// Without these, the virtual camera stays where its object is.
class VirtualCamera final : public Component {
 public:
  static void Describe(TypeBuilder<VirtualCamera>& type);

  // Returns the active and enabled virtual camera with the highest priority. Among equals, the one
  // that was enabled last wins. Empty if there is none.
  static Ref<VirtualCamera> FindLive();

  // Moves and turns the camera towards its targets, as far as it gets in `seconds`. Motion::Cut
  // skips the damping, so that the camera arrives at once.
  enum class Motion { Damped, Cut };
  void Advance(float seconds, Motion motion);

  void OnEnabled() override;
  void OnDisabled() override;

  Ref<Transform> follow;
  // The camera turns towards this target. If a Transposer follows the same target with a delay, the
  // camera turns with this delay, too. Otherwise, the view would swing around.
  Ref<Transform> lookAt;
  int priority = 10;

  // The main camera gets these settings while this virtual camera is live. CameraSettings explains
  // them.
  float fieldOfView = 60;
  float orthographicSize = 5;
  float nearClipPlane = 0.3f;
  float farClipPlane = 1000;
};

}  // namespace engine
