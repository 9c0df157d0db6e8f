#pragma once

#include "engine/scene/component.h"

namespace engine {

// A view that the main camera can take: its place, its turn and its lens. The CameraBrain of the
// main camera shows the live one, and moves that one alone:
//
// - a Transposer on the same object has it follow its target,
// - a look-at target turns it,
// - a FollowZoom on the same object sets its field of view.
//
// Without them it stays as its object is.
class VirtualCamera final : public Component {
 public:
  static void Describe(TypeBuilder<VirtualCamera>& type);

  // Of those that are active and enabled the one with the highest priority, and among equals the
  // one that was switched on last. Empty when there is none.
  static Ref<VirtualCamera> FindLive();

  // Moves on by the seconds of a frame. At a cut everything jumps to where it belongs.
  enum class Motion { Damped, Cut };
  void Advance(float seconds, Motion motion);

  void OnEnabled() override;
  void OnDisabled() override;

  Ref<Transform> follow;
  // Where both targets are the same, the view glides after it without turning.
  Ref<Transform> lookAt;
  int priority = 10;

  // As in CameraSettings.
  float fieldOfView = 60;
  float orthographicSize = 5;
  float nearClipPlane = 0.3f;
  float farClipPlane = 1000;
};

}  // namespace engine
