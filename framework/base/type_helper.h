#pragma once

#include <any>
#include <concepts>
#include <memory>
#include <ranges>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/type/value_storage.h"
#include "framework/base/class_name.h"
#include "framework/base/type_extensions.h"
#include "framework/base/type_implementation_handler.h"

namespace Brumbold::TypeHelper {

namespace BindingFlagConstants {

inline constexpr BindingFlags constructor = BindingFlags::Instance | BindingFlags::CreateInstance;
inline constexpr BindingFlags publicConstructor = constructor | BindingFlags::Public;
inline constexpr BindingFlags nonPublicConstructor = constructor | BindingFlags::NonPublic;
inline constexpr BindingFlags allConstructors = publicConstructor | BindingFlags::NonPublic;

}  // namespace BindingFlagConstants

// The arguments for a constructor. Each one must have exactly the type of the constructor's
// parameter, because arguments aren't converted.
using Arguments = std::vector<std::any>;

// Return the concrete classes that implement a type, or the classes that have an attribute. The
// result is computed once and then cached. Main thread only.
const TypeImplementationHandler& AcquireConcreteClassHandler(const engine::Type& typeToImplement);
const TypeImplementationHandler& AcquireCustomAttributeClassHandler(
    const engine::Type& customAttributeType);
template <typename Implement>
const TypeImplementationHandler& AcquireConcreteClassHandler() {
  return AcquireConcreteClassHandler(engine::TypeOf<Implement>());
}
template <typename Attribute>
const TypeImplementationHandler& AcquireCustomAttributeClassHandler() {
  return AcquireCustomAttributeClassHandler(engine::TypeOf<Attribute>());
}

// Create an object by calling the constructor that takes `arguments`. Don't use this for classes
// derived from engine::Object. Throw ArgumentError if the class or constructor doesn't exist.
engine::NewObject InvokeConstructor(
    const engine::Type& dataType, const Arguments& arguments = {},
    BindingFlags bindingFlags = BindingFlagConstants::publicConstructor);
engine::NewObject InvokeConstructor(std::string_view classNameWithNamespace,
                                    const Arguments& arguments = {});

// Throws InvalidCastError if the created object is not a Data.
template <typename Data>
std::unique_ptr<Data> InvokeConstructor(const Arguments& arguments = {}) {
  return InvokeConstructor(engine::TypeOf<Data>(), arguments).template Take<Data>();
}
template <typename Data>
std::unique_ptr<Data> InvokeConstructor(std::string_view classNameWithNamespace,
                                        const Arguments& arguments = {}) {
  return InvokeConstructor(classNameWithNamespace, arguments).template Take<Data>();
}

[[noreturn]] void ThrowNoSuchMethod(const engine::Type& type, std::string_view methodName);

// Calls a method by its name. The class must list the method in its Describe function. The method
// may have one string parameter.
template <typename Target>
void InvokeMethod(Target& target, std::string_view methodName, const std::string& argument = {}) {
  if (!engine::Type::InvokeMethod(target, methodName, argument)) {
    ThrowNoSuchMethod(engine::TypeOfObject(target), methodName);
  }
}

std::string FormatMembers(const engine::TypedAddress& object, const std::string& className,
                          BindingFlags extraBindingFlags);

// Formats a value for debugging: "'abc'", "[1, 2]" or "[a: 1, b: 2]". Other objects are shown with
// their serialisable members: "[Timer: duration=5, name='x']".
template <typename Value>
std::string GetStringForSerialisableData(const Value& value,
                                         BindingFlags extraBindingFlags = BindingFlags::Default) {
  if constexpr (std::convertible_to<const Value&, std::string_view>) {
    return "'" + std::string(std::string_view(value)) + "'";
  } else if constexpr (std::ranges::range<const Value> || !std::is_class_v<Value>) {
    return engine::ValueToText(value);
  } else {
    return FormatMembers(engine::GetTypedAddress(value), GetShortClassName(value),
                         extraBindingFlags);
  }
}

// Whether GetDebugString shows the object's members.
inline bool serialisableDebugString = false;

// Returns the name of the object's class, such as "[TouchData]". If serialisableDebugString is set,
// also shows the object's members.
template <typename Object>
std::string GetDebugString(const Object& object) {
  return serialisableDebugString ? GetStringForSerialisableData(object)
                                 : "[" + GetShortClassName(object) + "]";
}

}  // namespace Brumbold::TypeHelper
