/*
 * Compares the type inside a std::any with fixed lists of number types, without reading the value.
 */
#include "framework/persistence/values/object_extensions.h"

#include <typeinfo>

namespace Brumbold::ObjectExtensions {

namespace {

template <typename... Types>
bool HoldsAnyOf(const std::any& value) {
  return ((value.type() == typeid(Types)) || ...);
}

}  // namespace

// The type must match exactly. bool and char aren't in the list, so a std::any with true or 'a'
// gives false.
bool IsIntegerNumber(const std::any& value) {
  return HoldsAnyOf<signed char, unsigned char, short, unsigned short, int, unsigned int, long,
                    unsigned long, long long, unsigned long long>(value);
}

bool IsRealNumber(const std::any& value) {
  return HoldsAnyOf<float, double>(value);
}

bool IsNumber(const std::any& value) {
  return IsIntegerNumber(value) || IsRealNumber(value);
}

}  // namespace Brumbold::ObjectExtensions
