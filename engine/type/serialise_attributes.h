#pragma once

#include <string>

namespace engine {

template <typename Class>
class TypeBuilder;

// Attributes that decide how an object is serialised, which means saved or sent as JSON. They don't
// affect authored data and copies. Members usually get them through the methods of MemberBuilder.

// Includes the member even if it is private or read-only, or if its class has
// SerialiseOptInAttribute.
struct SerialiseIncludeAttribute {};

// Includes the member under another name.
struct SerialiseNameAttribute : SerialiseIncludeAttribute {
  ENGINE_BASES(SerialiseNameAttribute, SerialiseIncludeAttribute);

  explicit SerialiseNameAttribute(std::string jsonName) : name(std::move(jsonName)) {}

  std::string name;
};

// Includes the member and writes the enumeration by name. If `name` is not empty, the member is
// renamed too.
struct SerialiseEnumerationAsStringAttribute : SerialiseIncludeAttribute {
  static void Describe(TypeBuilder<SerialiseEnumerationAsStringAttribute>& type);

  SerialiseEnumerationAsStringAttribute(std::string propertyName, bool forceLowerCase)
      : name(std::move(propertyName)), lowerCase(forceLowerCase) {}

  std::string name;
  bool lowerCase;
};

struct SerialiseIgnoreAttribute {};

// For a class: of the members that the class itself declares, only those with a
// SerialiseIncludeAttribute are serialised.
struct SerialiseOptInAttribute {};

}  // namespace engine
