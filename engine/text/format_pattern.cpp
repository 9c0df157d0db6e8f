#include "engine/text/format_pattern.h"

#include <algorithm>

#include "engine/base/errors.h"

namespace engine {
namespace {

void AppendLiteral(std::vector<FormatToken>& tokens, std::string_view text) {
  if (tokens.empty() || !tokens.back().isLiteral) {
    tokens.push_back({{}, true});
  }
  tokens.back().text += text;
}

}  // namespace

std::vector<FormatToken> ReadFormatPattern(std::string_view pattern) {
  std::vector<FormatToken> tokens;
  for (std::size_t index = 0; index < pattern.size();) {
    const char character = pattern[index];
    if (character == '\'' || character == '"') {
      const std::size_t end = pattern.find(character, index + 1);
      if (end == std::string_view::npos) {
        throw FormatError("Unclosed quote in the format: " + std::string(pattern));
      }
      AppendLiteral(tokens, pattern.substr(index + 1, end - index - 1));
      index = end + 1;
    } else if (character == '\\') {
      if (index + 1 == pattern.size()) {
        throw FormatError("Nothing follows the backslash in the format: " + std::string(pattern));
      }
      AppendLiteral(tokens, pattern.substr(index + 1, 1));
      index += 2;
    } else if (static_cast<unsigned char>(character) >= 0x80) {
      // A byte of a non-ASCII character, which never has a special meaning.
      AppendLiteral(tokens, pattern.substr(index, 1));
      ++index;
    } else {
      // A format character with its repetitions, such as "yyyy", is one token.
      const std::size_t end = std::min(pattern.find_first_not_of(character, index), pattern.size());
      tokens.push_back(
          {.text = std::string(pattern.substr(index, end - index)), .isLiteral = false});
      index = end;
    }
  }
  return tokens;
}

}  // namespace engine
