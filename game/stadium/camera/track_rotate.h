#pragma once

#include "engine/scene/component.h"

namespace Game {

// Lets one object circle round another about the vertical, such as a camera or what carries it.
class TrackRotate final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TrackRotate>& type);

  // Degrees per second of game time.
  void SetSpeed(float speed) { speed_ = speed; }
  // How far it has come since it was enabled, in degrees; it goes on past a full circle.
  float GetRotation() const { return rotation_; }
  // Begins a new circle, as enabling does.
  void Restart();

  void OnEnabled() override { Restart(); }
  void OnFrame() override;

 private:
  // Authored: the middle, and who circles round it.
  engine::Ref<engine::SceneObject> lookAtObject_;
  engine::Ref<engine::SceneObject> followObject_;
  float speed_ = 0;

  float rotation_ = 0;
};

}  // namespace Game
