#pragma once

#include <concepts>
#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <typeinfo>
#include <utility>

#include "engine/base/errors.h"
#include "engine/type/json_context.h"
#include "engine/type/value_storage.h"

namespace engine {

// Gives access to ValueTraits when a value's C++ type is known only at run time. The `void*`
// parameters must point to values of exactly that type.
class ValueType {
 public:
  ValueType(const ValueType&) = delete;
  ValueType& operator=(const ValueType&) = delete;

  ValueKind GetKind() const { return kind_; }
  std::type_index GetIndex() const { return *cppType_; }
  virtual std::string GetName() const = 0;

  // The element type of a sequence, set, map or optional value; nullptr for other types.
  virtual const ValueType* GetElementType() const = 0;
  virtual const ValueType* GetKeyType() const = 0;
  // For a Door, a Ref<Door> and a std::unique_ptr<Door>, returns the Type of Door. Returns nullptr
  // for values without an object, such as numbers.
  virtual const Type* GetRecordType() const = 0;

  virtual Json Write(const void* value, JsonContext& context) const = 0;
  virtual void Read(void* value, const Json& json, JsonContext& context) const = 0;
  virtual void Copy(void* target, const void* source, CopyContext& context) const = 0;
  // Creates a new value for Read or Copy. Throws InvalidOperationError if the type has no default
  // constructor.
  virtual std::shared_ptr<void> Create() const = 0;
  // Text for people to read: a string as it is, a sequence as "[1, 2]", a map as "[a: 1, b: 2]".
  virtual std::string ToText(const void* value) const = 0;

 protected:
  ValueType(const std::type_info& cppType, ValueKind kind) : cppType_(&cppType), kind_(kind) {}
  ~ValueType() = default;

 private:
  const std::type_info* cppType_;
  ValueKind kind_;
};

template <typename Value>
const ValueType& ValueTypeOf();

std::string GetCppTypeName(const std::type_info& cppType);
// Removes namespaces and enclosing classes, but not in template arguments: "engine.Table<game.Row>"
// becomes "Table<game.Row>".
std::string GetLastNamePart(const std::string& fullName);

// Whether a type tag in saved data means the type called `name`. Their namespaces may differ, and
// the tag may contain the former name of an enumeration.
bool IsSameTypeName(std::string_view storedTag, std::string_view name);
bool AddFormerTypeName(std::string name, std::string formerName);

// Whether copying a value needs more than an assignment, because it holds references or pointers.
template <typename Value>
concept NeedsDeepCopy = requires(Value& target, const Value& source, CopyContext& context) {
  ValueTraits<Value>::Copy(target, source, context);
};

template <typename Value>
Json WriteValue(const Value& value, JsonContext& context) {
  return ValueTraits<Value>::Write(value, context);
}

template <typename Value>
void ReadValue(Value& value, const Json& json, JsonContext& context) {
  ValueTraits<Value>::Read(value, json, context);
}

template <typename Value>
Value ReadValue(const Json& json, JsonContext& context) {
  Value value{};
  ValueTraits<Value>::Read(value, json, context);
  return value;
}

template <typename Value>
void CopyValue(Value& target, const Value& source, CopyContext& context) {
  if constexpr (NeedsDeepCopy<Value>) {
    ValueTraits<Value>::Copy(target, source, context);
  } else {
    target = source;
  }
}

template <typename Value>
std::string GetValueName() {
  if constexpr (requires { ValueTraits<Value>::GetName(); }) {
    return ValueTraits<Value>::GetName();
  } else {
    return GetCppTypeName(typeid(Value));
  }
}

template <typename Value>
std::string ValueToText(const Value& value) {
  if constexpr (requires { ValueTraits<Value>::ToText(value); }) {
    return ValueTraits<Value>::ToText(value);
  } else if constexpr (requires {
                         { value.ToString() } -> std::convertible_to<std::string>;
                       }) {
    return value.ToString();
  } else {
    return GetValueName<Value>();
  }
}

template <typename Value>
class ValueTypeFor final : public ValueType {
 public:
  ValueTypeFor() : ValueType(typeid(Value), FindKind()) {}

  std::string GetName() const override { return GetValueName<Value>(); }

  const ValueType* GetElementType() const override {
    if constexpr (requires { typename Traits::Element; }) {
      return &ValueTypeOf<typename Traits::Element>();
    } else {
      return nullptr;
    }
  }
  const ValueType* GetKeyType() const override {
    if constexpr (requires { typename Traits::Key; }) {
      return &ValueTypeOf<typename Traits::Key>();
    } else {
      return nullptr;
    }
  }
  const Type* GetRecordType() const override {
    if constexpr (requires { typename Traits::Record; }) {
      return &TypeOf<typename Traits::Record>();
    } else {
      return nullptr;
    }
  }

  Json Write(const void* value, JsonContext& context) const override {
    return Traits::Write(*static_cast<const Value*>(value), context);
  }
  void Read(void* value, const Json& json, JsonContext& context) const override {
    Traits::Read(*static_cast<Value*>(value), json, context);
  }
  void Copy(void* target, const void* source, CopyContext& context) const override {
    CopyValue(*static_cast<Value*>(target), *static_cast<const Value*>(source), context);
  }
  std::shared_ptr<void> Create() const override {
    if constexpr (std::default_initializable<Value>) {
      return std::shared_ptr<Value>(new Value());
    } else {
      throw InvalidOperationError("A " + GetName() + " has no default value.");
    }
  }
  std::string ToText(const void* value) const override {
    return ValueToText(*static_cast<const Value*>(value));
  }

 private:
  using Traits = ValueTraits<Value>;

  static constexpr ValueKind FindKind() {
    if constexpr (requires { Traits::kind; }) {
      return Traits::kind;
    } else {
      return ValueKind::Other;
    }
  }
};

template <typename Value>
const ValueType& ValueTypeOf() {
  static_assert(std::same_as<Value, std::remove_cvref_t<Value>>);
  static const ValueTypeFor<Value> type;
  return type;
}

}  // namespace engine

// Lets old data be read after an enumeration was renamed: ENGINE_FORMER_NAME(Area, "Zone"). Put it
// in a .cpp file, at namespace scope.
#define ENGINE_FORMER_NAME(Enumeration, formerName)                   \
  [[maybe_unused]] static const bool ENGINE_REGISTERED(__COUNTER__) = \
      ::engine::AddFormerTypeName(::engine::GetValueName<Enumeration>(), formerName)
