#pragma once

#include "engine/animation/animator.h"
#include "engine/scene/component.h"
#include "engine/ui/image.h"
#include "engine/world/camera.h"

namespace Brumbold {

// A progress picture that faces the main camera. Sets "Active" in its animator while any of it is
// visible.
class RadialTimer final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<RadialTimer>& type);

  void UpdateTimer(float progress, bool show);

  // The last progress, even if it is hidden.
  float GetFillAmmount() const { return fillAmmount_; }

 private:
  void FaceCamera();

  engine::Ref<engine::Image> radialImage_;
  engine::Ref<engine::Animator> animator_;
  bool dontLookAtCam_ = false;
  bool toggleShow_ = false;

  engine::Ref<engine::Camera> cam_;
  float fillAmmount_ = 0;
};

}  // namespace Brumbold
