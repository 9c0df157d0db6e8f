#pragma once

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

}  // namespace Brumbold::Ui::SetPropertyUtility
