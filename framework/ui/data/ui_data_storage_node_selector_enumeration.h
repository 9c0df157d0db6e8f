#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/ui/data/selector_state.h"
#include "framework/ui/data/ui_data_storage_node_selector.h"

namespace Brumbold::Ui {

// The part of UiDataStorageNodeSelectorEnumeration that does not depend on the enumeration.
class UiDataStorageNodeSelectorEnumerationBase : public UiDataStorageNodeSelector {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeSelectorEnumerationBase>& type);

  std::vector<std::string> GetStateStringList() const override { return state_.GetNames(); }
  const std::string& GetCurrentStateString() const override;
  void SetCurrentStateString(const std::string& stateString) override;

 protected:
  explicit UiDataStorageNodeSelectorEnumerationBase(const engine::EnumerationTable& table)
      : state_(table) {}

  std::int64_t GetStateValue() const { return state_.GetValue(); }
  void SetStateValue(std::int64_t value);
  std::int64_t ParseState(const std::string& stateString) const;

 private:
  SelectorState state_;
  mutable std::optional<std::string> cachedStateString_;
};

// A selector with one state for each value of an enumeration. Setting the state raises
// StateSetAction even if the new state equals the old one.
template <typename TEnumeration>
class UiDataStorageNodeSelectorEnumeration : public UiDataStorageNodeSelectorEnumerationBase {
 public:
  ENGINE_BASES(UiDataStorageNodeSelectorEnumeration, UiDataStorageNodeSelectorEnumerationBase);

  UiDataStorageNodeSelectorEnumeration()
      : UiDataStorageNodeSelectorEnumerationBase(engine::GetEnumerationTable<TEnumeration>()) {}

  TEnumeration GetCurrentState() const { return static_cast<TEnumeration>(GetStateValue()); }
  void SetCurrentState(TEnumeration value) { SetStateValue(static_cast<std::int64_t>(value)); }

  // Parses the exact name or the number of a state. Throws an ArgumentError for anything else.
  TEnumeration GetState(const std::string& stateString) const {
    return static_cast<TEnumeration>(ParseState(stateString));
  }
};

}  // namespace Brumbold::Ui
