#pragma once

#include <cstdint>
#include <functional>
#include <unordered_map>
#include <vector>

#include "framework/base/type_extensions.h"

namespace Brumbold {

// Lists the classes that implement a type, or those that have an attribute. Only finds classes that
// have a Describe function. Each class in the list has an ID. The IDs count up from 0, in the order
// of the classes' full names.
class TypeImplementationHandler {
 public:
  using Predicate = std::function<bool(const engine::Type&)>;

  static TypeImplementationHandler CreateForConcreteImplementations(
      const engine::Type& typeToImplement, Generics generics);
  static TypeImplementationHandler CreateForCustomAttribute(const engine::Type& attributeType);

  // The base class or attribute that all classes in this handler have in common.
  const engine::Type& GetType() const { return *type_; }

  // Returns the classes in the order of their IDs.
  const std::vector<const engine::Type*>& GetAllTypes() const { return types_; }
  std::vector<const engine::Type*> GetAllTypesSortedByName() const;
  std::vector<const engine::Type*> FilterTypes(const Predicate& predicate) const;

  // Throw KeyNotFoundError if GetAllTypes doesn't contain the class.
  const engine::Type& GetType(std::uint32_t id) const;
  std::uint32_t GetId(const engine::Type& type) const;

  // Compares the short names alphabetically, by the rules of the player's language.
  static int CompareTypesByName(const engine::Type& type1, const engine::Type& type2);

 private:
  TypeImplementationHandler(const engine::Type& type, const Predicate& predicate);

  const engine::Type* type_;
  std::vector<const engine::Type*> types_;
  std::unordered_map<const engine::Type*, std::uint32_t> idsByType_;
};

}  // namespace Brumbold
