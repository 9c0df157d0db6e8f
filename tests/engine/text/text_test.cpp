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
               {"a\xff", "A\xfe", 1}};
  for (const auto& [left, right, order] : cases) {
    EXPECT_EQ(CompareIgnoringCase(left, right), order) << left;
    EXPECT_EQ(EqualsIgnoringCase(left, right), order == 0) << left;
  }
  std::unordered_map<std::string, int, IgnoringCaseHash, IgnoringCaseEqual> map = {{"\u00c4b", 1}};
  EXPECT_TRUE(map.contains(std::string_view("\u00e4B")));
}

TEST(Text, ChangesCaseAndKeepsInvalidBytes) {
  EXPECT_EQ(ToLower("AZ\u00c9\u0416\xff!"), "az\u00e9\u0436\xff!");
  EXPECT_EQ(ToUpper("az\u00e9\u0436\xff!"), "AZ\u00c9\u0416\xff!");
}

TEST(Text, ConvertsEncodings) {
  const std::string text = "a\u00e9\u20ac\U0001f600";
  EXPECT_EQ(ToUtf16(text), u"a\u00e9\u20ac\U0001f600");
  EXPECT_EQ(ToUtf8(ToUtf16(text)), text);
  EXPECT_EQ(ToUtf16("a\xff"), u"a\ufffd");
  EXPECT_EQ(ToUtf8(std::u16string(1, char16_t{0xd800})), "\ufffd");
  EXPECT_EQ(ToAscii(text), "a????");
  EXPECT_TRUE(IsValidUtf8(text));
  for (const char* invalid : {"\xff", "\xc0\x80", "\xed\xa0\x80", "\xe2\x82"}) {
    EXPECT_FALSE(IsValidUtf8(invalid));
  }
}

TEST(Text, TrimsSplitsJoinsAndReplaces) {
  EXPECT_EQ(Trim(" \t\u00a0a b\u2003\n"), "a b");
  EXPECT_EQ(Trim(" \n "), "");
  EXPECT_EQ(Trim("  a\n ", " "), "a\n");
  EXPECT_EQ(Trim("   ", " "), "");
  EXPECT_EQ(Split("a,,b,", ','), (std::vector<std::string_view>{"a", "", "b", ""}));
  EXPECT_EQ(Split("", ','), std::vector<std::string_view>{""});
  EXPECT_EQ(Join(Split("a,,b", ','), "--"), "a----b");
  EXPECT_EQ(Replace("aaa", "aa", "b"), "ba");
}

}  // namespace TextTests
}  // namespace engine
