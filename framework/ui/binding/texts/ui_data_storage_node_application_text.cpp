/*
 * Supplies the application's name and version as texts that are looked up on each call instead of
 * being stored. Both FormatText methods ignore the text they are given and pass the result of
 * GetAssignedText to the base class, so the assigned and the formatted text have the same source.
 */
#include "framework/ui/binding/texts/ui_data_storage_node_application_text.h"

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/device/application_info.h"

namespace Brumbold::Ui {

void UiDataStorageNodeApplicationNameText::Describe(
    engine::TypeBuilder<UiDataStorageNodeApplicationNameText>& type) {
  type.Base<UiDataStorageNodeRawText>();
}

void UiDataStorageNodeVersionText::Describe(
    engine::TypeBuilder<UiDataStorageNodeVersionText>& type) {
  type.Base<UiDataStorageNodeRawText>();
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeApplicationNameText);
ENGINE_REGISTER_TYPE(UiDataStorageNodeVersionText);

std::string UiDataStorageNodeApplicationNameText::GetAssignedText() const {
  return bypassFormatting ? text.GetValue()
                          : engine::GetService<engine::ApplicationFacts>().productName;
}

std::string UiDataStorageNodeApplicationNameText::FormatText(std::string /*originalText*/) const {
  return UiDataStorageNodeRawText::FormatText(GetAssignedText());
}

std::string UiDataStorageNodeVersionText::GetAssignedText() const {
  if (bypassFormatting) {
    return text.GetValue();
  }
  std::string version = engine::GetService<engine::ApplicationFacts>().version +
                        ApplicationInfo::GetBuildNumberSuffix();
  // The check avoids a trailing dot when GetSuffix returns nothing, as it does unless a subclass
  // overrides it.
  if (const std::string suffixText = GetSuffix(); !suffixText.empty()) {
    version += "." + suffixText;
  }
  return version;
}

std::string UiDataStorageNodeVersionText::FormatText(std::string /*originalText*/) const {
  return UiDataStorageNodeRawText::FormatText(GetAssignedText());
}

}  // namespace Brumbold::Ui
