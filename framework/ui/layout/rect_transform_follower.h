#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

// Glides an element over another one, or over a part of the screen, and takes their size on the
// way.
class RectTransformFollower final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<RectTransformFollower>& type);

  // The canvas of both elements.
  engine::Ref<engine::Canvas> canvas;
  engine::Ref<engine::RectTransform> rectTransform;
  // Without one, the rectangle counts.
  engine::Ref<engine::RectTransform> followTransform;
  engine::Rectangle rectangle;
  // The part of the way that is left after one second.
  float smoothing = 0.01f;
  // Bends the way to the side.
  float displacement = 0;

  void OnFrame() override;
};

}  // namespace Brumbold::Ui
