#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Standard Base64 with "=" padding. Anything else, white space included, is a format error.
std::string EncodeBase64(std::span<const std::uint8_t> bytes);
std::vector<std::uint8_t> DecodeBase64(std::string_view text);

enum class HexCase { Lower, Upper };

// Two digits for each byte. Reading takes either case; other text is an argument error.
std::string EncodeHex(std::span<const std::uint8_t> bytes, HexCase hexCase = HexCase::Lower);
std::vector<std::uint8_t> DecodeHex(std::string_view text);

std::vector<std::uint8_t> CompressGzip(std::span<const std::uint8_t> bytes);

// Damaged or incomplete data, and data that grows beyond the given size, are format errors.
std::vector<std::uint8_t> DecompressGzip(std::span<const std::uint8_t> bytes,
                                         std::size_t maximumSize);

// For a value inside a URL: everything but letters, digits and "-_.~" becomes "%XX", a space "+".
std::string EscapeUrl(std::string_view text);

// Turns "%XX" back into text; a "+" stays one. What is no valid escape, or would give no valid
// UTF-8, stays as it is.
std::string UnescapeUrl(std::string_view text);

}  // namespace engine
