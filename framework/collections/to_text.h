#pragma once

#include <concepts>
#include <string>

#include "engine/type/type.h"
#include "engine/type/value_storage.h"

namespace Brumbold {

// Formats a value for messages. To support a type, give it a ToString method, engine::ValueTraits,
// or an overload of ToText in its own namespace.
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
