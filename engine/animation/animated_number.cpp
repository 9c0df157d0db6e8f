#include "engine/animation/animated_number.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <utility>
#include <vector>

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
    if (std::isnan(number)) {
      return;  // No integer corresponds to NaN, so keep the old value.
    }
    using Limits = std::numeric_limits<Number>;
    const double rounded = std::round(static_cast<double>(number));
    // Clamp the number, because casting an out-of-range double to an integer is undefined
    // behaviour.
    //
    // The largest 64-bit integer is rounded up when it becomes a double, and is then out of range
    // itself. So use >= instead of >.
    if (rounded >= static_cast<double>(Limits::max())) {
      target = Limits::max();
    } else if (rounded <= static_cast<double>(Limits::min())) {
      target = Limits::min();
    } else {
      target = static_cast<Number>(rounded);
    }
  } else {
    target = number;
  }
}

template <typename Number>
std::pair<const std::type_index, AnimatedNumber> MakeNumberType() {
  return {typeid(Number), {0, &GetNumber<Number>, &SetNumber<Number>}};
}

// Returns how to get and set a value of this type, or std::nullopt if it is not a number.
std::optional<AnimatedNumber> FindNumberType(const ValueType& type) {
  static const std::unordered_map<std::type_index, AnimatedNumber> numberTypes = {
      MakeNumberType<float>(),         MakeNumberType<double>(),
      MakeNumberType<bool>(),          MakeNumberType<std::int8_t>(),
      MakeNumberType<std::uint8_t>(),  MakeNumberType<std::int16_t>(),
      MakeNumberType<std::uint16_t>(), MakeNumberType<std::int32_t>(),
      MakeNumberType<std::uint32_t>(), MakeNumberType<std::int64_t>(),
      MakeNumberType<std::uint64_t>()};
  const auto found = numberTypes.find(type.GetIndex());
  return found != numberTypes.end() ? std::optional(found->second) : std::nullopt;
}

// Returns the names of the floats that a value of this type consists of, in their order in memory.
std::vector<std::string_view> GetPartNames(const ValueType& type) {
  if (type.GetIndex() == typeid(Colour)) {
    return {"red", "green", "blue", "alpha"};
  }
  if (type.GetIndex() == typeid(glm::vec2)) {
    return {"x", "y"};
  }
  if (type.GetIndex() == typeid(glm::vec3)) {
    return {"x", "y", "z"};
  }
  if (type.GetIndex() == typeid(glm::vec4)) {
    return {"x", "y", "z", "w"};
  }
  return {};
}

}  // namespace

AnimatedNumber AnimatedNumber::Find(const ValueType& type, std::string_view part) {
  if (part.empty()) {
    if (const std::optional<AnimatedNumber> number = FindNumberType(type)) {
      return *number;
    }
  }
  const std::vector<std::string_view> partNames = GetPartNames(type);
  for (std::size_t index = 0; index < partNames.size(); ++index) {
    if (partNames[index] == part) {
      return {index * sizeof(float), &GetNumber<float>, &SetNumber<float>};
    }
  }
  throw FormatError("A " + type.GetName() + " has no number \"" + std::string(part) +
                    "\"; use steps for other values.");
}

}  // namespace engine
