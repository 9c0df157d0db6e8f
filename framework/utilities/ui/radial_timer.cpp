#include "framework/utilities/ui/radial_timer.h"

#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

ENGINE_REGISTER_TYPE(RadialTimer);

void RadialTimer::Describe(engine::TypeBuilder<RadialTimer>& type) {
  type.Base<engine::Component>();
  ENGINE_MEMBERS(RadialTimer, radialImage_, animator_, dontLookAtCam_, toggleShow_);
}

void RadialTimer::UpdateTimer(float progress, bool show) {
  constexpr int activeParameter = engine::Animator::GetParameterId("Active");

  fillAmount_ = progress;
  radialImage_->SetFillAmount(show ? progress : 0);
  if (!dontLookAtCam_) {
    FaceCamera();
  }
  const bool isShown = radialImage_->GetFillAmount() > 0;
  const bool wasShown = toggleShow_;
  // Set the animator's parameter only when the timer appears or disappears.
  if (isShown != wasShown) {
    toggleShow_ = isShown;
    animator_->SetBool(activeParameter, isShown);
  }
}

void RadialTimer::FaceCamera() {
  // Look for the camera here instead of in OnCreated, because it may be created later or replaced.
  if (!cam_) {
    cam_ = engine::Camera::GetMain();
  }
  if (cam_) {
    const engine::Ref<engine::Transform> transform = GetTransform();
    transform->SetRotation(
        engine::LookRotation(cam_->GetTransform()->GetPosition() - transform->GetPosition()));
  }
}

}  // namespace Brumbold
