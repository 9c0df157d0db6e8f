#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace Brumbold::ExtensionMethods {

// The whole character that starts there, however many bytes it takes.
std::string_view CharacterAt(std::string_view text, std::size_t begin);

// The first character in upper case, by the current culture's rules, and the rest as it is.
std::string FirstUpper(std::string_view text);

// One character of the text.
std::string Random(const std::string& text);

}  // namespace Brumbold::ExtensionMethods
