#pragma once

#include "engine/animation/animator.h"
#include "engine/scene/component.h"
#include "engine/ui/image.h"
#include "engine/world/camera.h"

namespace Brumbold {

// A picture that fills up with a progress and faces the main camera. Its animator's "Active" says
// whether any of it is shown.
class RadialTimer final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<RadialTimer>& type);

  void UpdateTimer(float progress, bool show);

  // The last progress, shown or not.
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
