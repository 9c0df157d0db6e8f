#pragma once

#include "engine/base/ref.h"

// For setters that have to do something after a real change only: whether the value was another
// one.
namespace Brumbold::Ui::SetPropertyUtility {

template <typename T>
bool SetStruct(T& currentValue, const T& newValue) {
  if (currentValue == newValue) {
    return false;
  }
  currentValue = newValue;
  return true;
}

// The same for references. An empty one equals another empty one.
template <typename T>
bool SetClass(engine::Ref<T>& currentValue, const engine::Ref<T>& newValue) {
  return SetStruct(currentValue, newValue);
}

}  // namespace Brumbold::Ui::SetPropertyUtility
