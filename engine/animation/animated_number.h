#pragma once

#include <cstddef>
#include <string_view>

namespace engine {

class ValueType;

// Gets and sets a number: either a whole value, or a part of one, such as the x of a vector or the
// alpha of a colour. `Set` rounds the number if the value is an integer. For a boolean, 0.5 or more
// means true.
struct AnimatedNumber {
  // `part` is a name like "x" or "alpha", or empty for the whole value. Throws FormatError if there
  // is no such part, or if the whole value is not a number.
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
