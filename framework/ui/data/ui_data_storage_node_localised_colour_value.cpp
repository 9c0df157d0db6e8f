#include "framework/ui/data/ui_data_storage_node_localised_colour_value.h"

#include "engine/text/text.h"
#include "engine/type/type_builder.h"
#include "framework/base/locale.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiDataStorageNodeLocalisedColourValue::Entry::Describe(engine::TypeBuilder<Entry>& type) {
  ENGINE_MEMBERS(Entry, language, value, used, reference);
}

void UiDataStorageNodeLocalisedColourValue::Describe(
    engine::TypeBuilder<UiDataStorageNodeLocalisedColourValue>& type) {
  type.Base<UiDataStorageNodeColourValue>();
  ENGINE_MEMBERS(UiDataStorageNodeLocalisedColourValue, reference, entryList);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeLocalisedColourValue);

bool UiDataStorageNodeLocalisedColourValue::IsAssigned() const {
  if (const Entry* const entry = FindEntry()) {
    return entry->IsAssigned();
  }
  return reference ? reference->IsAssigned() : UiDataStorageNodeColourValue::IsAssigned();
}

const engine::Colour& UiDataStorageNodeLocalisedColourValue::GetValue() const {
  // The current language's colour comes first, then the referenced node's, then this node's own.
  if (const Entry* const entry = FindEntry(); entry != nullptr && entry->IsAssigned()) {
    return entry->GetColour();
  }
  if (reference && reference->IsAssigned()) {
    return reference->GetAssignedValue();
  }
  return overridden_ ? overrideValue_ : value;
}

void UiDataStorageNodeLocalisedColourValue::OnAfterLoad() {
  UiDataStorageNodeColourValue::OnAfterLoad();
  map_.clear();
  for (std::size_t index = 0; index < entryList.size(); ++index) {
    map_[engine::ToLower(entryList[index].language)] = index;
  }
}

const UiDataStorageNodeLocalisedColourValue::Entry*
UiDataStorageNodeLocalisedColourValue::FindEntry() const {
  const engine::Ref<UiManagerServices> manager = GetManager();
  const std::string language =
      manager ? manager->GetLocalisationConverter()->GetLanguage() : Locale::GetLanguage();
  const auto found = map_.find(language);
  return found != map_.end() ? &entryList[found->second] : nullptr;
}

}  // namespace Brumbold::Ui
