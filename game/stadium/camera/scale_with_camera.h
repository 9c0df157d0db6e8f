#pragma once

#include "engine/world/camera.h"

namespace Game {

// Enlarges a marker in the world as the camera zooms out, so that it stays legible.
class ScaleWithCamera final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<ScaleWithCamera>& type);

  void OnEnabled() override { camera_ = engine::Camera::GetMain(); }
  void OnLateFrame() override;

 private:
  // The marker's scale is 1 until the camera's size exceeds minCamSize_. From there, it grows
  // steadily, and reaches maxScale_ at maxCamSize_.
  float maxScale_ = 1;
  float minCamSize_ = 0;
  float maxCamSize_ = 60.5f;

  engine::Ref<engine::Camera> camera_;
};

}  // namespace Game
