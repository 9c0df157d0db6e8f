#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Text is UTF-8 throughout. The case rules here are the same in every culture and keep each
// character a single one; what the player reads is cased by engine/text/culture.h.

constexpr bool IsDigit(char character) {
  return character >= '0' && character <= '9';
}

std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

// Resource names, paths and authored names are compared without regard to letter case.
bool EqualsIgnoringCase(std::string_view left, std::string_view right);

// Negative, zero or positive, by the code points of the lower-case texts.
int CompareIgnoringCase(std::string_view left, std::string_view right);

std::size_t HashIgnoringCase(std::string_view text);

// For unordered containers with case-insensitive keys; lookups take any text without a copy.
struct IgnoringCaseHash {
  using is_transparent = void;
  std::size_t operator()(std::string_view text) const { return HashIgnoringCase(text); }
};
struct IgnoringCaseEqual {
  using is_transparent = void;
  bool operator()(std::string_view left, std::string_view right) const {
    return EqualsIgnoringCase(left, right);
  }
};

bool IsValidUtf8(std::string_view text);

// What is not valid in the one encoding becomes the replacement character U+FFFD in the other.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);

// The text with "?" for every UTF-16 unit outside ASCII.
std::string ToAscii(std::string_view text);

inline std::span<const std::uint8_t> AsBytes(std::string_view text) {
  return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(std::span<const std::uint8_t> bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Without the white space at both ends, or without the given ASCII characters.
std::string_view Trim(std::string_view text);
std::string_view Trim(std::string_view text, std::string_view characters);

// The parts between the separators, empty ones included; always at least one. The parts point into
// the given text.
std::vector<std::string_view> Split(std::string_view text, char separator);

template <typename Parts>
std::string Join(const Parts& parts, std::string_view separator) {
  std::string joined;
  bool first = true;
  for (const auto& part : parts) {
    if (!first) {
      joined += separator;
    }
    first = false;
    joined += part;
  }
  return joined;
}

// Every occurrence, left to right. The replaced text must not be empty.
std::string Replace(std::string_view text, std::string_view from, std::string_view to);

}  // namespace engine
