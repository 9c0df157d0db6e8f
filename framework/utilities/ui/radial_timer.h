#pragma once

#include "engine/animation/animator.h"
#include "engine/scene/component.h"
#include "engine/ui/image.h"
#include "engine/world/camera.h"

namespace Brumbold {

// A radial progress indicator that faces the main camera. Sets the animator's parameter "Active"
// while any progress is visible.
class RadialTimer final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<RadialTimer>& type);

  void UpdateTimer(float progress, bool show);

  // The last progress, even if the indicator is hidden.
  float GetFillAmmount() const { return fillAmount_; }

 private:
  void FaceCamera();

  engine::Ref<engine::Image> radialImage_;
  engine::Ref<engine::Animator> animator_;
  bool dontLookAtCam_ = false;
  bool toggleShow_ = false;

  engine::Ref<engine::Camera> cam_;
  float fillAmount_ = 0;
};

}  // namespace Brumbold
