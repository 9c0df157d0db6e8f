/*
 * Works out the current state of selector nodes as text and registers the selector classes with
 * the engine. The notch and device selectors take their state from DeviceHelper, and the index
 * selector takes it from a number. Since callers get a reference to the text, each of these keeps
 * its string in a static or in the node itself. Setting a state by text throws for the notch and
 * the index, whose states come from elsewhere.
 */
#include "framework/ui/data/selector_nodes.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/utilities/device/device_helper.h"

namespace Brumbold::Ui {

ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorToggle);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorNotch);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorQuadrant);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorFtueUiButtonValues);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorFtueUiTopValues);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorDevice);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorNavigationBarBitmask);

const std::string& UiDataStorageNodeSelectorNotch::GetCurrentStateString() const {
  // Evaluated at the first call and kept until the program ends, so a later change of isIPhoneX
  // has no effect here.
  static const std::string current =
      engine::GetEnumerationName(Helper::DeviceHelper::isIPhoneX ? State::IPhoneX : State::None);
  return current;
}

void UiDataStorageNodeSelectorNotch::SetCurrentStateString(const std::string& /*stateString*/) {
  throw engine::InvalidOperationError("The Notch value cannot be set");
}

// The values run clockwise from the bottom left, so the two flags can't be combined as bits. For
// example, bottom = true and left = false gives BottomRight, which is 3.
Quadrant UiDataStorageNodeSelectorQuadrant::GetQuadrant(bool bottom, bool left) {
  if (bottom) {
    return left ? Quadrant::BottomLeft : Quadrant::BottomRight;
  }
  return left ? Quadrant::TopLeft : Quadrant::TopRight;
}

void UiDataStorageNodeSelectorIndex::Describe(
    engine::TypeBuilder<UiDataStorageNodeSelectorIndex>& type) {
  type.Base<UiDataStorageNodeSelector>();
  ENGINE_MEMBERS(UiDataStorageNodeSelectorIndex, index);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorIndex);

const std::vector<std::string>& UiDataStorageNodeSelectorIndex::GetEditorIndexList() {
  // The indices that an editor offers. Code can set higher ones.
  constexpr int offeredCount = 32;
  // Built at the first call and then shared by all index selectors.
  static const std::vector<std::string> list = [] {
    std::vector<std::string> numbers;
    for (int number = 0; number < offeredCount; ++number) {
      numbers.push_back(std::to_string(number));
    }
    return numbers;
  }();
  return list;
}

const std::string& UiDataStorageNodeSelectorIndex::GetCurrentStateString() const {
  const int current = index.IsAssigned() ? index.GetValue() : 0;
  // The cache starts as 0 and "0", so the two fields match before the first conversion and must
  // always change together. The returned reference is to the cached string: a caller that got "5"
  // sees "40" in it after the index has become 40 and this method has run again.
  if (current != cachedIndex_) {
    cachedIndex_ = current;
    cachedStateString_ = std::to_string(current);
  }
  return cachedStateString_;
}

void UiDataStorageNodeSelectorIndex::SetCurrentStateString(const std::string& /*stateString*/) {
  throw engine::InvalidOperationError("Set the index with index.Value");
}

std::vector<std::string> UiDataStorageNodeSelectorDevice::GetStateStringList() const {
  return {"iOS", "Android", "Unknown"};
}

const std::string& UiDataStorageNodeSelectorDevice::GetCurrentStateString() const {
  static const std::string current(Helper::DeviceHelper::platform);
  return current;
}

void UiDataStorageNodeSelectorGeneric::Describe(
    engine::TypeBuilder<UiDataStorageNodeSelectorGeneric>& type) {
  type.Base<UiDataStorageNodeSelector>();
  type.Member("currentStateString", &UiDataStorageNodeSelectorGeneric::currentStateString_)
      .Private();
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeSelectorGeneric);

}  // namespace Brumbold::Ui
