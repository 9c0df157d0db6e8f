/*
 * Decodes UTF-8 one character at a time, and builds case mapping, comparison, hashing, validation,
 * conversion and white space trimming on that one decoder. A byte that is not valid UTF-8 passes
 * through as a value above all code points, so case mapping can write it back unchanged while the
 * conversions replace it. Splitting, replacing and trimming by a given set work on plain bytes
 * instead. Trimmed and split results are views, valid only as long as the caller's text.
 */
#include "engine/text/text.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

#include <algorithm>

#include "engine/base/errors.h"

namespace engine {
namespace {

// Lies above everything DecodeCharacter can return, which is at most 0x1100ff.
constexpr char32_t endOfText = 0xffffffff;

// An invalid byte is decoded as this value plus the byte. The result is above all code points, so
// it can't be mistaken for a character.
constexpr char32_t invalidByte = 0x110000;

// Returns the character at the index, and moves the index behind it. An invalid byte is returned as
// `invalidByte` plus the byte.
char32_t DecodeCharacter(std::string_view text, std::size_t& index) {
  // The index must be inside the text. Without the cast, a byte above 0x7f would be negative where
  // char is signed, and would pass for ASCII.
  const auto byte = static_cast<unsigned char>(text[index]);
  if (byte < 0x80) {
    ++index;
    return byte;
  }
  UChar32 character = 0;
  // U8_NEXT may skip several bytes of a broken sequence, so it moves a copy. On failure the index
  // advances by one byte only: "\xe2\x82" gives 0x1100e2, then 0x110082, and no byte is lost.
  std::size_t next = index;
  U8_NEXT(text.data(), next, text.size(), character);
  if (character < 0) {
    ++index;
    return invalidByte + byte;
  }
  index = next;
  return static_cast<char32_t>(character);
}

char32_t ToLower(char32_t character) {
  if (character < 0x80) {
    return character >= 'A' && character <= 'Z' ? character + ('a' - 'A') : character;
  }
  return character < invalidByte ? static_cast<char32_t>(u_tolower(static_cast<UChar32>(character)))
                                 : character;
}

// The mapping is one character to one, so "ß" stays "ß" instead of becoming "SS".
char32_t ToUpper(char32_t character) {
  if (character < 0x80) {
    return character >= 'a' && character <= 'z' ? character - ('a' - 'A') : character;
  }
  return character < invalidByte ? static_cast<char32_t>(u_toupper(static_cast<UChar32>(character)))
                                 : character;
}

char32_t DecodeLowerCharacter(std::string_view text, std::size_t& index) {
  return index < text.size() ? ToLower(DecodeCharacter(text, index)) : endOfText;
}

// Appends a character, or an invalid byte, as DecodeCharacter returns it.
void Append(std::string& text, char32_t character) {
  if (character < 0x80) {
    text += static_cast<char>(character);
  } else if (character >= invalidByte) {
    // DecodeCharacter has added `invalidByte` to the byte, so subtract it again.
    text += static_cast<char>(character - invalidByte);
  } else {
    char bytes[U8_MAX_LENGTH];
    std::size_t length = 0;
    // The macro checks nothing. It relies on callers passing code points that can be encoded,
    // never a lone surrogate.
    U8_APPEND_UNSAFE(bytes, length, character);
    text.append(bytes, length);
  }
}

template <typename Mapping>
std::string Map(std::string_view text, Mapping mapping) {
  std::string mapped;
  // Only a first estimate: "Ⱥ" has two bytes, but its lower case form has three.
  mapped.reserve(text.size());
  for (std::size_t index = 0; index < text.size();) {
    Append(mapped, mapping(DecodeCharacter(text, index)));
  }
  return mapped;
}

}  // namespace

std::string ToLower(std::string_view text) {
  return Map(text, [](char32_t character) { return ToLower(character); });
}

std::string ToUpper(std::string_view text) {
  return Map(text, [](char32_t character) { return ToUpper(character); });
}

// Sizes can't be compared first as a shortcut, because texts of different byte lengths may be
// equal.
bool EqualsIgnoringCase(std::string_view left, std::string_view right) {
  return CompareIgnoringCase(left, right) == 0;
}

int CompareIgnoringCase(std::string_view left, std::string_view right) {
  std::size_t leftIndex = 0;
  std::size_t rightIndex = 0;
  while (true) {
    const char32_t leftCharacter = DecodeLowerCharacter(left, leftIndex);
    const char32_t rightCharacter = DecodeLowerCharacter(right, rightIndex);
    if (leftCharacter != rightCharacter) {
      // Adding 1 turns `endOfText` into 0, so that the end of a text comes before every character.
      return leftCharacter + 1 < rightCharacter + 1 ? -1 : 1;
    }
    // Both characters are equal here, so both texts have ended. Without this check the loop would
    // go on reading `endOfText` forever.
    if (leftCharacter == endOfText) {
      return 0;
    }
  }
}

// Hashes the same lower case characters that CompareIgnoringCase compares. Unordered containers
// need this, since equal keys must have equal hashes.
std::size_t HashIgnoringCase(std::string_view text) {
  // The FNV-1a hash, for characters instead of bytes.
  std::uint64_t hash = 0xcbf29ce484222325;
  for (std::size_t index = 0; index < text.size();) {
    hash = (hash ^ DecodeLowerCharacter(text, index)) * 0x100000001b3;
  }
  return hash;
}

bool IsValidUtf8(std::string_view text) {
  for (std::size_t index = 0; index < text.size();) {
    if (DecodeCharacter(text, index) >= invalidByte) {
      return false;
    }
  }
  return true;
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  // Always enough: up to three bytes become one unit, and four bytes become two.
  units.reserve(text.size());
  for (std::size_t index = 0; index < text.size();) {
    const char32_t character = DecodeCharacter(text, index);
    if (character >= invalidByte) {
      units += u'\ufffd';  // The replacement character.
    } else if (character > 0xffff) {
      // U+1F600 becomes 0xd83d and 0xde00.
      units += static_cast<char16_t>(U16_LEAD(character));
      units += static_cast<char16_t>(U16_TRAIL(character));
    } else {
      units += static_cast<char16_t>(character);
    }
  }
  return units;
}

std::string ToUtf8(std::u16string_view text) {
  std::string bytes;
  bytes.reserve(text.size());
  for (std::size_t index = 0; index < text.size();) {
    UChar32 character = 0;
    // Joins a surrogate pair into one character. A lone surrogate becomes U+FFFD, which Append can
    // encode.
    U16_NEXT_OR_FFFD(text.data(), index, text.size(), character);
    Append(bytes, static_cast<char32_t>(character));
  }
  return bytes;
}

std::string ToAscii(std::string_view text) {
  std::string ascii;
  ascii.reserve(text.size());
  for (std::size_t index = 0; index < text.size();) {
    const char32_t character = DecodeCharacter(text, index);
    // The upper bound keeps invalid bytes out, so each of them gives a single "?".
    const bool hasTwoUtf16Units = character > 0xffff && character < invalidByte;
    if (character < 0x80) {
      ascii += static_cast<char>(character);
    } else {
      // Write a question mark for each UTF-16 unit of the character.
      ascii += hasTwoUtf16Units ? "??" : "?";
    }
  }
  return ascii;
}

std::string_view Trim(std::string_view text) {
  // Find the first and the last character that is no white space.
  std::size_t begin = text.size();
  // These start values leave begin >= end if nothing but white space is found. For " a b " they
  // end as 1 and 4.
  std::size_t end = 0;
  for (std::size_t index = 0; index < text.size();) {
    const std::size_t start = index;
    const char32_t character = DecodeCharacter(text, index);
    if (character >= invalidByte || !u_isUWhiteSpace(static_cast<UChar32>(character))) {
      begin = std::min(begin, start);
      end = index;
    }
  }
  return begin < end ? text.substr(begin, end - begin) : std::string_view();
}

std::string_view Trim(std::string_view text, std::string_view characters) {
  const std::size_t begin = text.find_first_not_of(characters);
  if (begin == std::string_view::npos) {
    return {};
  }
  return text.substr(begin, text.find_last_not_of(characters) + 1 - begin);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  while (true) {
    const std::size_t end = text.find(separator);
    parts.push_back(text.substr(0, end));
    // This must come before the removal below: npos + 1 wraps to 0, so nothing would be removed
    // and the loop would never end.
    if (end == std::string_view::npos) {
      return parts;
    }
    text.remove_prefix(end + 1);
  }
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
  // An empty `from` would be found at 0 each time without shortening the text.
  if (from.empty()) {
    throw ArgumentError("The text to replace must not be empty");
  }
  std::string replaced;
  replaced.reserve(text.size());
  while (true) {
    const std::size_t found = text.find(from);
    replaced += text.substr(0, found);
    if (found == std::string_view::npos) {
      return replaced;
    }
    // The inserted text is not searched again: replacing "aa" by "b" in "aaa" gives "ba".
    replaced += to;
    text.remove_prefix(found + from.size());
  }
}

}  // namespace engine
