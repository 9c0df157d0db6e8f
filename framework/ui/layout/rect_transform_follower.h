#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

// Smoothly moves and resizes an element until it covers another element or a part of the screen.
class RectTransformFollower final : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<RectTransformFollower>& type);

  // The canvas that contains both rectTransform and followTransform.
  engine::Ref<engine::Canvas> canvas;
  engine::Ref<engine::RectTransform> rectTransform;
  // The element that rectTransform follows. If empty, rectTransform moves to `rectangle`, which is
  // in screen pixels.
  engine::Ref<engine::RectTransform> followTransform;
  engine::Rectangle rectangle;
  // The fraction of the distance to the target that is left after one second. Higher values make
  // the movement slower.
  float smoothing = 0.01f;
  // Makes the element move along a curve instead of a straight line. 0 means a straight line.
  float displacement = 0;

  void OnFrame() override;
};

}  // namespace Brumbold::Ui
