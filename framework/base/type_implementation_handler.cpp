/*
 * Runs a predicate over engine::Type::All() once, in the constructor, and keeps the accepted
 * types. The factory functions supply the predicate. A list leads from ID to class and a map from
 * class to ID. Nothing here changes them after the scan: sorting and filtering work on copies,
 * because a class's position in the list is its ID.
 */
#include "framework/base/type_implementation_handler.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/text/culture.h"

namespace Brumbold {

TypeImplementationHandler TypeImplementationHandler::CreateForConcreteImplementations(
    const engine::Type& typeToImplement, Generics generics) {
  // Capturing by reference is enough, because the constructor calls the predicate but doesn't
  // store it.
  return TypeImplementationHandler(typeToImplement, [&](const engine::Type& type) {
    return TypeExtensions::IsConcreteImplementation(type, typeToImplement, generics);
  });
}

TypeImplementationHandler TypeImplementationHandler::CreateForCustomAttribute(
    const engine::Type& attributeType) {
  return TypeImplementationHandler(attributeType, [&](const engine::Type& type) {
    return TypeExtensions::WithAttribute(attributeType, type);
  });
}

TypeImplementationHandler::TypeImplementationHandler(const engine::Type& type,
                                                     const Predicate& predicate)
    : type_(&type) {
  // The order of All() decides the IDs.
  for (const engine::Type* const candidate : engine::Type::All()) {
    if (predicate(*candidate)) {
      // Must run before push_back, while the size is still the index of the new element: the third
      // match gets ID 2 and lands in types_[2].
      idsByType_.emplace(candidate, static_cast<std::uint32_t>(types_.size()));
      types_.push_back(candidate);
    }
  }
}

std::vector<const engine::Type*> TypeImplementationHandler::GetAllTypesSortedByName() const {
  std::vector<const engine::Type*> sorted = types_;
  // Stable, so classes with equal short names stay in ID order.
  std::stable_sort(sorted.begin(), sorted.end(),
                   [](const engine::Type* type1, const engine::Type* type2) {
                     return CompareTypesByName(*type1, *type2) < 0;
                   });
  return sorted;
}

std::vector<const engine::Type*> TypeImplementationHandler::FilterTypes(
    const Predicate& predicate) const {
  std::vector<const engine::Type*> matching = types_;
  std::erase_if(matching, [&predicate](const engine::Type* type) { return !predicate(*type); });
  return matching;
}

const engine::Type& TypeImplementationHandler::GetType(std::uint32_t id) const {
  // With three classes, IDs 0 to 2 pass. If the scan found none, even 0 throws.
  if (id >= types_.size()) {
    throw engine::KeyNotFoundError("The scan for " + type_->GetFullName() +
                                   " found no class with the ID " + std::to_string(id) + ".");
  }
  return *types_[id];
}

std::uint32_t TypeImplementationHandler::GetId(const engine::Type& type) const {
  // Looks up the address of the type object, not its name.
  const auto found = idsByType_.find(&type);
  if (found == idsByType_.end()) {
    throw engine::KeyNotFoundError("The scan for " + type_->GetFullName() + " did not find " +
                                   type.GetFullName() + ".");
  }
  return found->second;
}

int TypeImplementationHandler::CompareTypesByName(const engine::Type& type1,
                                                  const engine::Type& type2) {
  // The result depends on the current culture, so a sorted list can become outdated when the
  // language changes. IDs don't.
  return engine::Culture::GetCurrent().Compare(type1.GetShortName(), type2.GetShortName());
}

}  // namespace Brumbold
