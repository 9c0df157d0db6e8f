#include "game/stadium/camera/ua_debug_canvas.h"

#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"

namespace Game {

namespace {

constexpr float lowest = 5.5f;
constexpr float middle = 250;
constexpr float highest = 1000;
constexpr float middleValue = 0.8f;

}  // namespace

void UADebugCanvas::Describe(engine::TypeBuilder<UADebugCanvas>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(UADebugCanvas, camPitchSlider_);
}
ENGINE_REGISTER_TYPE(UADebugCanvas);

float UADebugCanvas::GetSliderValue(float height) {
  return height < middle
             ? middleValue * engine::InverseLerp(lowest, middle, height)
             : engine::Lerp(middleValue, 1, engine::InverseLerp(middle, highest, height));
}

float UADebugCanvas::GetHeight(float sliderValue) {
  return sliderValue <= middleValue
             ? engine::LerpUnclamped(lowest, middle, sliderValue / middleValue)
             : engine::LerpUnclamped(middle, highest,
                                     (sliderValue - middleValue) / (1 - middleValue));
}

void UADebugCanvas::ShowCameraSlider(const engine::Ref<DragCameraController>& camera, bool show) {
  cameraController_ = camera;
  offset_ = camera->GetOffset();
  // Unsubscribe while setting the slider, so that the camera only moves when the user drags the
  // slider.
  valueChanges_.End();
  camPitchSlider_->SetValue(GetSliderValue(offset_.y));
  camPitchSlider_->GetSceneObject()->SetActive(show);
  valueChanges_ = camPitchSlider_->ValueChanged().Subscribe(
      [this](float value) { OnCamPitchValueChanged(value); });
}

void UADebugCanvas::OnCamPitchValueChanged(float value) {
  if (cameraController_) {
    cameraController_->SetOffset({offset_.x, GetHeight(value), offset_.z});
  }
}

}  // namespace Game
