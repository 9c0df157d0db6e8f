#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/type/type.h"

namespace Brumbold {

// Selects the members or constructors that a query returns.
enum class BindingFlags {
  Default = 0,
  Instance = 4,
  Public = 16,
  NonPublic = 32,
  CreateInstance = 512
};
constexpr BindingFlags operator|(BindingFlags left, BindingFlags right) {
  return static_cast<BindingFlags>(static_cast<int>(left) | static_cast<int>(right));
}
constexpr bool HasFlags(BindingFlags flags, BindingFlags wanted) {
  return (static_cast<int>(flags) & static_cast<int>(wanted)) == static_cast<int>(wanted);
}

enum class Generics { Exclude, Include };

}  // namespace Brumbold

// Queries for the members, attributes and base classes of a class, as listed in its Describe
// function. The returned pointers stay valid until the process ends.
namespace Brumbold::TypeExtensions {

using Members = std::vector<const engine::Member*>;
template <typename Attribute>
using AttributesByMember =
    std::vector<std::pair<const engine::Member*, std::vector<const Attribute*>>>;

// Whether the class or member has the attribute, inherited or its own.
inline bool WithAttribute(const engine::Type& attributeType, const engine::Type& type) {
  return type.HasAttribute(attributeType);
}
inline bool WithAttribute(const engine::Type& attributeType, const engine::Member& member) {
  return member.HasAttribute(attributeType);
}
template <typename Marked>
bool WithoutAttribute(const engine::Type& attributeType, const Marked& marked) {
  return !WithAttribute(attributeType, marked);
}

Members GetFields(const engine::Type& objectType, BindingFlags bindingFlags);
Members GetProperties(const engine::Type& objectType, BindingFlags bindingFlags);

Members GetFieldsWithAttribute(const engine::Type& objectType, const engine::Type& attributeType,
                               BindingFlags bindingFlags);
Members GetFieldsWithoutAttribute(const engine::Type& objectType, const engine::Type& attributeType,
                                  BindingFlags bindingFlags);
Members GetPropertiesWithAttribute(const engine::Type& objectType,
                                   const engine::Type& attributeType, BindingFlags bindingFlags);
Members GetPropertiesWithoutAttribute(const engine::Type& objectType,
                                      const engine::Type& attributeType, BindingFlags bindingFlags);

template <typename Attribute>
Members GetFieldsWithAttribute(const engine::Type& objectType, BindingFlags bindingFlags) {
  return GetFieldsWithAttribute(objectType, engine::TypeOf<Attribute>(), bindingFlags);
}
template <typename Attribute>
Members GetFieldsWithoutAttribute(const engine::Type& objectType, BindingFlags bindingFlags) {
  return GetFieldsWithoutAttribute(objectType, engine::TypeOf<Attribute>(), bindingFlags);
}
template <typename Attribute>
Members GetPropertiesWithAttribute(const engine::Type& objectType, BindingFlags bindingFlags) {
  return GetPropertiesWithAttribute(objectType, engine::TypeOf<Attribute>(), bindingFlags);
}
template <typename Attribute>
Members GetPropertiesWithoutAttribute(const engine::Type& objectType, BindingFlags bindingFlags) {
  return GetPropertiesWithoutAttribute(objectType, engine::TypeOf<Attribute>(), bindingFlags);
}

template <typename Attribute>
AttributesByMember<Attribute> GetMatchingAttributes(const Members& members) {
  AttributesByMember<Attribute> matching;
  for (const engine::Member* const member : members) {
    auto attributes = member->GetAttributes().FindAll<Attribute>();
    if (!attributes.empty()) {
      matching.emplace_back(member, std::move(attributes));
    }
  }
  return matching;
}
template <typename Attribute>
AttributesByMember<Attribute> GetMatchingAttributesByFieldInfo(const engine::Type& objectType,
                                                               BindingFlags bindingFlags) {
  return GetMatchingAttributes<Attribute>(GetFields(objectType, bindingFlags));
}
template <typename Attribute>
AttributesByMember<Attribute> GetMatchingAttributesByPropertyInfo(const engine::Type& objectType,
                                                                  BindingFlags bindingFlags) {
  return GetMatchingAttributes<Attribute>(GetProperties(objectType, bindingFlags));
}

// Return the members that can be serialised: the public members without SerialiseIgnoreAttribute,
// followed by the private members with SerialiseIncludeAttribute. If the class has
// SerialiseOptInAttribute, public members need SerialiseIncludeAttribute, too.
Members GetSerialisableFields(const engine::Type& objectType,
                              BindingFlags extraBindingFlags = BindingFlags::Default);
Members GetSerialisableProperties(const engine::Type& objectType,
                                  BindingFlags extraBindingFlags = BindingFlags::Default);

// Returns the type itself and its base classes, but only those that match the predicate.
std::vector<const engine::Type*> GetTypesAssignableFrom(
    const engine::Type& objectType,
    const std::function<bool(const engine::Type&)>& predicate = nullptr);

// Whether objectType is baseType or derived from it, and isn't abstract. If baseType is a template
// instance, such as Base<int>, objectType may be derived from any other instance instead, such as
// Base<float>.
//
// With Generics::Exclude, returns false if objectType itself is a template instance, such as
// Derived<int>.
bool IsConcreteImplementation(const engine::Type& objectType, const engine::Type& baseType,
                              Generics generics);

template <typename Interface>
bool ImplementsInterface(const engine::Type& objectType) {
  const engine::Type& wanted = engine::TypeOf<Interface>();
  return &objectType != &wanted && objectType.IsA(wanted);
}

template <typename Attribute>
std::vector<const Attribute*> GetCustomAttributes(const engine::Type& objectType,
                                                  engine::Inherited inherited) {
  return objectType.GetAttributes(inherited).template FindAll<Attribute>();
}

}  // namespace Brumbold::TypeExtensions
