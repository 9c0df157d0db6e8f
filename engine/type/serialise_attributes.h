#pragma once

#include <string>

namespace engine {

template <typename Class>
class TypeBuilder;

// Attributes that decide how an object is serialised, which means saved or sent as JSON. They don't
// affect authored data and copies. Members usually get them through the methods of MemberBuilder.

// Serialises the member even if it is private or read-only, or if its class only serialises marked
// members (see SerialiseOptInAttribute).
struct SerialiseIncludeAttribute {};

// Serialises the member under another name.
struct SerialiseNameAttribute : SerialiseIncludeAttribute {
  ENGINE_BASES(SerialiseNameAttribute, SerialiseIncludeAttribute);

  explicit SerialiseNameAttribute(std::string jsonName) : name(std::move(jsonName)) {}

  std::string name;
};

// Serialises an enumeration as text instead of a number. If `name` is not empty, it replaces the
// member's name in the JSON.
struct SerialiseEnumerationAsStringAttribute : SerialiseIncludeAttribute {
  static void Describe(TypeBuilder<SerialiseEnumerationAsStringAttribute>& type);

  SerialiseEnumerationAsStringAttribute(std::string propertyName, bool forceLowerCase)
      : name(std::move(propertyName)), lowerCase(forceLowerCase) {}

  std::string name;
  bool lowerCase;
};

struct SerialiseIgnoreAttribute {};

// Marks a class that only serialises members with a SerialiseIncludeAttribute. Inherited members
// are not affected.
struct SerialiseOptInAttribute {};

}  // namespace engine
