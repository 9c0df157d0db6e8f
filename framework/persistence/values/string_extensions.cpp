/*
 * Changes strings one character at a time, either to make identifiers readable or to replace
 * characters by a caller's function.
 */
#include "framework/persistence/values/string_extensions.h"

#include <algorithm>

#include "engine/text/text.h"
#include "framework/base/text_extensions.h"

namespace Brumbold::StringExtensions {

std::string ConvertCamelCaseToHumanReadable(std::string_view currentString) {
  std::string text;
  for (const char character : ExtensionMethods::FirstUpper(currentString)) {
    // Only the capitals A to Z start a new word, and each one does: "MaxHP" becomes "Max H P". The
    // first character never gets a space, because the text is still empty.
    if (!text.empty() && character >= 'A' && character <= 'Z') {
      text += ' ';
    }
    text += character;
  }
  return text;
}

std::string Replace(std::string_view input, engine::FunctionRef<char16_t(char16_t)> function) {
  // The function sees UTF-16 units, so a character above U+FFFF reaches it as two separate
  // surrogates.
  std::u16string text = engine::ToUtf16(input);
  std::transform(text.begin(), text.end(), text.begin(), function);
  return engine::ToUtf8(text);
}

std::string Replace(std::string_view input, engine::FunctionRef<bool(char16_t)> function,
                    char16_t newChar) {
  return Replace(input,
                 [&](char16_t character) { return function(character) ? newChar : character; });
}

}  // namespace Brumbold::StringExtensions
