#include "framework/base/text_extensions.h"

#include <algorithm>
#include <cstddef>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/text/culture.h"

namespace Brumbold {

namespace {

// Whether the byte begins a UTF-8 character. The other bytes of a character start with the bits 10.
bool StartsCharacter(char byte) {
  return (static_cast<unsigned char>(byte) & 0xC0) != 0x80;
}

}  // namespace

std::string_view ExtensionMethods::CharacterAt(std::string_view text, std::size_t begin) {
  const auto end = std::find_if(text.begin() + begin + 1, text.end(), StartsCharacter);
  return text.substr(begin, end - text.begin() - begin);
}

std::string ExtensionMethods::FirstUpper(std::string_view text) {
  if (text.empty()) {
    return {};
  }
  const std::string_view first = CharacterAt(text, 0);
  return engine::Culture::GetCurrent().ToUpper(first).append(text.substr(first.size()));
}

std::string ExtensionMethods::Random(const std::string& text) {
  const int count = static_cast<int>(std::count_if(text.begin(), text.end(), StartsCharacter));
  int remaining = engine::GetService<engine::Random>().Range(0, count);
  for (std::size_t index = 0; index < text.size(); ++index) {
    if (StartsCharacter(text[index]) && remaining-- == 0) {
      return std::string(CharacterAt(text, index));
    }
  }
  return {};
}

}  // namespace Brumbold
