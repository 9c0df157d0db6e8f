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
//     static void Read(Money& value, const Json& json, JsonContext& context);
//   };
//
// Read throws FormatError for unsuitable JSON. The JsonContext then adds to the message where in
// the JSON the error is. The specialisation may also have:
//   static constexpr ValueKind kind;     // ValueKind::Other if missing
//   static std::string GetName();        // the type tag; the C++ name if missing
//   static std::string ToText(const Money& value);
//   static void Copy(Money& target, const Money& source, CopyContext& context);
//     // needed if the value holds references or pointers; assignment if missing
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

// Converts the value to text for people to read, for example in a log. Defined in
// engine/type/type_builder.h.
template <typename Value>
std::string ValueToText(const Value& value);

}  // namespace engine
