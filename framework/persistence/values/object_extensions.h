#pragma once

#include <any>

// What kind of number a general value holds; an empty one holds none.
namespace Brumbold::ObjectExtensions {

bool IsIntegerNumber(const std::any& value);
bool IsRealNumber(const std::any& value);
bool IsNumber(const std::any& value);

}  // namespace Brumbold::ObjectExtensions
