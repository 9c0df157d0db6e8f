#pragma once

#include <glm/vec3.hpp>

#include "engine/ui/controls/slider.h"
#include "game/stadium/camera/drag_camera_controller.h"

namespace Game {

// A slider for the height of the stadium's camera, for recording videos.
class UADebugCanvas final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<UADebugCanvas>& type);

  // Sets the slider to the camera's current height, and shows or hides it.
  void ShowCameraSlider(const engine::Ref<DragCameraController>& camera, bool show);
  void OnCamPitchValueChanged(float value);

  // Convert between the slider's value and the camera's height. The scale isn't linear: most of the
  // slider is for low heights.
  static float GetSliderValue(float height);
  static float GetHeight(float sliderValue);

 private:
  engine::Ref<engine::Slider> camPitchSlider_;

  engine::Ref<DragCameraController> cameraController_;
  glm::vec3 offset_{0};
  engine::Subscription valueChanges_;
};

}  // namespace Game
