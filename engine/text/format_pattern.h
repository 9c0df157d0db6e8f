#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One piece of a pattern such as "h\h m" or "0.# 'points'".
struct FormatToken {
  // Literal text, or one format character and its repetitions.
  std::string text;
  bool isLiteral = false;

  // Returns the format character, or '\0' for literal text.
  char Symbol() const { return isLiteral ? '\0' : text.front(); }
};

// Splits a pattern into tokens. Text in single or double quotes, characters after a backslash and
// non-ASCII characters are literal. Throws FormatError for an unclosed quote or a backslash at the
// end.
std::vector<FormatToken> ReadFormatPattern(std::string_view pattern);

}  // namespace engine
