#include "framework/ui/binding/controls/ui_switch_populator.h"

#include <algorithm>

#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiSwitchPopulator::Describe(engine::TypeBuilder<UiSwitchPopulator>& type) {
  type.Base<ClickPopulator<UiDataStorageNodeSwitch>>();
  type.Member("switchData", &UiSwitchPopulator::node_);
  ENGINE_MEMBERS(UiSwitchPopulator, slider_, fillFitter_, sliderOffset_, fillRatio_,
                 slideDuration_);
}
ENGINE_REGISTER_TYPE(UiSwitchPopulator);

void UiSwitchPopulator::Initialise() {
  ClickPopulator::Initialise();
  stateValue_ = BooleanValue(node_, node_->state, node_->defaultState);
  if (slider_) {
    sliderPosition_ = slider_->GetAnchoredPosition();
  }
  if (fillFitter_) {
    fillAspectRatio_ = fillFitter_->GetAspectRatio();
  }
}

void UiSwitchPopulator::Refresh() {
  ClickPopulator::Refresh();
  const engine::Ref<UiManagerServices> manager = node_->GetManager();
  // Without a duration, the knob jumps to its new place.
  const float step = slideDuration_ > 0 && manager ? manager->GetDeltaTime() / slideDuration_ : 1;
  const float change = stateValue_.GetValue() ? step : -step;
  slideProgress_ = std::clamp(slideProgress_ + change, 0.0f, 1.0f);
  if (slider_) {
    // sliderOffset_ is in multiples of the knob's size.
    slider_->SetAnchoredPosition(sliderPosition_ +
                                 slider_->GetRectangle().Size() * sliderOffset_ * slideProgress_);
  }
  if (fillFitter_) {
    fillFitter_->SetAspectRatio(engine::Lerp(fillAspectRatio_, fillRatio_, slideProgress_));
  }
}

}  // namespace Brumbold::Ui
