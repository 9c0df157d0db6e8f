/*
 * Filters the members of a type by kind, access and attribute, and searches the relations between
 * types. GetMembers makes the first selection from the binding flags, and the attribute queries
 * then remove entries from its result. The serialisation queries merge two such selections, one
 * made for public and one for private members. The queries for base classes and implementations
 * don't look at members at all.
 */
#include "framework/base/type_extensions.h"

#include <algorithm>

#include "engine/type/serialise_attributes.h"

namespace Brumbold::TypeExtensions {

namespace {

enum class MemberKind { Field, Property };

// The flags must contain Instance and at least one of Public and NonPublic, or the result is
// empty. For example, Instance | Public is 4 + 16 = 20. A private member needs the bit 32, which
// isn't set in 20, so it is left out. The result keeps the order of the type's own member list.
Members GetMembers(const engine::Type& objectType, MemberKind kind, BindingFlags bindingFlags) {
  Members found;
  // All known members belong to instances. There are no static ones.
  if (!HasFlags(bindingFlags, BindingFlags::Instance)) {
    return found;
  }
  for (const engine::Member& member : objectType.GetMembers()) {
    const MemberKind memberKind = member.IsProperty() ? MemberKind::Property : MemberKind::Field;
    const BindingFlags access = member.IsPrivate() ? BindingFlags::NonPublic : BindingFlags::Public;
    if (memberKind == kind && HasFlags(bindingFlags, access)) {
      found.push_back(&member);
    }
  }
  return found;
}

// The list is taken by value, so it can be filtered in place and moved out again. The members that
// remain keep their order.
Members SelectWithAttribute(Members members, const engine::Type& attributeType) {
  std::erase_if(members, [&attributeType](const engine::Member* member) {
    return WithoutAttribute(attributeType, *member);
  });
  return members;
}

Members SelectWithoutAttribute(Members members, const engine::Type& attributeType) {
  std::erase_if(members, [&attributeType](const engine::Member* member) {
    return WithAttribute(attributeType, *member);
  });
  return members;
}

Members GetSerialisableMembers(const engine::Type& objectType, MemberKind kind,
                               BindingFlags extraBindingFlags) {
  const engine::Type& optIn = engine::TypeOf<engine::SerialiseOptInAttribute>();
  const engine::Type& include = engine::TypeOf<engine::SerialiseIncludeAttribute>();
  const engine::Type& ignore = engine::TypeOf<engine::SerialiseIgnoreAttribute>();
  // The extra flags go into both queries below. With NonPublic, the first query also finds private
  // members, so a class that isn't opt-in then serialises them without an "include" mark, unless
  // they are marked "ignore".
  const BindingFlags common = BindingFlags::Instance | extraBindingFlags;

  // An opt-in class only serialises public members that are marked "include". Other classes
  // serialise all public members except those marked "ignore".
  Members members = GetMembers(objectType, kind, common | BindingFlags::Public);
  members = WithAttribute(optIn, objectType) ? SelectWithAttribute(std::move(members), include)
                                             : SelectWithoutAttribute(std::move(members), ignore);
  // Private members always need the "include" mark.
  const Members includedPrivateMembers =
      SelectWithAttribute(GetMembers(objectType, kind, common | BindingFlags::NonPublic), include);
  for (const engine::Member* const member : includedPrivateMembers) {
    // Skip members that were already found above. This happens if extraBindingFlags contains Public
    // or NonPublic.
    if (std::find(members.begin(), members.end(), member) == members.end()) {
      members.push_back(member);
    }
  }
  return members;
}

// Whether a direct or indirect base is an instance of the same template. The recursion ends at
// classes without bases, for which any_of returns false. If Derived has the base Middle, and
// Middle has the base Base<float>, a search for Base<int> fails at Middle itself but succeeds one
// level further up.
bool HasBaseOfTemplate(const engine::Type& objectType, const engine::Type& instance) {
  const auto bases = objectType.GetBases();
  return std::any_of(bases.begin(), bases.end(), [&instance](const engine::Type* base) {
    return base->IsSameTemplate(instance) || HasBaseOfTemplate(*base, instance);
  });
}

}  // namespace

Members GetFields(const engine::Type& objectType, BindingFlags bindingFlags) {
  return GetMembers(objectType, MemberKind::Field, bindingFlags);
}

Members GetProperties(const engine::Type& objectType, BindingFlags bindingFlags) {
  return GetMembers(objectType, MemberKind::Property, bindingFlags);
}

Members GetFieldsWithAttribute(const engine::Type& objectType, const engine::Type& attributeType,
                               BindingFlags bindingFlags) {
  // The flags are applied before the attribute, so a private field that has the attribute is still
  // missing from the result unless bindingFlags contains NonPublic.
  return SelectWithAttribute(GetFields(objectType, bindingFlags), attributeType);
}

Members GetFieldsWithoutAttribute(const engine::Type& objectType, const engine::Type& attributeType,
                                  BindingFlags bindingFlags) {
  return SelectWithoutAttribute(GetFields(objectType, bindingFlags), attributeType);
}

Members GetPropertiesWithAttribute(const engine::Type& objectType,
                                   const engine::Type& attributeType, BindingFlags bindingFlags) {
  return SelectWithAttribute(GetProperties(objectType, bindingFlags), attributeType);
}

Members GetPropertiesWithoutAttribute(const engine::Type& objectType,
                                      const engine::Type& attributeType,
                                      BindingFlags bindingFlags) {
  return SelectWithoutAttribute(GetProperties(objectType, bindingFlags), attributeType);
}

Members GetSerialisableFields(const engine::Type& objectType, BindingFlags extraBindingFlags) {
  return GetSerialisableMembers(objectType, MemberKind::Field, extraBindingFlags);
}

Members GetSerialisableProperties(const engine::Type& objectType, BindingFlags extraBindingFlags) {
  return GetSerialisableMembers(objectType, MemberKind::Property, extraBindingFlags);
}

std::vector<const engine::Type*> GetTypesAssignableFrom(
    const engine::Type& objectType, const std::function<bool(const engine::Type&)>& predicate) {
  // Keep the class itself and its base classes.
  std::vector<const engine::Type*> types = engine::Type::All();
  // IsA is tested first, so the predicate is only called for the class and its bases. The check
  // for nullptr is needed because calling an empty std::function throws an exception.
  std::erase_if(types, [&](const engine::Type* type) {
    return !objectType.IsA(*type) || (predicate != nullptr && !predicate(*type));
  });
  return types;
}

bool IsConcreteImplementation(const engine::Type& objectType, const engine::Type& baseType,
                              Generics generics) {
  // Abstract classes are rejected whatever the value of generics is, because no object of them can
  // be created.
  if (objectType.IsAbstract() || (generics == Generics::Exclude && objectType.IsGeneric())) {
    return false;
  }
  // Instances of one template are separate types, so IsA alone wouldn't accept a class derived
  // from Base<float> when baseType is Base<int>. For a template instance, the templates are
  // compared instead.
  return baseType.IsGeneric() ? HasBaseOfTemplate(objectType, baseType) : objectType.IsA(baseType);
}

}  // namespace Brumbold::TypeExtensions
