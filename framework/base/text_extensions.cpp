/*
 * Treats UTF-8 text as whole characters instead of single bytes, so that a character of several
 * bytes stays together. Both the capitalisation and the random choice get their character from
 * CharacterAt, which takes the bytes up to the next character start.
 */
#include "framework/base/text_extensions.h"

#include <algorithm>
#include <cstddef>
#include <vector>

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
  // The search begins one byte after begin, so begin must be less than the size of the text. In
  // "éa", the character at 0 has two bytes: the search passes the second one and stops at index 2.
  const auto end = std::find_if(text.begin() + begin + 1, text.end(), StartsCharacter);
  return text.substr(begin, end - text.begin() - begin);
}

std::string ExtensionMethods::FirstUpper(std::string_view text) {
  if (text.empty()) {
    return {};
  }
  const std::string_view first = CharacterAt(text, 0);
  // The upper-case form may have a different number of bytes, so the rest of the text is cut off
  // by the size of the original character.
  return engine::Culture::GetCurrent().ToUpper(first).append(text.substr(first.size()));
}

std::string ExtensionMethods::Random(const std::string& text) {
  std::vector<std::size_t> characterStarts;
  for (std::size_t index = 0; index < text.size(); ++index) {
    if (StartsCharacter(text[index])) {
      characterStarts.push_back(index);
    }
  }
  if (characterStarts.empty()) {
    return {};
  }
  const int count = static_cast<int>(characterStarts.size());
  const int randomIndex = engine::GetService<engine::Random>().Range(0, count);
  const std::string_view randomCharacter =
      CharacterAt(text, characterStarts[static_cast<std::size_t>(randomIndex)]);
  return std::string(randomCharacter);
}

}  // namespace Brumbold
