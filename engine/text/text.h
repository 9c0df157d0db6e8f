#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// All text is UTF-8. ToLower and ToUpper are the same in every culture and never change the number
// of characters. For text that the player reads, use Culture::ToLower and Culture::ToUpper.

constexpr bool IsDigit(char character) {
  return character >= '0' && character <= '9';
}

std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);

// For resource names, paths and names in data files, whose letter case does not matter.
bool EqualsIgnoringCase(std::string_view left, std::string_view right);

// Compares the code points of both texts in lower case. Returns a negative number, zero or a
// positive number.
int CompareIgnoringCase(std::string_view left, std::string_view right);

std::size_t HashIgnoringCase(std::string_view text);

// For unordered containers with case-insensitive keys. Lookups accept a string_view without copying
// it.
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

// Invalid input becomes the replacement character U+FFFD.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);

// Replaces every character outside ASCII with "?". Emojis become "??", because they consist of two
// UTF-16 units.
std::string ToAscii(std::string_view text);

inline std::span<const std::uint8_t> AsBytes(std::string_view text) {
  return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}
inline std::string_view AsText(std::span<const std::uint8_t> bytes) {
  return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// Removes white space, or the given ASCII characters, from both ends.
std::string_view Trim(std::string_view text);
std::string_view Trim(std::string_view text, std::string_view characters);

// Returns the parts between the separators, including empty ones, so always at least one part. The
// parts point into the given text.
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

// Replaces every occurrence, from left to right. `from` must not be empty.
std::string Replace(std::string_view text, std::string_view from, std::string_view to);

}  // namespace engine
