#pragma once

#include "engine/scene/component.h"

namespace Game {

// Moves an object, such as a camera, in a horizontal circle around another one.
class TrackRotate final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TrackRotate>& type);

  // Degrees per second of game time.
  void SetSpeed(float speed) { speed_ = speed; }
  // How many degrees the object has circled since the last Restart. Can exceed 360.
  float GetRotation() const { return rotation_; }
  // Sets the object's rotation and the result of GetRotation back to 0.
  void Restart();

  void OnEnabled() override { Restart(); }
  void OnFrame() override;

 private:
  // The centre of the circle, and the object that moves around it.
  engine::Ref<engine::SceneObject> lookAtObject_;
  engine::Ref<engine::SceneObject> followObject_;
  float speed_ = 0;

  float rotation_ = 0;
};

}  // namespace Game
