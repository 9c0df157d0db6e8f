#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Standard Base64 with "=" padding. DecodeBase64 throws FormatError for anything else, even for
// white space.
std::string EncodeBase64(std::span<const std::uint8_t> bytes);
std::vector<std::uint8_t> DecodeBase64(std::string_view text);

enum class HexCase { Lower, Upper };

// Two digits for each byte. DecodeHex accepts both cases and throws ArgumentError for other text.
std::string EncodeHex(std::span<const std::uint8_t> bytes, HexCase hexCase = HexCase::Lower);
std::vector<std::uint8_t> DecodeHex(std::string_view text);

std::vector<std::uint8_t> CompressGzip(std::span<const std::uint8_t> bytes);

// Throws FormatError if the data is damaged or incomplete, or if the result would be larger than
// `maximumSize`.
std::vector<std::uint8_t> DecompressGzip(std::span<const std::uint8_t> bytes,
                                         std::size_t maximumSize);

// Escapes a value for use inside a URL: a space becomes "+", and everything but letters, digits and
// "-_.~" becomes "%XX".
std::string EscapeUrl(std::string_view text);

// Turns "%XX" back into text, but leaves "+" as it is. Escapes that are malformed or not valid
// UTF-8 stay unchanged.
std::string UnescapeUrl(std::string_view text);

}  // namespace engine
