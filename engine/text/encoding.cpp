#include "engine/text/encoding.h"

#include <openssl/evp.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <limits>
#include <memory>

#include "engine/base/errors.h"
#include "engine/text/text.h"

namespace engine {
namespace {

// Returns -1 if the character is not a hexadecimal digit.
int GetHexValue(char character) {
  if (character >= '0' && character <= '9') {
    return character - '0';
  }
  if (character >= 'a' && character <= 'f') {
    return character - 'a' + 10;
  }
  if (character >= 'A' && character <= 'F') {
    return character - 'A' + 10;
  }
  return -1;
}

void AppendHex(std::string& text, std::uint8_t byte, HexCase hexCase) {
  const std::string_view digits =
      hexCase == HexCase::Upper ? "0123456789ABCDEF" : "0123456789abcdef";
  text += digits[byte >> 4];
  text += digits[byte & 15];
}

// With 16 added to the window size, zlib uses the gzip format instead of its own.
constexpr int gzipWindowBits = MAX_WBITS + 16;

uInt GetZlibSize(std::size_t size) {
  if (size > std::numeric_limits<uInt>::max()) {
    throw ArgumentError("Too much data for one gzip stream");
  }
  return static_cast<uInt>(size);
}

constexpr std::size_t maxCharacterLength = 4;
// The length of an escaped byte, "%XX".
constexpr std::size_t escapeLength = 3;

// Decodes the "%XX" escapes at the start of the text: at most as many as a single character needs.
std::string ReadEscapes(std::string_view text) {
  std::string bytes;
  while (bytes.size() < maxCharacterLength && text.size() >= escapeLength && text[0] == '%' &&
         GetHexValue(text[1]) >= 0 && GetHexValue(text[2]) >= 0) {
    bytes += static_cast<char>(GetHexValue(text[1]) * 16 + GetHexValue(text[2]));
    text.remove_prefix(escapeLength);
  }
  return bytes;
}

// Returns the number of bytes in the first character, or 0 if it is not valid UTF-8.
std::size_t GetCharacterLength(std::string_view text) {
  for (std::size_t length = 1; length <= std::min(maxCharacterLength, text.size()); ++length) {
    if (IsValidUtf8(text.substr(0, length))) {
      return length;
    }
  }
  return 0;
}

}  // namespace

std::string EncodeBase64(std::span<const std::uint8_t> bytes) {
  std::string text((bytes.size() + 2) / 3 * 4, '=');
  EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes.data(),
                  static_cast<int>(bytes.size()));
  return text;
}

std::vector<std::uint8_t> DecodeBase64(std::string_view text) {
  std::vector<std::uint8_t> bytes(text.size() / 4 * 3);
  const int length =
      EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(text.data()),
                      static_cast<int>(text.size()));
  // `length` also counts a byte for each "=" at the end.
  std::size_t padding = text.ends_with('=') ? 1 : 0;
  if (text.ends_with("==")) {
    padding = 2;
  }
  bytes.resize(length > 0 ? static_cast<std::size_t>(length) - padding : 0);
  // OpenSSL ignores white space and misplaced "=". To reject these, encode the bytes again and
  // compare the texts.
  if (EncodeBase64(bytes) != text) {
    throw FormatError("The text is not valid Base64");
  }
  return bytes;
}

std::string EncodeHex(std::span<const std::uint8_t> bytes, HexCase hexCase) {
  std::string text;
  text.reserve(bytes.size() * 2);
  for (const std::uint8_t byte : bytes) {
    AppendHex(text, byte, hexCase);
  }
  return text;
}

std::vector<std::uint8_t> DecodeHex(std::string_view text) {
  if (text.size() % 2 != 0) {
    throw ArgumentError("Hex string cannot have an odd number of digits");
  }
  const auto valueAt = [text](std::size_t index) {
    const int value = GetHexValue(text[index]);
    if (value < 0) {
      const std::string_view rest = text.substr(index);
      throw ArgumentError("Invalid hex character '" +
                          std::string(rest.substr(0, GetCharacterLength(rest))) + "'");
    }
    return value;
  };
  std::vector<std::uint8_t> bytes;
  bytes.reserve(text.size() / 2);
  for (std::size_t index = 0; index < text.size(); index += 2) {
    const int high = valueAt(index);
    bytes.push_back(static_cast<std::uint8_t>(high * 16 + valueAt(index + 1)));
  }
  return bytes;
}

std::vector<std::uint8_t> CompressGzip(std::span<const std::uint8_t> bytes) {
  z_stream stream = {};
  stream.avail_in = GetZlibSize(bytes.size());
  stream.next_in = const_cast<Bytef*>(bytes.data());  // zlib only reads it.
  constexpr int memoryLevel = 8;
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, gzipWindowBits, memoryLevel,
                   Z_DEFAULT_STRATEGY) != Z_OK) {
    throw InvalidOperationError("Compression could not start");
  }
  // Frees the memory of zlib at the end of this function.
  const std::unique_ptr<z_stream, int (*)(z_stream*)> guard(&stream, deflateEnd);
  std::vector<std::uint8_t> compressed(deflateBound(&stream, stream.avail_in));
  stream.next_out = compressed.data();
  stream.avail_out = GetZlibSize(compressed.size());
  if (deflate(&stream, Z_FINISH) != Z_STREAM_END) {
    throw InvalidOperationError("Compression failed");
  }
  compressed.resize(stream.total_out);
  return compressed;
}

std::vector<std::uint8_t> DecompressGzip(std::span<const std::uint8_t> bytes,
                                         std::size_t maximumSize) {
  z_stream stream = {};
  stream.avail_in = GetZlibSize(bytes.size());
  stream.next_in = const_cast<Bytef*>(bytes.data());  // zlib only reads it.
  if (inflateInit2(&stream, gzipWindowBits) != Z_OK) {
    throw InvalidOperationError("Decompression could not start");
  }
  // Frees the memory of zlib at the end of this function.
  const std::unique_ptr<z_stream, int (*)(z_stream*)> guard(&stream, inflateEnd);
  std::vector<std::uint8_t> decompressed;
  std::array<std::uint8_t, 16384> chunk;
  int result = Z_OK;
  while (result == Z_OK) {
    stream.next_out = chunk.data();
    stream.avail_out = chunk.size();
    result = inflate(&stream, Z_NO_FLUSH);
    const std::size_t count = chunk.size() - stream.avail_out;
    if (count > maximumSize - decompressed.size()) {
      throw FormatError("The gzip data is larger than allowed");
    }
    decompressed.insert(decompressed.end(), chunk.begin(), chunk.begin() + count);
  }
  if (result != Z_STREAM_END || stream.avail_in != 0) {
    throw FormatError("The gzip data is damaged");
  }
  return decompressed;
}

std::string EscapeUrl(std::string_view text) {
  std::string escaped;
  escaped.reserve(text.size());
  for (const char character : text) {
    const bool isLetter =
        (character >= 'A' && character <= 'Z') || (character >= 'a' && character <= 'z');
    const bool isSafeSymbol = std::string_view("-_.~").find(character) != std::string_view::npos;
    if (isLetter || IsDigit(character) || isSafeSymbol) {
      escaped += character;
    } else if (character == ' ') {
      escaped += '+';
    } else {
      escaped += '%';
      AppendHex(escaped, static_cast<std::uint8_t>(character), HexCase::Upper);
    }
  }
  return escaped;
}

std::string UnescapeUrl(std::string_view text) {
  std::string unescaped;
  unescaped.reserve(text.size());
  while (!text.empty()) {
    const std::string bytes = ReadEscapes(text);
    if (bytes.empty()) {
      // This also keeps "+", which means a space only in data from forms.
      unescaped += text.front();
      text.remove_prefix(1);
      continue;
    }
    const std::size_t length = GetCharacterLength(bytes);
    if (length == 0) {
      // The escape is not valid UTF-8, so keep it.
      unescaped += text.substr(0, escapeLength);
      text.remove_prefix(escapeLength);
    } else {
      unescaped += bytes.substr(0, length);
      text.remove_prefix(length * escapeLength);
    }
  }
  return unescaped;
}

}  // namespace engine
