#pragma once

#include <cstdint>
#include <string>

namespace Brumbold::ExtensionMethods {

// Formats a duration as "25h 1m 01s", "1h 00s" or "59s". Hours may exceed 24, and hours or minutes
// that are zero are left out.
std::string ConvertToTime(std::int32_t seconds);

}  // namespace Brumbold::ExtensionMethods
