/*
 * Binds an engine Slider to a UiDataStorageNodeSlider by way of BoundPopulator, with a float value
 * held beside the slider and its own Setup and Refresh.
 */
#pragma once

#include "engine/ui/slider.h"
#include "framework/ui/populators/bound_populator.h"
#include "framework/ui/populators/ui_data_storage_node_slider.h"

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
