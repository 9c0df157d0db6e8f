#include "framework/ui/data/ui_data_storage_node_selector_bitmask_enumeration.h"

#include <limits>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeSelectorBitmaskBase::Describe(
    engine::TypeBuilder<UiDataStorageNodeSelectorBitmaskBase>& type) {
  type.Base<UiDataStorageNodeSelector>();
  type.Member("bitmask", &UiDataStorageNodeSelectorBitmaskBase::bitmask_).Private();
}

const std::string& UiDataStorageNodeSelectorBitmaskBase::GetCurrentStateString() const {
  if (cachedStateString_) {
    return *cachedStateString_;
  }
  std::string names;
  const std::uint32_t flags = GetFlags();
  // This loop ends because bit 31 is never set: ToFlags rejects it.
  for (std::uint32_t flag = 1; flag <= flags; flag <<= 1) {
    if ((flags & flag) == 0) {
      continue;
    }
    if (!names.empty()) {
      names += ",";
    }
    const std::string_view name = bitmask_.GetTable().FindName(flag);
    names += name.empty() ? std::to_string(flag) : std::string(name);
  }
  cachedStateString_ = std::move(names);
  return *cachedStateString_;
}

void UiDataStorageNodeSelectorBitmaskBase::SetCurrentStateString(
    const std::string& /*stateString*/) {
  throw engine::InvalidOperationError("Set the state with 'AddState() or RemoveState()'");
}

std::uint32_t UiDataStorageNodeSelectorBitmaskBase::ToFlags(std::int64_t value) {
  if (value < 0 || value > std::numeric_limits<std::int32_t>::max()) {
    throw engine::OverflowError("Flags must be in the bits 0 to 30.");
  }
  return static_cast<std::uint32_t>(value);
}

void UiDataStorageNodeSelectorBitmaskBase::ChangeFlags(std::uint32_t flags) {
  bitmask_.SetValue(flags);
  cachedStateString_.reset();
  StateSet();
}

bool UiDataStorageNodeSelectorBitmaskBase::SetFlags(std::uint32_t flags) {
  const bool hasChanged = (flags & ~GetFlags()) != 0;
  if (hasChanged) {
    ChangeFlags(GetFlags() | flags);
  }
  return hasChanged;
}

bool UiDataStorageNodeSelectorBitmaskBase::UnsetFlags(std::uint32_t flags) {
  const bool hasChanged = (flags & GetFlags()) != 0;
  if (hasChanged) {
    ChangeFlags(GetFlags() & ~flags);
  }
  return hasChanged;
}

std::int64_t UiDataStorageNodeSelectorBitmaskBase::ParseFlags(
    const std::string& stateString) const {
  return bitmask_.GetTable().Parse(stateString).value_or(0);
}

}  // namespace Brumbold::Ui
