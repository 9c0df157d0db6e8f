#include "framework/ui/data/ui_data_storage_node_selector.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeSelector::Describe(engine::TypeBuilder<UiDataStorageNodeSelector>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeSelector, referenceList);
}

void UiDataStorageNodeSelector::OnStateStarted(const std::string& stateString) {
  stateStartedAction_.Raise(stateString);
}

void UiDataStorageNodeSelector::OnStateComplete(const std::string& stateString) {
  stateCompleteAction_.Raise(stateString);
}

void UiDataStorageNodeSelector::OnStateChangeStarted(const std::string& stateString) {
  stateChangeHasStarted_.Raise(stateString);
}

void UiDataStorageNodeSelector::OnStateChangeEnded(const std::string& stateString) {
  stateChangeHasEnded_.Raise(stateString);
}

void UiDataStorageNodeSelector::RemapReferences(const ReferenceMap& referenceMap) {
  UiDataStorageNode::RemapReferences(referenceMap);
  referenceMap.RemapAll(referenceList);
}

}  // namespace Brumbold::Ui
