/*
 * Changes the picture or the colour of an image with the state of a selector. Both components
 * choose their target in Setup and prepare their entries there, so that Refresh only has to look
 * up the entry for the current state. Neither remembers the last state, so each refresh applies
 * the look again.
 */
#include "framework/ui/binding/selectors/selector_image_populators.h"

#include "engine/type/type_builder.h"
#include "framework/ui/binding/selectors/selector_matching.h"

namespace Brumbold::Ui {

void UiSelectorPopulatorImage::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, state, imageData);
}

void UiSelectorPopulatorImage::Describe(engine::TypeBuilder<UiSelectorPopulatorImage>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorImage, image_, brumboldImage_, editorStateIndex_, stateList_);
}

void UiSelectorPopulatorImageColour::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, state, colourData);
}

void UiSelectorPopulatorImageColour::Describe(
    engine::TypeBuilder<UiSelectorPopulatorImageColour>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorImageColour, image_, brumboldImage_, stateList_);
}

ENGINE_REGISTER_TYPE(UiSelectorPopulatorImage);
ENGINE_REGISTER_TYPE(UiSelectorPopulatorImageColour);

std::vector<std::string> UiSelectorPopulatorImage::GetStateNameList() const {
  return GetStateNames(stateList_);
}

bool UiSelectorPopulatorImage::Setup() {
  target_.SetTarget(ImageTarget::Choose(brumboldImage_, image_));
  if (!UiSelectorPopulator::Setup() || !target_) {
    return false;
  }
  target_.Bind(stateList_);
  return true;
}

void UiSelectorPopulatorImage::Refresh() {
  if (target_) {
    // FindState returns null for a state without an entry, and Show takes this as a request for
    // the original look.
    target_.Show(FindState(stateList_, GetSelector()->GetCurrentStateString()));
  }
}

bool UiSelectorPopulatorImageColour::Setup() {
  // ImageTarget::Choose would prefer brumboldImage_, but here image_ comes first.
  target_ = image_ ? ImageTarget(image_) : ImageTarget(brumboldImage_);
  if (!UiSelectorPopulator::Setup() || !target_) {
    return false;
  }
  // Read the colour before the first refresh changes it. It serves states without an entry, and is
  // also the default for each entry's value.
  defaultColour_ = target_->GetColour();
  for (State& state : stateList_) {
    state.colourValue = ColourValue(GetSelector(), state.colourData, defaultColour_);
  }
  return true;
}

void UiSelectorPopulatorImageColour::Refresh() {
  if (target_) {
    const State* const state = FindState(stateList_, GetSelector()->GetCurrentStateString());
    // The value is read in each refresh, not just when the state changes.
    target_->SetColour(state != nullptr ? state->colourValue.GetValue() : defaultColour_);
  }
}

}  // namespace Brumbold::Ui
