/*
 * Checks how VersionNumber parses, prints, compares, hashes and calculates. Most tests build a
 * value from a short text and check what ToString() returns, because equality ignores zeros at the
 * end and would hide a missing or extra part. Each test builds its own values, so their order
 * doesn't matter.
 */
#include "framework/persistence/values/version_number.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/base/errors.h"

namespace Brumbold {
namespace VersionNumberTests {

VersionNumber ParseVersion(const char* text) {
  return VersionNumber(std::string_view(text));
}

TEST(VersionNumber, ReadsDottedIntegers) {
  EXPECT_EQ(ParseVersion(" 1 . 2 ").ToString(), "1.2");
  EXPECT_EQ(ParseVersion("-1.2").ToString(), "-1.2");
}

TEST(VersionNumber, RefusesInvalidTexts) {
  // One more than 2147483647, the largest std::int32_t.
  const char* const greaterThanMaximum = "2147483648";
  for (const char* text : {"", "1.x", "1..2", "1.", greaterThanMaximum}) {
    EXPECT_FALSE(VersionNumber::TryParse(text)) << text;
    EXPECT_THROW(ParseVersion(text), engine::ArgumentError) << text;
  }
  // EXPECT_THROW checks only the type of the error, so the message needs a catch block.
  try {
    ParseVersion("1.x");
    FAIL() << "The text is invalid, so this must throw.";
  } catch (const engine::ArgumentError& error) {
    EXPECT_STREQ(error.what(), "Value: 1.x: is not a valid version number");
  }
}

TEST(VersionNumber, CanGetMoreParts) {
  EXPECT_EQ(VersionNumber(ParseVersion("1.2"), 7).ToString(), "1.2.7");
  EXPECT_EQ(ParseVersion("1.2.3").ToString(5), "1.2.3.0.0");
  EXPECT_EQ(ParseVersion("1.2.3").ToString(2), "1.2.3") << "ToString must not drop parts.";
}

TEST(VersionNumber, ComparesPartByPart) {
  const char* ascending[] = {"-1.5", "0", "1.2", "1.2.0.1", "1.9", "1.10", "1.99.99", "2"};
  for (std::size_t left = 0; left < std::size(ascending); ++left) {
    for (std::size_t right = 0; right < std::size(ascending); ++right) {
      // The array is sorted, so comparing the indices gives the expected result for each pair, in
      // both orders and with itself. "1.9" stands before "1.10" because parts compare as numbers,
      // not as text.
      EXPECT_EQ(ParseVersion(ascending[left]) <=> ParseVersion(ascending[right]), left <=> right)
          << ascending[left] << " and " << ascending[right];
    }
  }
}

TEST(VersionNumber, IgnoresZerosAtTheEnd) {
  const std::hash<VersionNumber> hash;
  EXPECT_EQ(ParseVersion("1.2"), ParseVersion("1.2.0"));
  // Equal keys must have equal hashes, or unordered containers would miss them.
  EXPECT_EQ(hash(ParseVersion("1.2")), hash(ParseVersion("1.2.0")));
  EXPECT_EQ(hash(ParseVersion("0")), hash(ParseVersion("0.0")));
  EXPECT_NE(hash(ParseVersion("1.2")), hash(ParseVersion("1.0.2")));
}

TEST(VersionNumber, AddsToItsLastPart) {
  VersionNumber version = ParseVersion("1.2.9");
  EXPECT_EQ((++version).ToString(), "1.2.10");
  EXPECT_EQ((--version).ToString(), "1.2.9");
  EXPECT_EQ((ParseVersion("1.2") + 3).ToString(), "1.5");
  // Nothing is borrowed from the part before: 2 - 3 gives -1, and the 1 stays.
  EXPECT_EQ((ParseVersion("1.2") - 3).ToString(), "1.-1") << "Parts may be negative.";
  EXPECT_THROW(VersionNumber(std::numeric_limits<std::int32_t>::max()) + 1, engine::OverflowError);
}

TEST(VersionNumber, RoundsUpToOnePartLess) {
  // The last part is dropped and the one before it goes up: 1.4.2 becomes 1.5. A single part has
  // nothing to drop.
  EXPECT_EQ(ParseVersion("1.4.2").Rounded().ToString(), "1.5");
  EXPECT_EQ(ParseVersion("1.9").Rounded().ToString(), "2");
  EXPECT_EQ(ParseVersion("3").Rounded().ToString(), "3");
}

TEST(VersionNumber, ReplacesItsLeadingParts) {
  const auto replace = [](const char* version, const char* from, const char* to) {
    return ParseVersion(version).ReplaceOuter(ParseVersion(from), ParseVersion(to)).ToString();
  };
  EXPECT_EQ(replace("1.2.5", "1.2", "3"), "3.5");
  EXPECT_EQ(replace("1.2.5", "1.3", "3"), "1.2.5") << "This version has other leading parts.";
  // These versions have no parts after the leading ones, so they stay the same, too.
  EXPECT_EQ(replace("1.2", "1.2", "3"), "1.2");
  // "1" equals "1.0", yet has fewer parts than it.
  EXPECT_EQ(replace("1", "1.0", "3"), "1");
}

}  // namespace VersionNumberTests
}  // namespace Brumbold
