/*
 * Keeps a selector's single state as an integer and turns it into text and back through the
 * enumeration's table. The text is built on first request and cached; SetStateValue drops the
 * cache when the number changes.
 */
#include "framework/ui/data/ui_data_storage_node_selector_enumeration.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeSelectorEnumerationBase::Describe(
    engine::TypeBuilder<UiDataStorageNodeSelectorEnumerationBase>& type) {
  type.Base<UiDataStorageNodeSelector>();
  type.Member("state", &UiDataStorageNodeSelectorEnumerationBase::state_).Private();
}

const std::string& UiDataStorageNodeSelectorEnumerationBase::GetCurrentStateString() const {
  // The returned reference points into the cache, so it is valid only until SetStateValue next
  // stores a different number.
  if (!cachedStateString_) {
    cachedStateString_ = state_.GetTable().Format(state_.GetValue());
  }
  return *cachedStateString_;
}

void UiDataStorageNodeSelectorEnumerationBase::SetCurrentStateString(
    const std::string& /*stateString*/) {
  throw engine::InvalidOperationError("Set the state with 'CurrentState'");
}

void UiDataStorageNodeSelectorEnumerationBase::SetStateValue(std::int64_t value) {
  if (value != state_.GetValue()) {
    state_.SetValue(value);
    cachedStateString_.reset();
  }
  // The cache is reset before this call, so code that StateSet runs reads the new text.
  StateSet();
}

std::int64_t UiDataStorageNodeSelectorEnumerationBase::ParseState(
    const std::string& stateString) const {
  const std::optional<std::int64_t> value = state_.GetTable().Parse(stateString);
  if (!value) {
    throw engine::ArgumentError("There is no state \"" + stateString + "\".");
  }
  return *value;
}

}  // namespace Brumbold::Ui
