#include "engine/animation/animated_number.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <string>

#include "engine/type/type_builder.h"

namespace engine {

namespace {

template <typename Number>
float GetNumber(const void* place) {
  return static_cast<float>(*static_cast<const Number*>(place));
}

template <typename Number>
void SetNumber(void* place, float number) {
  Number& target = *static_cast<Number*>(place);
  if constexpr (std::is_same_v<Number, bool>) {
    target = number >= 0.5f;
  } else if constexpr (std::is_integral_v<Number>) {
    using Limits = std::numeric_limits<Number>;
    const double rounded = std::round(static_cast<double>(number));
    // Clamp the number, because casting an out-of-range double to an integer is undefined
    // behaviour.
    //
    // The largest 64-bit integer is rounded up when it becomes a double, and is then out of range
    // itself. So use >= instead of >.
    target = rounded >= static_cast<double>(Limits::max())   ? Limits::max()
             : rounded <= static_cast<double>(Limits::min()) ? Limits::min()
                                                             : static_cast<Number>(rounded);
  } else {
    target = number;
  }
}

template <typename... Numbers>
AnimatedNumber FindNumber(const ValueType& type) {
  AnimatedNumber found;
  const auto check = [&]<typename Number>(const Number*) {
    if (type.GetIndex() == typeid(Number)) {
      found = {0, &GetNumber<Number>, &SetNumber<Number>};
    }
  };
  (check(static_cast<const Numbers*>(nullptr)), ...);
  return found;
}

// Returns the names of the floats that a value of this type consists of, each followed by a space.
std::string_view GetParts(const ValueType& type) {
  if (type.GetIndex() == typeid(Colour)) {
    return "red green blue alpha ";
  }
  if (type.GetIndex() == typeid(glm::vec2)) {
    return "x y ";
  }
  if (type.GetIndex() == typeid(glm::vec3)) {
    return "x y z ";
  }
  return type.GetIndex() == typeid(glm::vec4) ? "x y z w " : "";
}

}  // namespace

AnimatedNumber AnimatedNumber::Find(const ValueType& type, std::string_view part) {
  if (part.empty()) {
    const AnimatedNumber number =
        FindNumber<float, double, bool, std::int8_t, std::uint8_t, std::int16_t, std::uint16_t,
                   std::int32_t, std::uint32_t, std::int64_t, std::uint64_t>(type);
    if (number.get != nullptr) {
      return number;
    }
  }
  std::string_view parts = GetParts(type);
  for (std::size_t offset = 0; !parts.empty(); offset += sizeof(float)) {
    const std::size_t end = parts.find(' ');
    if (parts.substr(0, end) == part) {
      return {offset, &GetNumber<float>, &SetNumber<float>};
    }
    parts.remove_prefix(end + 1);
  }
  throw FormatError("A " + type.GetName() + " has no number \"" + std::string(part) +
                    "\"; use steps for other values.");
}

}  // namespace engine
