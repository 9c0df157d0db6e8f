#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// One piece of a pattern such as "h\h m" or "0.# 'points'".
struct FormatToken {
  // A run of one repeated character that may have a meaning, or literal text.
  std::string text;
  bool isLiteral = false;

  char Symbol() const { return isLiteral ? '\0' : text.front(); }
};

// Takes a pattern apart. Text in single or double quotes, characters after a backslash and those
// outside ASCII are literal. An open quote or a backslash at the end is a format error.
std::vector<FormatToken> ReadFormatPattern(std::string_view pattern);

}  // namespace engine
