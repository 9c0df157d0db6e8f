#pragma once

#include <cstddef>
#include <string_view>

namespace engine {

class ValueType;

// A number inside a value: the value itself, or an axis or channel of it. What is whole is rounded,
// and a boolean is true from a half on.
struct AnimatedNumber {
  // A part is "x" or "alpha"; empty for the whole value. A format error when that is no number.
  static AnimatedNumber Find(const ValueType& type, std::string_view part);

  float Get(const void* value) const { return get(static_cast<const std::byte*>(value) + offset); }
  void Set(void* value, float number) const {
    set(static_cast<std::byte*>(value) + offset, number);
  }

  std::size_t offset = 0;
  float (*get)(const void* place) = nullptr;
  void (*set)(void* place, float number) = nullptr;
};

}  // namespace engine
