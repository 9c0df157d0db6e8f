#pragma once

#include "engine/base/ref.h"

// Helpers for setters: they assign a value, and return whether it was different from the old one.
namespace Brumbold::Ui::SetPropertyUtility {

template <typename T>
bool SetStruct(T& currentValue, const T& newValue) {
  if (currentValue == newValue) {
    return false;
  }
  currentValue = newValue;
  return true;
}

// Assigns a reference, and returns whether it was different from the old one. Two empty references
// are equal.
template <typename T>
bool SetClass(engine::Ref<T>& currentValue, const engine::Ref<T>& newValue) {
  return SetStruct(currentValue, newValue);
}

}  // namespace Brumbold::Ui::SetPropertyUtility
