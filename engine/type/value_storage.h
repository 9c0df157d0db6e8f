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

// How a C++ type is stored, copied and displayed. The common types have their traits in
// value_traits.h. For another type, write a specialisation next to it:
//
//   template <>
//   struct engine::ValueTraits<Money> {
//     static Json Write(const Money& value, JsonContext& context);
//     // Throws FormatError for unsuitable JSON.
//     static void Read(Money& value, const Json& json, JsonContext& context);
//
//     // The rest is optional.
//     static constexpr ValueKind kind;  // ValueKind::Other if missing
//     static std::string GetName();     // the type tag; the C++ name if missing
//     static std::string ToText(const Money& value);
//     // Needed if the value holds references or pointers.
//     static void Copy(Money& target, const Money& source, CopyContext& context);
//     using Element = ...;              // for a container: the type of its elements
//     using Key = ...;                  // for a map: the type of its keys
//     using Record = ...;               // for a pointer: the class of its target
//   };
template <typename Value>
struct ValueTraits {
  using None = void;

  template <typename... Arguments>
  static auto Write(Arguments&&... /*arguments*/) {
    static_assert(!std::same_as<Value, Value>,
                  "This type cannot be stored: give it a Describe of its own, or ValueTraits.");
  }
};

// Converts the value to text for people to read, for example in a log. To call it, include
// engine/type/type_builder.h.
template <typename Value>
std::string ValueToText(const Value& value);

}  // namespace engine
