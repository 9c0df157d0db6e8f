/*
 * Ties the offer of a rewarded video to one selector state, acting only when the state string
 * changes.
 */
#include "template/adverts/random_advert_selector.h"

#include "engine/type/type_builder.h"

namespace Template {

void UiSelectorPopulatorRandomAdvert::Describe(
    engine::TypeBuilder<UiSelectorPopulatorRandomAdvert>& type) {
  type.Base<Brumbold::Ui::UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorRandomAdvert, onState_, randomAdvert_);
}
ENGINE_REGISTER_TYPE(UiSelectorPopulatorRandomAdvert);

void UiSelectorPopulatorRandomAdvert::Refresh() {
  const std::string& state = GetSelector()->GetCurrentStateString();
  // `previousState_` holds no value before the first call, so that call gets past this check even
  // if the state is an empty string.
  if (previousState_ == state) {
    return;
  }
  previousState_ = state;
  if (state == onState_) {
    randomAdvert_->Show();
  } else {
    randomAdvert_->Hide();
  }
}

}  // namespace Template
