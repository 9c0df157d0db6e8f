#pragma once

#include <glm/vec3.hpp>

#include "engine/ui/controls/slider.h"
#include "game/stadium/camera/drag_camera_controller.h"

namespace Game {

// A slider that lifts the stadium's camera, for recordings.
class UADebugCanvas final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UADebugCanvas>& type);

  // The slider takes its place from the camera's height.
  void ShowCameraSlider(const engine::Ref<DragCameraController>& camera, bool show);
  void OnCamPitchValueChanged(float value);

  // Most of the slider is for heights near the ground.
  static float GetSliderValue(float height);
  static float GetHeight(float sliderValue);

 private:
  engine::Ref<engine::Slider> camPitchSlider_;

  engine::Ref<DragCameraController> cameraController_;
  glm::vec3 offset_{0};
  engine::Subscription valueChanges_;
};

}  // namespace Game
