/*
 * Registers the translated and the untranslated text node with the type system and keeps the
 * translated one current. When that node is initialised, its value gets the localisation converter
 * and then a refresh on each language change. The subscription lasts until shutdown.
 */
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

template <typename TValue>
void UiDataStorageNodeTextOf<TValue>::Describe(engine::TypeBuilder<UiDataStorageNodeTextOf>& type) {
  type.template Base<UiDataStorageNodeTextCommon>();
  ENGINE_MEMBERS(UiDataStorageNodeTextOf, text);
}

void UiDataStorageNodeRawText::Describe(engine::TypeBuilder<UiDataStorageNodeRawText>& type) {
  type.Base<UiDataStorageNodeTextOf<StringValue>>();
}

void UiDataStorageNodeText::Describe(engine::TypeBuilder<UiDataStorageNodeText>& type) {
  type.Base<UiDataStorageNodeTextOf<LocalisationValue>>();
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeRawText);
ENGINE_REGISTER_TYPE(UiDataStorageNodeText);

void UiDataStorageNodeText::OnInitialise(const engine::Ref<UiDataStorageNode>& original) {
  UiDataStorageNodeTextOf::OnInitialise(original);
  text.Initialise(GetLocalisationConverter());
  // The handler holds a bare `this`, so the subscription must not outlive the node; OnShutdown
  // ends it.
  languageSubscription_ = GetManager()->LanguageHasChanged().Subscribe([this] { text.Refresh(); });
}

void UiDataStorageNodeText::OnShutdown() {
  languageSubscription_.End();
  UiDataStorageNodeTextOf::OnShutdown();
}

}  // namespace Brumbold::Ui
