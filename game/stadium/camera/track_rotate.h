#pragma once

#include "engine/scene/component.h"

namespace Game {

// Turns its object about the vertical, with a camera that lies below it and so circles round.
class TrackRotate final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<TrackRotate>& type);

  void OnFrame() override;

  // How far it has turned, in degrees; it goes on past a full turn.
  float GetRotation() const { return rotation_; }
  void SetRotation(float degrees);

  // Degrees per second of game time.
  float speed = 0;

 private:
  float rotation_ = 0;
};

}  // namespace Game
