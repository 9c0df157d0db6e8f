#pragma once

#include "engine/ui/controls/slider.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/controls/ui_data_storage_node_slider.h"

namespace Brumbold::Ui {

class UiSliderPopulator final : public BoundPopulator<UiDataStorageNodeSlider> {
 public:
  static void Describe(engine::TypeBuilder<UiSliderPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  engine::Ref<engine::Slider> slider_;
  FloatValue sliderValue_;
};

}  // namespace Brumbold::Ui
