#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <ranges>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <variant>

#include "engine/type/json.h"
#include "engine/type/json_context.h"
#include "engine/type/type_builder.h"

namespace Brumbold {

class StoredValue;

// A dictionary whose values can have different types.
using StoredDictionary = std::unordered_map<std::string, StoredValue>;

template <typename Value>
concept StoredScalar = std::same_as<Value, bool> || std::same_as<Value, std::int32_t> ||
    std::same_as<Value, std::int64_t> || std::same_as<Value, std::uint64_t> ||
    std::same_as<Value, float> || std::same_as<Value, double> || std::same_as<Value, std::string>;

template <typename Value>
concept StoredContainer = std::is_class_v<Value> && std::ranges::range<Value> &&
                          !std::convertible_to<const Value&, std::string_view> &&
                          !std::same_as<Value, engine::Json>;

// A value of any type: nothing, a scalar, or a container (dictionary, hash set or list). Copies
// share the container.
//
// In JSON, a container has a tag with the name of its type. Scalars have no tag, so after reading,
// all integers have 64 bits and all real numbers are doubles.
//
// A container that was read from JSON is only created when FindContainer is called with its type.
// This way, the text of a saved game can never decide which class is created.
class StoredValue {
 public:
  StoredValue() = default;
  template <StoredScalar Scalar>
  StoredValue(Scalar value) : value_(std::move(value)) {}
  StoredValue(std::string_view value) : value_(std::string(value)) {}
  StoredValue(const char* value) : value_(std::string(value)) {}
  template <StoredContainer Container>
  StoredValue(std::shared_ptr<Container> container) {
    if (container != nullptr) {
      value_ = TypedContainer{&engine::ValueTypeOf<Container>(), std::move(container)};
    }
  }
  template <StoredContainer Container>
  StoredValue(Container container)
      : StoredValue(std::make_shared<Container>(std::move(container))) {}

  bool IsEmpty() const { return std::holds_alternative<std::monostate>(value_); }
  bool IsDictionary() const;

  // Returns nullptr if the value has another type.
  template <StoredScalar Scalar>
  const Scalar* Find() const {
    return std::get_if<Scalar>(&value_);
  }

  // Returns the container itself, not a copy. Returns nullptr if the value has another type.
  template <StoredContainer Container>
  std::shared_ptr<Container> FindContainer();

 private:
  friend struct engine::ValueTraits<StoredValue>;

  struct TypedContainer {
    const engine::ValueType* type;
    std::shared_ptr<void> container;
  };
  // A JSON array or object that hasn't been converted to a container yet. It is written back
  // unchanged.
  using UnreadContainer = std::shared_ptr<const engine::Json>;

  using Reader = engine::FunctionRef<void(const engine::Json&, engine::JsonContext&)>;

  // Returns false if the JSON's type tag names another type than `type`, or if the contents don't
  // fit `type`.
  static bool ReadContainer(const engine::Json& json, const engine::ValueType& type, Reader read);

  std::variant<std::monostate, bool, std::int32_t, std::int64_t, std::uint64_t, float, double,
               std::string, UnreadContainer, TypedContainer>
      value_;
};

template <StoredContainer Container>
std::shared_ptr<Container> StoredValue::FindContainer() {
  if (const TypedContainer* const typed = std::get_if<TypedContainer>(&value_)) {
    const bool isSameType = typed->type->GetIndex() == typeid(Container);
    return isSameType ? std::static_pointer_cast<Container>(typed->container) : nullptr;
  }
  const UnreadContainer* const unread = std::get_if<UnreadContainer>(&value_);
  if (unread == nullptr) {
    return nullptr;
  }
  const engine::ValueType& type = engine::ValueTypeOf<Container>();
  const auto container = std::make_shared<Container>();
  const auto read = [&container](const engine::Json& json, engine::JsonContext& context) {
    engine::ReadValue(*container, json, context);
  };
  if (!ReadContainer(**unread, type, read)) {
    return nullptr;
  }
  value_ = TypedContainer{&type, container};
  return container;
}

}  // namespace Brumbold

template <>
struct engine::ValueTraits<Brumbold::StoredValue> {
  static std::string GetName() { return "value"; }
  static Json Write(const Brumbold::StoredValue& value, JsonContext& context);
  static void Read(Brumbold::StoredValue& value, const Json& json, JsonContext& context);
  static std::string ToText(const Brumbold::StoredValue& value);
};
