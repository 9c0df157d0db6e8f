#pragma once

#include <string>
#include <typeinfo>

#include "engine/type/type.h"

namespace Brumbold {

// Return the name of an object's run-time class, even if that class isn't registered with a
// Describe function.
std::string GetFullClassName(const engine::Type& knownType, const std::type_info& runTimeClass);
std::string GetShortClassName(const engine::Type& knownType, const std::type_info& runTimeClass);

template <typename Object>
std::string GetFullClassName(const Object& object) {
  return GetFullClassName(engine::TypeOfObject(object), typeid(object));
}
template <typename Object>
std::string GetShortClassName(const Object& object) {
  return GetShortClassName(engine::TypeOfObject(object), typeid(object));
}

}  // namespace Brumbold
