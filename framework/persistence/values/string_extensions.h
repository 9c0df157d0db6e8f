#pragma once

#include <string>
#include <string_view>

#include "engine/base/function_ref.h"

namespace Brumbold::StringExtensions {

// Converts "maxSpeedValue" to "Max Speed Value".
std::string ConvertCamelCaseToHumanReadable(std::string_view currentString);

// Call the function for each UTF-16 code unit of the input. The first overload replaces the unit
// with the result. The second one replaces it with newChar if the result is true.
std::string Replace(std::string_view input, engine::FunctionRef<char16_t(char16_t)> function);
std::string Replace(std::string_view input, engine::FunctionRef<bool(char16_t)> function,
                    char16_t newChar);

}  // namespace Brumbold::StringExtensions
