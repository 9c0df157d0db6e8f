/*
 * Lets a slider set the height of the drag camera's follow offset. ShowCameraSlider saves the
 * camera and its offset and places the slider to match; after that, each change of the slider is
 * converted to a height and written back to the camera. Two straight segments that meet at
 * middleHeight link slider and height, which gives low heights most of the slider's travel.
 */
#include "game/stadium/camera/ua_debug_canvas.h"

#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"

namespace Game {

namespace {

constexpr float minHeight = 5.5f;
constexpr float middleHeight = 250;
constexpr float maxHeight = 1000;
constexpr float middleSliderValue = 0.8f;

}  // namespace

void UADebugCanvas::Describe(engine::TypeBuilder<UADebugCanvas>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(UADebugCanvas, camPitchSlider_);
}
ENGINE_REGISTER_TYPE(UADebugCanvas);

// The inverse of GetHeight: a height of 625 is halfway from 250 to 1000, so the slider goes to
// 0.9.
float UADebugCanvas::GetSliderValue(float height) {
  return height < middleHeight
             ? middleSliderValue * engine::InverseLerp(minHeight, middleHeight, height)
             : engine::Lerp(middleSliderValue, 1,
                            engine::InverseLerp(middleHeight, maxHeight, height));
}

// A value of 0.4 is half of the lower segment and gives 127.75. Nothing is clamped here, so a
// value above 1 would exceed maxHeight.
float UADebugCanvas::GetHeight(float sliderValue) {
  return sliderValue <= middleSliderValue
             ? engine::LerpUnclamped(minHeight, middleHeight, sliderValue / middleSliderValue)
             : engine::LerpUnclamped(middleHeight, maxHeight,
                                     (sliderValue - middleSliderValue) / (1 - middleSliderValue));
}

void UADebugCanvas::ShowCameraSlider(const engine::Ref<DragCameraController>& camera, bool show) {
  cameraController_ = camera;
  offset_ = camera->GetOffset();
  // Unsubscribe while setting the slider, because only the user's changes should move the camera.
  valueChanges_.End();
  camPitchSlider_->SetValue(GetSliderValue(offset_.y));
  camPitchSlider_->GetSceneObject()->SetActive(show);
  valueChanges_ = camPitchSlider_->ValueChanged().Subscribe(
      [this](float value) { OnCamPitchValueChanged(value); });
}

void UADebugCanvas::OnCamPitchValueChanged(float value) {
  if (cameraController_) {
    // x and z come from the offset saved in ShowCameraSlider, so changes made to them elsewhere
    // since then are overwritten.
    cameraController_->SetOffset({offset_.x, GetHeight(value), offset_.z});
  }
}

}  // namespace Game
