#pragma once

#include <cmath>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include "engine/maths/colour.h"
#include "engine/maths/geometry.h"
#include "framework/ui/data/data_value_structs.h"

// Decides whether the new value of a DataValue equals the old one. Texts and structs are compared
// by content, assets and pointers by identity, and NaN equals NaN.
namespace Brumbold::Ui {

template <typename T>
bool IsSameValue(const T& left, const T& right) {
  return left == right;
}
inline bool IsSameValue(float left, float right) {
  return left == right || (std::isnan(left) && std::isnan(right));
}
inline bool IsSameValue(const glm::vec2& left, const glm::vec2& right) {
  return IsSameValue(left.x, right.x) && IsSameValue(left.y, right.y);
}
inline bool IsSameValue(const glm::vec3& left, const glm::vec3& right) {
  return IsSameValue(left.x, right.x) && IsSameValue(left.y, right.y) &&
         IsSameValue(left.z, right.z);
}
inline bool IsSameValue(const engine::Colour& left, const engine::Colour& right) {
  return IsSameValue(left.red, right.red) && IsSameValue(left.green, right.green) &&
         IsSameValue(left.blue, right.blue) && IsSameValue(left.alpha, right.alpha);
}
inline bool IsSameValue(const engine::Rectangle& left, const engine::Rectangle& right) {
  return IsSameValue(left.x, right.x) && IsSameValue(left.y, right.y) &&
         IsSameValue(left.width, right.width) && IsSameValue(left.height, right.height);
}
template <typename T>
bool IsSameValue(const StringPair<T>& left, const StringPair<T>& right) {
  return left.key == right.key && IsSameValue(left.value, right.value);
}

// The value of a DataValue before it is first set.
template <typename T>
T GetDefaultValue() {
  return T{};
}
template <>
inline engine::Colour GetDefaultValue() {
  return engine::transparent;
}

}  // namespace Brumbold::Ui
