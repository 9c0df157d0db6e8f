#pragma once

#include <any>

// Tells what type of number a std::any contains. All functions return false if the std::any is
// empty.
namespace Brumbold::ObjectExtensions {

bool IsIntegerNumber(const std::any& value);
bool IsRealNumber(const std::any& value);
bool IsNumber(const std::any& value);

}  // namespace Brumbold::ObjectExtensions
