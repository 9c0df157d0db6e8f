#pragma once

#include "engine/ui/canvas.h"
#include "engine/ui/layout_element_interface.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

// Makes its element cover the whole screen, regardless of its parents' positions and scales.
class FullScreenTransform final : public engine::Component, public engine::ILayoutSelfController {
 public:
  static void Describe(engine::TypeBuilder<FullScreenTransform>& type);

  void SetCanvas(const engine::Ref<engine::Canvas>& canvas) { canvas_ = canvas; }
  // Returns an empty reference if no canvas is set.
  engine::Ref<engine::Canvas> GetRootCanvas() const;

  void Adjust();

  void SetLayoutHorizontal() override {}
  void SetLayoutVertical() override {}

  void OnFrame() override { Adjust(); }

 private:
  engine::Ref<engine::Canvas> canvas_;
};

}  // namespace Brumbold::Ui
