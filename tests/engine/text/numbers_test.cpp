/*
 * Checks the conversion between numbers and text, and the rounding and narrowing of doubles.
 * Tables list values beside the exact text or result expected, with emphasis on the limits of each
 * type, infinity and NaN. Parsing reports refused text as an empty optional, which differs from a
 * parsed 0 or infinity.
 */
#include "engine/text/numbers.h"

#include <gtest/gtest.h>

namespace engine {
namespace NumbersTests {

constexpr double infinity = std::numeric_limits<double>::infinity();
constexpr double notANumber = std::numeric_limits<double>::quiet_NaN();

// The round-trip form may use up to 17 significant digits, which are enough to identify any
// double. That is why 0.1 is written as 0.10000000000000001 here and as 0.1 in the shortest form.
TEST(Numbers, RoundTripTextIsExactAndReadsBack) {
  const std::pair<double, const char*> cases[] = {
      {0.1, "0.10000000000000001"},
      {5, "5"},
      {-1.5, "-1.5"},
      {0.00001, "1.0000000000000001E-05"},
      {1e17, "1E+17"},
      {5e-324, "4.9406564584124654E-324"},
      {1.7976931348623157e308, "1.7976931348623157E+308"},
      {infinity, "Infinity"},
      {-infinity, "-Infinity"}};
  for (const auto& [value, text] : cases) {
    EXPECT_EQ(FormatRoundTrip(value), text);
    // The comparison is exact on purpose: a result that is off by the last bit would break the
    // round trip.
    EXPECT_EQ(TryParseReal(text), value) << text;
  }
  // NaN isn't equal to itself, so it can't be a row of the table and needs std::isnan.
  EXPECT_EQ(FormatRoundTrip(notANumber), "NaN");
  EXPECT_TRUE(std::isnan(TryParseReal("NaN").value()));
}

TEST(Numbers, ShortestTextUsesAnExponentOnlyForExtremeValues) {
  // From 1e15 on, a double gets an exponent, unless all its digits are needed anyway.
  const std::pair<double, const char*> cases[] = {{0.1, "0.1"},
                                                  {1500000, "1500000"},
                                                  {999999999999999, "999999999999999"},
                                                  {1e15, "1E+15"},
                                                  {0.0001, "0.0001"},
                                                  {-0.00001, "-1E-05"},
                                                  {0, "0"},
                                                  {1234567890123456, "1234567890123456"}};
  for (const auto& [value, text] : cases) {
    EXPECT_EQ(FormatShortest(value), text);
  }
  // A float has fewer digits, so its text gets an exponent earlier.
  EXPECT_EQ(FormatShortest(0.1f), "0.1");
  // This is 2^24, which needs all 8 digits to be told from its float neighbours 16777215 and
  // 16777218. 1e10 has a single significant digit, so it gets the exponent.
  EXPECT_EQ(FormatShortest(16777216.0f), "16777216");
  EXPECT_EQ(FormatShortest(1e10f), "1E+10");
}

TEST(Numbers, ParsesRealNumbersInBothStyles) {
  // The permissive style also allows parentheses or a sign at the end for negative numbers, the
  // currency symbol "¤", and commas between digits.
  const std::optional<double> none;
  // Each row gives the result of the default style and of the permissive one. The value none means
  // that the text is refused.
  const struct {
    const char* text;
    std::optional<double> plain;
    std::optional<double> permissive;
  } cases[] = {
      {" -12.5e1 ", -125, -125},
      {"+.5", 0.5, 0.5},
      {"5.", 5, 5},
      {"1,234,567.5", none, 1234567.5},
      {"(42)", none, -42},
      {"( 42", none, none},
      {"(42", none, none},
      {"7-", none, -7},
      {"-7-", none, none},
      {"\u00a4 3", none, 3},
      {"-\u00a4 3", none, -3},
      {"\u00a43\u00a4", none, none},
      // White space must not follow a sign.
      {"- 3", none, none},
      {"1.2.3", none, none},
      {"1.5,0", none, none},
      {",5", none, none},
      {"1e", none, none},
      {"0x10", none, none},
      {"abc", none, none},
      {"", none, none},
      {"-", none, none},
      // Numbers that are too large or too small for a double.
      {"1e999", infinity, infinity},
      {"-1e99999999999999999999", -infinity, -infinity},
      {"0.001e-999", 0, 0},
      {"0e999999", 0, 0},
  };
  for (const auto& [text, plain, permissive] : cases) {
    // Numbers beyond the range are not refused: "1e999" gives infinity and "0.001e-999" gives 0,
    // both as filled optionals.
    EXPECT_EQ(TryParseReal(text), plain) << text;
    EXPECT_EQ(TryParseReal(text, NumberStyle::Permissive), permissive) << text;
  }
}

TEST(Numbers, ParsesOnlyIntegersThatFit) {
  // The lowest value has no positive counterpart in 64 bits. Reading the digits as a positive
  // number first and negating it afterwards would overflow.
  EXPECT_EQ(TryParseInteger<std::int64_t>(" -9223372036854775808 "),
            std::numeric_limits<std::int64_t>::min());
  EXPECT_EQ(TryParseInteger<int>("+7"), 7);
  // The first text is one more than the largest int. The others show that one sign may stand
  // directly before the digits, and that a fraction or a second number isn't cut off silently.
  for (const char* text : {"2147483648", "12.5", "+-7", "- 7", "", "+", "1 2"}) {
    EXPECT_EQ(TryParseInteger<int>(text), std::nullopt) << text;
  }
}

TEST(Numbers, SaturatingCastDropsFractionsAndStopsAtTheLimits) {
  constexpr int maxInt = 2147483647;
  EXPECT_EQ(SaturatingCast<int>(-2.9), -2);
  EXPECT_EQ(SaturatingCast<int>(2147483647.0), maxInt);
  // A float can't hold 2147483647, and the nearest one is 2147483648, one above the limit. C++
  // leaves a plain cast of such a value undefined, so the limit must be checked before casting.
  EXPECT_EQ(SaturatingCast<int>(2147483648.0f), maxInt);
  EXPECT_EQ(SaturatingCast<int>(-1e300), std::numeric_limits<int>::min());
  EXPECT_EQ(SaturatingCast<std::int64_t>(infinity), std::numeric_limits<std::int64_t>::max());
  // An unsigned type stops at 0 for negative values instead of wrapping around to 253.
  EXPECT_EQ(SaturatingCast<std::uint8_t>(-3.0f), 0);
  EXPECT_EQ(SaturatingCast<std::uint32_t>(4294967295.0), 4294967295u);
  // NaN is neither above nor below a limit, so it needs a result of its own, 0.
  EXPECT_EQ(SaturatingCast<int>(notANumber), 0);
}

TEST(Numbers, RoundsHalvesToEvenOrAwayFromZero) {
  const struct {
    double value, toEven, awayFromZero;
  } cases[] = {{2.5, 2, 3},
               {3.5, 4, 4},
               {-2.5, -2, -3},
               // The largest double below 0.5. Adding 0.5 to it would give 1.
               {0.49999999999999994, 0, 0}};
  // Only halves tell the two functions apart: 2.5 goes to the even 2 or away from zero to 3, while
  // 3.5 gives 4 in both.
  for (const auto& [value, toEven, awayFromZero] : cases) {
    EXPECT_EQ(RoundHalfToEven(value), toEven);
    EXPECT_EQ(RoundHalfAwayFromZero(value), awayFromZero);
  }
}

}  // namespace NumbersTests
}  // namespace engine
