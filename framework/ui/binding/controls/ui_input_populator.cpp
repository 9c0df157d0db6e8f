#include "framework/ui/binding/controls/ui_input_populator.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiInputPopulator::Describe(engine::TypeBuilder<UiInputPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeInput>>();
  type.Member("inputData", &UiInputPopulator::node_);
  ENGINE_MEMBERS(UiInputPopulator, inputField_);
}
ENGINE_REGISTER_TYPE(UiInputPopulator);

bool UiInputPopulator::Setup() {
  if (!node_ || !inputField_) {
    return false;
  }
  stringValue_ = StringValue(node_, node_->stringValue, inputField_->GetText());
  contentType_ = EnumerationValue<engine::InputContentType>(node_, node_->contentType,
                                                            inputField_->GetContentType());
  characterLimitValue_ =
      IntegerValue(node_, node_->characterLimitValue, inputField_->GetCharacterLimit());
  lineLimitValue_ = IntegerValue(node_, node_->lineLimitValue, inputField_->GetLineLimit());
  hideInputValue_ = BooleanValue(node_, node_->hideInputValue, inputField_->HidesInput());
  canEdit_ = BooleanValue(node_, node_->canEdit, inputField_->IsInteractableSelf());
  inputField_->SetText(stringValue_.GetValue());
  return true;
}

void UiInputPopulator::RegisterObservers() {
  AddSubscription(inputField_->ValueChanged().Subscribe([this](const std::string& text) {
    if (node_) {
      node_->OnChanged(text);
    }
  }));
  AddSubscription(inputField_->EditEnded().Subscribe([this](const std::string& text) {
    if (node_) {
      node_->OnComplete(text);
    }
  }));
  // Set the text here instead of in Refresh. Refresh also runs when other values change, and would
  // overwrite what the player has typed.
  const auto showText = [this] {
    if (inputField_) {
      inputField_->SetText(stringValue_.GetValue());
    }
  };
  AddSubscription(stringValue_.OnDataValueChanged().Subscribe(
      [showText](const std::string&, const std::string&) { showText(); }));
  AddSubscription(stringValue_.OnDataValueUnset().Subscribe(showText));

  RegisterForObservation(contentType_);
  RegisterForObservation(characterLimitValue_);
  RegisterForObservation(lineLimitValue_);
  RegisterForObservation(hideInputValue_);
  RegisterForObservation(canEdit_);
}

void UiInputPopulator::Refresh() {
  if (!inputField_) {
    return;
  }
  inputField_->SetContentType(contentType_.GetValue());
  inputField_->SetCharacterLimit(characterLimitValue_.GetValue());
  inputField_->SetLineLimit(lineLimitValue_.GetValue());
  inputField_->SetHidesInput(hideInputValue_.GetValue());
  inputField_->SetInteractable(canEdit_.GetValue());
  const bool isKeyboardRequested = node_->AcquireSelected();
  if (isKeyboardRequested) {
    inputField_->Select();
  }
}

}  // namespace Brumbold::Ui
