#pragma once

#include <string>

namespace engine {

template <typename Class>
class TypeBuilder;

// The marks that decide how an object is exchanged as JSON. They say nothing about authored data
// and clones. A member gets them by the short forms of MemberBuilder.

// The member takes part even when it is private, read-only or declared by an opt-in class.
struct SerialiseIncludeAttribute {};

// As include, under a name of its own.
struct SerialiseNameAttribute : SerialiseIncludeAttribute {
  ENGINE_BASES(SerialiseNameAttribute, SerialiseIncludeAttribute);

  explicit SerialiseNameAttribute(std::string jsonName) : name(std::move(jsonName)) {}

  std::string name;
};

// As include; the enumeration is written by name, under a name of its own when that is not empty.
struct SerialiseEnumerationAsStringAttribute : SerialiseIncludeAttribute {
  static void Describe(TypeBuilder<SerialiseEnumerationAsStringAttribute>& type);

  SerialiseEnumerationAsStringAttribute(std::string propertyName, bool forceLowerCase)
      : name(std::move(propertyName)), lowerCase(forceLowerCase) {}

  std::string name;
  bool lowerCase;
};

struct SerialiseIgnoreAttribute {};

// On a class: of the members that it declares, only included ones take part.
struct SerialiseOptInAttribute {};

}  // namespace engine
