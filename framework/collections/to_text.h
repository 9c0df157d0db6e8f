#pragma once

#include <concepts>
#include <string>

#include "engine/type/type.h"
#include "engine/type/value_storage.h"

namespace Brumbold {

// How a value appears in messages. A type takes part by a method ToString, by its engine traits, or
// by an overload of ToText in its own namespace.
template <typename Value>
std::string ToText(const Value& value) {
  if constexpr (requires {
                  { value.ToString() } -> std::convertible_to<std::string>;
                }) {
    return value.ToString();
  } else {
    return engine::ValueToText(value);
  }
}
inline std::string ToText(const engine::Type* type) {
  return type->GetFullName();
}

}  // namespace Brumbold
