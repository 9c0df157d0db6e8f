#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "framework/ui/data/selector_state.h"
#include "framework/ui/data/ui_data_storage_node_selector.h"

namespace Brumbold::Ui {

// The part of UiDataStorageNodeSelectorBitmaskEnumeration that does not depend on the enumeration.
class UiDataStorageNodeSelectorBitmaskBase : public UiDataStorageNodeSelector {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeSelectorBitmaskBase>& type);

  std::vector<std::string> GetStateStringList() const override { return bitmask_.GetNames(); }
  // The names of all set flags, lowest bit first, such as "Leaderboards,Rate". A flag without a
  // name appears as its number.
  const std::string& GetCurrentStateString() const override;
  void SetCurrentStateString(const std::string& stateString) override;

  void ClearState() { ChangeFlags(0); }
  bool IsStateEmpty() const { return GetFlags() == 0; }

 protected:
  explicit UiDataStorageNodeSelectorBitmaskBase(const engine::EnumerationTable& table)
      : bitmask_(table) {}

  // Throws an OverflowError if the value is negative or uses more than 31 bits.
  static std::uint32_t ToFlags(std::int64_t value);
  std::uint32_t GetFlags() const { return ToFlags(bitmask_.GetValue()); }
  void ChangeFlags(std::uint32_t flags);
  bool SetFlags(std::uint32_t flags);
  bool UnsetFlags(std::uint32_t flags);
  std::int64_t ParseFlags(const std::string& stateString) const;

 private:
  SelectorState bitmask_;
  mutable std::optional<std::string> cachedStateString_;
};

// A selector that can be in several states at once. The enumeration's values are flags in the bits
// 0 to 30.
template <typename TEnumeration>
class UiDataStorageNodeSelectorBitmaskEnumeration : public UiDataStorageNodeSelectorBitmaskBase {
 public:
  ENGINE_BASES(UiDataStorageNodeSelectorBitmaskEnumeration, UiDataStorageNodeSelectorBitmaskBase);

  UiDataStorageNodeSelectorBitmaskEnumeration()
      : UiDataStorageNodeSelectorBitmaskBase(engine::GetEnumerationTable<TEnumeration>()) {}

  // Return false if nothing changed.
  bool SetState(TEnumeration state) { return SetFlags(Convert(state)); }
  bool UnsetState(TEnumeration state) { return UnsetFlags(Convert(state)); }
  void SetState(TEnumeration state, bool value) {
    if (value) {
      SetState(state);
    } else {
      UnsetState(state);
    }
  }
  // Returns whether all flags of `state` are set.
  bool HasState(TEnumeration state) const {
    return (GetFlags() & Convert(state)) == Convert(state);
  }

  // Returns no flags if the text is not valid.
  TEnumeration GetState(const std::string& stateString) const {
    return static_cast<TEnumeration>(ParseFlags(stateString));
  }

 private:
  static std::uint32_t Convert(TEnumeration state) {
    return ToFlags(static_cast<std::int64_t>(state));
  }
};

}  // namespace Brumbold::Ui
