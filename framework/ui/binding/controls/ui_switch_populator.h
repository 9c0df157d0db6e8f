#pragma once

#include <glm/vec2.hpp>

#include "engine/ui/layout/aspect_ratio_fitter.h"
#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/controls/ui_data_storage_node_switch.h"
#include "framework/ui/binding/controls/ui_interactable_populator.h"

namespace Brumbold::Ui {

// Slides the knob of a switch, and resizes the fill behind it.
class UiSwitchPopulator final : public ClickPopulator<UiDataStorageNodeSwitch> {
 public:
  static void Describe(engine::TypeBuilder<UiSwitchPopulator>& type);

 protected:
  void Initialise() override;
  void Refresh() override;

 private:
  engine::Ref<engine::RectTransform> slider_;
  engine::Ref<engine::AspectRatioFitter> fillFitter_;
  // How far the knob slides, in multiples of its own size.
  glm::vec2 sliderOffset_{0};
  float fillRatio_ = 1;
  // In seconds.
  float slideDuration_ = 0.25f;

  BooleanValue stateValue_;
  // The knob's position and the fill's aspect ratio while the switch is off.
  glm::vec2 sliderPosition_{0};
  float fillAspectRatio_ = 1;
  // How far the switch has moved, from 0 (off) to 1 (on).
  float slideProgress_ = 0;
};

}  // namespace Brumbold::Ui
