#include "framework/ui/binding/controls/ui_data_storage_node_text_entry_button.h"

#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/text_value_nodes.h"

namespace Brumbold::Ui {

void UiDataStorageNodeTextEntryButton::Describe(
    engine::TypeBuilder<UiDataStorageNodeTextEntryButton>& type) {
  type.Base<UiDataStorageNodeInteractable>();
  ENGINE_MEMBERS(UiDataStorageNodeTextEntryButton, unsetText, displayText);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeTextEntryButton);

void UiDataStorageNodeTextEntryButton::OnInitialise(
    const engine::Ref<UiDataStorageNode>& original) {
  UiDataStorageNodeInteractable::OnInitialise(original);
  // unsetText is another node, which may not be initialised yet. Initialise its translation now,
  // because ShowText needs it.
  if (unsetText && unsetText->value != nullptr) {
    unsetText->value->Initialise(GetLocalisationConverter());
  }
  ShowText({});
}

void UiDataStorageNodeTextEntryButton::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNodeInteractable::RemapReferences(referenceMap);
  referenceMap.TryRemap(unsetText);
  referenceMap.TryRemap(displayText);
}

void UiDataStorageNodeTextEntryButton::OnChanged(const std::string& text, Secrecy secrecy) {
  if (secrecy == Secrecy::Secret) {
    // Don't count the bytes of the UTF-8 text, because a letter can have several bytes.
    const std::size_t starCount = engine::ToUtf16(text).size();
    ShowText(std::string(starCount, '*'));
  } else {
    ShowText(text);
  }
  changedAction_.Raise();
  changedActionShared_.Raise(this);
  changedActionWithValue_.Raise(text);
}

std::string UiDataStorageNodeTextEntryButton::GetUnsetText() const {
  return unsetText && unsetText->IsAssigned() ? unsetText->GetAssignedText() : std::string();
}

void UiDataStorageNodeTextEntryButton::ShowText(const std::string& text) const {
  if (displayText) {
    displayText->text.SetValue(text.empty() ? GetUnsetText() : text);
  }
}

}  // namespace Brumbold::Ui
