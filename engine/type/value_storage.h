#pragma once

#include <concepts>
#include <string>

#include "engine/type/json_declaration.h"

namespace engine {

enum class ValueKind {
  Boolean,
  Integer,
  Real,
  Text,
  Enumeration,
  Optional,
  Sequence,
  Map,
  Set,
  Record,
  Reference,
  Pointer,
  Other
};

// How one C++ type is stored, copied and shown. The common types have theirs in value_traits.h; any
// other gets its own by a specialisation, next to the type:
//
//   template <>
//   struct engine::ValueTraits<Money> {
//     static Json Write(const Money& value, JsonContext& context);
//     static void Read(Money& value, const Json& json, JsonContext& context);
//   };
//
// Read raises a format error for JSON that does not fit; the place in the document is added to it.
// It may also have:
//   static constexpr ValueKind kind;     // Other when missing
//   static std::string GetName();        // the type tag; the C++ name when missing
//   static std::string ToText(const Money& value);
//   static void Copy(Money& target, const Money& source, CopyContext& context);
//     // needed when the value holds references or pointers; assignment when missing
//   using Element = ...; using Key = ...; using Record = ...;
template <typename Value>
struct ValueTraits {
  using None = void;

  template <typename... Arguments>
  static auto Write(Arguments&&... /*arguments*/) {
    static_assert(!std::same_as<Value, Value>,
                  "This type cannot be stored: give it a Describe of its own, or ValueTraits.");
  }
};

// For people. The definition comes with engine/type/type_builder.h.
template <typename Value>
std::string ValueToText(const Value& value);

}  // namespace engine
