#pragma once

#include <any>

// Tells what type of number a std::any contains. All functions return false for an empty one.
namespace Brumbold::ObjectExtensions {

bool IsIntegerNumber(const std::any& value);
bool IsRealNumber(const std::any& value);
bool IsNumber(const std::any& value);

}  // namespace Brumbold::ObjectExtensions
