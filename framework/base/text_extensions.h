#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace Brumbold::ExtensionMethods {

// Returns the UTF-8 character that starts at `begin`. It may consist of several bytes.
std::string_view CharacterAt(std::string_view text, std::size_t begin);

// Returns the text with its first character in upper case, by the rules of the current culture.
std::string FirstUpper(std::string_view text);

// Returns a random character of the text.
std::string Random(const std::string& text);

}  // namespace Brumbold::ExtensionMethods
