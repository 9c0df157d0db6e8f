#include "framework/persistence/values/version_number.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/base/errors.h"

namespace Brumbold {
namespace VersionNumberTests {

VersionNumber Of(const char* text) {
  return VersionNumber(std::string_view(text));
}

TEST(VersionNumber, ReadsDottedIntegers) {
  EXPECT_EQ(Of(" 1 . 2 ").ToString(), "1.2");
  EXPECT_EQ(Of("-1.2").ToString(), "-1.2");
  EXPECT_EQ(VersionNumber(Of("1.2"), 7).ToString(), "1.2.7");
  EXPECT_EQ(Of("1.2.3").ToString(5), "1.2.3.0.0");
  EXPECT_EQ(Of("1.2.3").ToString(2), "1.2.3");
  for (const char* text : {"", "1.x", "1..2", "1.", "2147483648"}) {
    EXPECT_FALSE(VersionNumber::TryParse(text)) << text;
    EXPECT_THROW(Of(text), engine::ArgumentError) << text;
  }
  try {
    Of("1.x");
  } catch (const engine::ArgumentError& error) {
    EXPECT_STREQ(error.what(), "Value: 1.x: is not a valid version number");
  }
}

TEST(VersionNumber, ComparesPartByPart) {
  const char* ascending[] = {"-1.5", "0", "1.2", "1.2.0.1", "1.9", "1.10", "1.99.99", "2"};
  for (std::size_t left = 0; left < std::size(ascending); ++left) {
    for (std::size_t right = 0; right < std::size(ascending); ++right) {
      EXPECT_EQ(Of(ascending[left]) <=> Of(ascending[right]), left <=> right)
          << ascending[left] << " and " << ascending[right];
    }
  }
  const std::hash<VersionNumber> hash;
  EXPECT_EQ(Of("1.2"), Of("1.2.0"));
  EXPECT_EQ(hash(Of("1.2")), hash(Of("1.2.0")));
  EXPECT_EQ(hash(Of("0")), hash(Of("0.0")));
  EXPECT_NE(hash(Of("1.2")), hash(Of("1.0.2")));
}

TEST(VersionNumber, IncrementsItsLastPart) {
  VersionNumber version = Of("1.2.9");
  EXPECT_EQ((++version).ToString(), "1.2.10");
  EXPECT_EQ((--version).ToString(), "1.2.9");
  EXPECT_EQ((Of("1.2") + 3).ToString(), "1.5");
  EXPECT_EQ((Of("1.2") - 3).ToString(), "1.-1");
  EXPECT_THROW(VersionNumber(std::numeric_limits<std::int32_t>::max()) + 1, engine::OverflowError);
  EXPECT_EQ(Of("1.4.2").Rounded().ToString(), "1.5");
  EXPECT_EQ(Of("1.9").Rounded().ToString(), "2");
  EXPECT_EQ(Of("3").Rounded().ToString(), "3");
}

TEST(VersionNumber, ReplacesItsLeadingParts) {
  struct Case {
    const char *version, *from, *to, *expected;
  };
  for (const Case& test : {Case{"1.2.5", "1.2", "3", "3.5"}, Case{"1.2.5", "1.3", "3", "1.2.5"},
                           Case{"1.2", "1.2", "3", "1.2"}, Case{"1", "1.0", "3", "1"}}) {
    EXPECT_EQ(Of(test.version).ReplaceOuter(Of(test.from), Of(test.to)).ToString(), test.expected);
  }
}

}  // namespace VersionNumberTests
}  // namespace Brumbold
