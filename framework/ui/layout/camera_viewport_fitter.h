#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "engine/world/camera.h"

namespace Brumbold::Ui {

// Makes a camera draw only to the part of the screen that a UI element covers.
class CameraViewportFitter final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<CameraViewportFitter>& type);

  void Refresh();

  void OnStart() override;
  void OnFrame() override { Refresh(); }

 private:
  bool IsComplete() const { return rectTransform_ && targetCamera_ && canvas_; }

  engine::Ref<engine::RectTransform> rectTransform_;
  engine::Ref<engine::Canvas> canvas_;
  engine::Ref<engine::Camera> targetCamera_;
};

}  // namespace Brumbold::Ui
