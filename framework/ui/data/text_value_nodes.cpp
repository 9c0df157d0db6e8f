/*
 * Supplies the text of nodes that hold a translated string or a fact about the application. A
 * translated node prepares its string when the panel opens and refreshes it at each language
 * change until it shuts down.
 */
#include "framework/ui/data/text_value_nodes.h"

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "framework/ui/data/data_value_definition.h"
#include "framework/ui/data/ui_manager_services.h"
#include "framework/utilities/device/application_info.h"

namespace Brumbold::Ui {

UI_DEFINE_DATA_VALUE(ConstantStringValue);

ENGINE_REGISTER_TYPE(UiDataStorageNodeStringValue);
ENGINE_REGISTER_TYPE(UiDataStorageNodeLocalisationValue);
ENGINE_REGISTER_TYPE(UiDataStorageNodeConstantStringValue);

std::string UiDataStorageNodeLocalisationValue::GetAssignedText() const {
  const std::shared_ptr<Localisation::LocalisationString>& text = GetAssignedValue();
  return text != nullptr ? text->GetValue() : std::string();
}

void UiDataStorageNodeLocalisationValue::OnInitialise(
    const engine::Ref<UiDataStorageNode>& original) {
  UiDataStorageNodeTextValue::OnInitialise(original);
  if (value != nullptr) {
    // Needs the panel's manager, which the node reaches through its container, so the container
    // must have its manager by now.
    value->Initialise(GetLocalisationConverter());
  }
  // Translate this node's texts again when the language changes.
  languageSubscription_ = GetManager()->LanguageHasChanged().Subscribe([this] {
    // The fields are read when the language changes, not when the node subscribes, so an override
    // that was set in the meantime is refreshed too. Either of them may be null.
    for (const auto& text : {value, overrideValue_}) {
      if (text != nullptr) {
        text->Refresh();
      }
    }
  });
}

void UiDataStorageNodeLocalisationValue::OnShutdown() {
  // The handler holds a plain pointer to this node, so it must not outlive the node.
  languageSubscription_.End();
  UiDataStorageNodeTextValue::OnShutdown();
}

std::string UiDataStorageNodeConstantStringValue::GetAssignedText() const {
  const engine::ApplicationFacts& facts = engine::GetService<engine::ApplicationFacts>();
  switch (value) {
    case ConstantValue::ApplicationName:
      return facts.productName;
    case ConstantValue::Version:
      return facts.version + ApplicationInfo::GetBuildNumberSuffix();
  }
  // Only reached if value holds a number that has no case above.
  throw engine::NotImplementedError(engine::GetEnumerationName(value) + " is not yet supported");
}

}  // namespace Brumbold::Ui
