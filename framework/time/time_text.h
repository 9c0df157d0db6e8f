#pragma once

#include <cstdint>
#include <string>

namespace Brumbold::ExtensionMethods {

// "25h 1m 01s", "1h 00s", "59s": hours are not capped, and parts that are zero are left out, but
// for the seconds.
std::string ConvertToTime(std::int32_t seconds);

}  // namespace Brumbold::ExtensionMethods
