/*
 * Checks the text helpers on UTF-8 strings: comparing and changing letter case, converting
 * encodings, trimming, splitting, joining and replacing. Many cases mix characters of several
 * bytes with invalid bytes, since the helpers must accept both without throwing.
 */
#include "engine/text/text.h"

#include <gtest/gtest.h>

#include <unordered_map>

namespace engine {
namespace TextTests {

TEST(Text, ComparesIgnoringCase) {
  const struct {
    const char* left;
    const char* right;
    int order;
  } cases[] = {{"Configuration/AppConfig", "configuration/APPCONFIG", 0},
               {"\u00c4\u03a9", "\u00e4\u03c9", 0},
               {"a", "B", -1},
               {"ab", "A", 1},
               {"", "a", -1},
               // Invalid UTF-8 is compared by its bytes.
               {"a\xff", "A\xfe", 1}};
  for (const auto& [left, right, order] : cases) {
    // The result must be exactly -1, 0 or 1, not just have the right sign. A text that continues
    // another one comes after it, so "ab" follows "A".
    EXPECT_EQ(CompareIgnoringCase(left, right), order) << left;
    EXPECT_EQ(EqualsIgnoringCase(left, right), order == 0) << left;
  }
}

TEST(Text, MapsFindKeysInOtherLetterCase) {
  const std::unordered_map<std::string, int, IgnoringCaseHash, IgnoringCaseEqual> map = {
      {"\u00c4b", 1}};
  // The lookup uses a string_view without building a std::string, which requires that the hash and
  // the comparison both accept other key types. The hash must ignore case as well, or equal keys
  // could land in different buckets.
  EXPECT_TRUE(map.contains(std::string_view("\u00e4B")));
}

TEST(Text, ChangesCaseAndKeepsInvalidBytes) {
  EXPECT_EQ(ToLower("AZ\u00c9\u0416\xff!"), "az\u00e9\u0436\xff!");
  EXPECT_EQ(ToUpper("az\u00e9\u0436\xff!"), "AZ\u00c9\u0416\xff!");
}

// Characters of 1, 2, 3 and 4 bytes: a letter, one with an accent, the euro sign and an emoji.
constexpr const char* mixedText = "a\u00e9\u20ac\U0001f600";

TEST(Text, ConvertsEncodings) {
  // The four characters become five UTF-16 units, because the emoji needs a surrogate pair.
  EXPECT_EQ(ToUtf16(mixedText), u"a\u00e9\u20ac\U0001f600");
  EXPECT_EQ(ToUtf8(ToUtf16(mixedText)), mixedText);
  // Each UTF-16 unit that isn't ASCII becomes a question mark. The emoji has two units.
  EXPECT_EQ(ToAscii(mixedText), "a????");
}

TEST(Text, InvalidTextBecomesTheReplacementCharacter) {
  constexpr char16_t halfOfSurrogatePair = 0xd800;
  EXPECT_EQ(ToUtf16("a\xff"), u"a\ufffd");
  EXPECT_EQ(ToUtf8(std::u16string(1, halfOfSurrogatePair)), "\ufffd");
}

TEST(Text, RecognisesInvalidUtf8) {
  EXPECT_TRUE(IsValidUtf8(mixedText));
  const std::pair<const char*, const char*> cases[] = {
      {"\xff", "not allowed in UTF-8"},
      {"\xc0\x80", "two bytes for a character that needs one"},
      {"\xed\xa0\x80", "half of a surrogate pair"},
      {"\xe2\x82", "incomplete"}};
  for (const auto& [invalid, reason] : cases) {
    EXPECT_FALSE(IsValidUtf8(invalid)) << reason;
  }
}

TEST(Text, TrimsWhiteSpaceOrGivenCharacters) {
  // The no-break space and the em space count as white space too, though they take several bytes.
  // The space inside the text stays.
  EXPECT_EQ(Trim(" \t\u00a0a b\u2003\n"), "a b");
  EXPECT_EQ(Trim(" \n "), "");
  // The given characters replace the default set, so trimming at the end stops at the line break.
  EXPECT_EQ(Trim("  a\n ", " "), "a\n");
  EXPECT_EQ(Trim("   ", " "), "");
}

TEST(Text, SplitsAndJoins) {
  EXPECT_EQ(Split("a,,b,", ','), (std::vector<std::string_view>{"a", "", "b", ""}));
  // A text with n separators has n + 1 parts, so empty text gives one empty part, not an empty
  // list.
  EXPECT_EQ(Split("", ','), std::vector<std::string_view>{""});
  EXPECT_EQ(Join(Split("a,,b", ','), "--"), "a----b");
}

TEST(Text, ReplacesFromLeftToRight) {
  // The search continues behind the first match, where a single "a" is left. Searching from the
  // right would give "ab".
  EXPECT_EQ(Replace("aaa", "aa", "b"), "ba");
}

}  // namespace TextTests
}  // namespace engine
