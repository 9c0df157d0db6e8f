/*
 * Checks that bytes survive the way to Base64, hexadecimal, gzip or URL-escaped text and back, and
 * that damaged input is refused. Tables of pairs drive the Base64 and URL tests, while the gzip
 * tests share one long generated text. The formats fail differently: Base64 and gzip throw
 * FormatError, hexadecimal throws an ArgumentError whose message matters, and unescaping a URL
 * leaves what it can't decode as it is.
 */
#include "engine/text/encoding.h"

#include <gtest/gtest.h>

#include "engine/base/errors.h"
#include "engine/text/text.h"

namespace engine {
namespace EncodingTests {

TEST(Encoding, ConvertsBase64) {
  const std::pair<const char*, const char*> cases[] = {
      {"", ""},        {"f", "Zg=="},        {"fo", "Zm8="},
      {"foo", "Zm9v"}, {"foob", "Zm9vYg=="}, {"\xfb\xff\xbf", "+/+/"}};
  for (const auto& [bytes, text] : cases) {
    EXPECT_EQ(EncodeBase64(AsBytes(bytes)), text);
    EXPECT_EQ(AsText(DecodeBase64(text)), bytes) << text;
  }
}

TEST(Encoding, RefusesInvalidBase64) {
  // Padding is required and must stand at the end: "Zg" and "Zg=" lack signs that "Zg==" has, and
  // "Zm=v" has one in the middle. Line breaks, spaces and the "-" of the URL alphabet are refused
  // too.
  for (const char* text :
       {"Zg", "Zg=", "Z===", "====", "Zm=v", "Zm9v\n", "Zm9v Zg=", "Zm-v", "="}) {
    EXPECT_THROW(DecodeBase64(text), FormatError) << text;
  }
}

// Returns the message of the ArgumentError that the action throws.
template <typename Action>
std::string GetArgumentMessage(Action action) {
  try {
    action();
  } catch (const ArgumentError& error) {
    return error.what();
  }
  // This text equals none of the expected messages, so a missing exception makes the comparison
  // fail.
  return "no error";
}

TEST(Encoding, ConvertsHexadecimal) {
  const std::vector<std::uint8_t> bytes = {10, 255};
  EXPECT_EQ(DecodeHex("0aFF"), bytes);
  EXPECT_EQ(EncodeHex(bytes), "0aff");
  EXPECT_EQ(EncodeHex(bytes, HexCase::Upper), "0AFF");
}

TEST(Encoding, ErrorsSayWhyHexadecimalTextIsInvalid) {
  EXPECT_EQ(GetArgumentMessage([] { DecodeHex("0aF"); }),
            "Hex string cannot have an odd number of digits");
  EXPECT_EQ(GetArgumentMessage([] { DecodeHex("0g"); }), "Invalid hex character 'g'");
  // The letter takes two bytes in UTF-8, so the text passes as having an even length. The message
  // must still quote the whole character, not just its first byte.
  EXPECT_EQ(GetArgumentMessage([] { DecodeHex("\u00e9"); }), "Invalid hex character '\u00e9'");
}

// A text that is long enough to be decompressed in several steps.
std::string MakeLongText() {
  std::string text;
  for (int number = 0; number < 20000; ++number) {
    // The numbers follow each other without separators, which gives 10 + 180 + 2700 + 36000 +
    // 50000 = 88890 digits.
    text += std::to_string(number);
  }
  return text;
}

TEST(Encoding, GzipMakesTextSmallerAndRestoresIt) {
  const std::string text = MakeLongText();
  const std::vector<std::uint8_t> compressed = CompressGzip(AsBytes(text));
  EXPECT_LT(compressed.size(), text.size() / 2);
  // All gzip data starts with these two bytes.
  EXPECT_EQ(compressed[0], 0x1f);
  EXPECT_EQ(compressed[1], 0x8b);
  EXPECT_EQ(AsText(DecompressGzip(compressed, text.size())), text);
  // The limit counts decompressed bytes, so 0 is enough for empty data although its compressed
  // form isn't empty.
  EXPECT_TRUE(DecompressGzip(CompressGzip({}), 0).empty());
}

TEST(Encoding, GzipRefusesDamagedOrTooLargeData) {
  const std::string text = MakeLongText();
  const std::vector<std::uint8_t> compressed = CompressGzip(AsBytes(text));
  const std::size_t tooSmallLimit = text.size() - 1;
  EXPECT_THROW(DecompressGzip(compressed, tooSmallLimit), FormatError);
  std::vector<std::uint8_t> damaged = compressed;
  damaged[damaged.size() / 2] ^= 0x55;
  // The doubled limit rules out the size as the reason for the error, so the damage itself must be
  // noticed.
  EXPECT_THROW(DecompressGzip(damaged, text.size() * 2), FormatError);
  // The last byte belongs to the length that ends gzip data. The text itself is complete without
  // it, but the data must be refused.
  const std::span incomplete = std::span(compressed).first(compressed.size() - 1);
  EXPECT_THROW(DecompressGzip(incomplete, text.size()), FormatError);
  EXPECT_THROW(DecompressGzip({}, 10), FormatError);
}

TEST(Encoding, EscapesTextForUrls) {
  // A space becomes "+", so a real plus sign has to become "%2B" to stay distinct.
  EXPECT_EQ(EscapeUrl("a b&c=\u00e9+~_.-%"), "a+b%26c%3D%C3%A9%2B~_.-%25");
}

TEST(Encoding, UnescapesUrlsButKeepsInvalidEscapes) {
  // An escape is also invalid if its byte is not part of a valid UTF-8 character, such as "%ff".
  const std::pair<const char*, const char*> cases[] = {
      {"a%20b+c", "a b+c"},     {"%C3%a9%E2%82%AC!", "\u00e9\u20ac!"},
      {"100%", "100%"},         {"%zz%4", "%zz%4"},
      {"%ff%41%C3", "%ffA%C3"}, {"%2525", "%25"},
      {"%C3x%A9", "%C3x%A9"}};
  // Each text is decoded once: "%2525" gives "%25", not "%". In "%C3x%A9", the "x" separates the
  // two bytes of a character, so neither escape is valid.
  for (const auto& [escaped, text] : cases) {
    EXPECT_EQ(UnescapeUrl(escaped), text) << escaped;
  }
}

}  // namespace EncodingTests
}  // namespace engine
