#pragma once

#include <string>
#include <string_view>

#include "engine/base/function_ref.h"

namespace Brumbold::StringExtensions {

// Converts "maxSpeedValue" to "Max Speed Value".
std::string ConvertCamelCaseToHumanReadable(std::string_view currentString);

// Both call the function for each UTF-16 code unit of the input.
std::string Replace(std::string_view input, engine::FunctionRef<char16_t(char16_t)> function);
std::string Replace(std::string_view input, engine::FunctionRef<bool(char16_t)> function,
                    char16_t newChar);

}  // namespace Brumbold::StringExtensions
