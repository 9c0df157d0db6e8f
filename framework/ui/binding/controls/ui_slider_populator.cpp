#include "framework/ui/binding/controls/ui_slider_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiSliderPopulator::Describe(engine::TypeBuilder<UiSliderPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeSlider>>();
  type.Member("sliderData", &UiSliderPopulator::node_);
  ENGINE_MEMBERS(UiSliderPopulator, slider_);
}
ENGINE_REGISTER_TYPE(UiSliderPopulator);

bool UiSliderPopulator::Setup() {
  if (!node_ || !slider_) {
    return false;
  }
  sliderValue_ = FloatValue(node_, node_->value, slider_->GetValue());
  const FloatValue minimum(node_, node_->minimumValue, slider_->GetMinimum());
  const FloatValue maximum(node_, node_->maximumValue, slider_->GetMaximum());
  slider_->SetMinimum(minimum.GetValue());
  slider_->SetMaximum(maximum.GetValue());
  // Subscribe after setting the range, because a new range may move the slider. The slider's new
  // position would then overwrite the value in the data node.
  AddSubscription(slider_->ValueChanged().Subscribe([this](float value) {
    if (node_) {
      node_->OnSliderChanged(value);
    }
  }));
  return true;
}

void UiSliderPopulator::Refresh() {
  if (slider_) {
    slider_->SetValue(sliderValue_.GetValue());
  }
}

}  // namespace Brumbold::Ui
