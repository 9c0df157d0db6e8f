/*
 * Checks the short texts for large numbers and for durations. Most cases are in tables, where each
 * row holds an input, its settings and the expected text, and a failure prints the input. The
 * culture matters only for numbers that are shown in full.
 */
#include "framework/ui/widgets/ui_text_format.h"

#include <limits>

#include "engine/text/culture.h"
#include "tests/application_fixture.h"

namespace Brumbold::Ui {
namespace UiTextFormatTests {

using UiTextFormatTest = tests::ApplicationFixture;

// The number is rounded to a whole one before its digits are counted: 999.5 becomes 1000, which
// has more than three digits and gives "1.00K". Digits that don't fit are then cut off, not
// rounded, so 19999 gives "19.9K" and not "20.0K".
TEST_F(UiTextFormatTest, RoundsToWholeNumbersAndKeepsThreeDigits) {
  struct Case {
    double value;
    // The format of numbers that are short enough to be shown in full.
    const char* shortFormat;
    // Numbers with more digits than this are shortened.
    int indexToApplyTo;
    const char* text;
  };
  // Each suffix covers a factor of 1000. From AA at 1e15 to ZZ at 1e90 there are (90 - 15) / 3 =
  // 25 steps, as many as from A to Z.
  for (const Case& each : std::vector<Case>{
           // Short numbers.
           {12.5, "0.##", 4, "12.5"},
           {599.7, "0", 4, "600"},
           {9999, "0", 4, "9999"},
           // Shortened numbers.
           {999.5, "0", 3, "1.00K"},
           {1234, "0", 3, "1.23K"},
           {10000, "0", 4, "10.0K"},
           {12345, "0", 4, "12.3K"},
           {19999, "0", 4, "19.9K"},
           {100000, "0", 4, "100K"},
           {123456, "0", 4, "123K"},
           {999999.6, "0", 4, "1.00M"},
           {1000000, "0", 4, "1.00M"},
           {1234567, "0", 4, "1.23M"},
           {1e15, "0", 4, "1.00AA"},
           {1e90, "0", 4, "1.00ZZ"},
           {1e92, "0", 4, "100ZZ"},
           // ZZ is the last suffix.
           {1e93, "0", 4, "1.00??"},
           // The minus sign counts as a digit.
           {-12345, "0", 4, "-12K"},
           {std::numeric_limits<double>::infinity(), "0", 4, "Infinity"},
       }) {
    EXPECT_EQ(UiTextFormat::ShortValue(each.value, each.shortFormat, each.indexToApplyTo),
              each.text)
        << each.value;
  }
}

TEST_F(UiTextFormatTest, OnlyUnshortenedNumbersFollowTheCulture) {
  engine::Culture::SetCurrent(*engine::Culture::Find("de-DE"));
  EXPECT_EQ(UiTextFormat::ShortValue(12.5, "0.##", 4), "12,5");
  // If the shortened form followed the culture too, this would be "12,5K".
  EXPECT_EQ(UiTextFormat::ShortValue(12500, "0.##", 4), "12.5K");
}

// At most two units are shown, and fractions of a second are cut off. With hours, the seconds are
// dropped, so 3661 seconds give "1h 1m". Minutes of zero are dropped after hours, but seconds of
// zero stay after minutes if the threshold allows seconds, as in "5m 0s". Hours are not turned
// into days.
TEST_F(UiTextFormatTest, FormatsDurationsWithoutInsignificantUnits) {
  struct Case {
    float seconds;
    // Seconds are shown if there are no hours, and at most this many minutes.
    int minutesThreshold;
    const char* text;
  };
  // Without hours there are at most 59 minutes, so this threshold never hides the seconds.
  constexpr int noThreshold = 7200;
  constexpr float minute = 60;
  constexpr float hour = 60 * minute;
  for (const Case& each : std::vector<Case>{
           {0, noThreshold, "0s"},
           {59.9f, noThreshold, "59s"},
           {minute + 1, noThreshold, "1m 1s"},
           {hour - 1, noThreshold, "59m 59s"},
           {hour, noThreshold, "1h"},
           {hour + minute + 1, noThreshold, "1h 1m"},
           {2 * hour + 2 * minute + 2, noThreshold, "2h 2m"},
           {25 * hour, noThreshold, "25h"},
           {59, 0, "59s"},
           {minute + 1, 0, "1m"},
           {5 * minute, 5, "5m 0s"},
           {6 * minute, 5, "6m"},
       }) {
    // The old content shows that the function replaces the text and doesn't append to it.
    std::string text = "before";
    UiTextFormat::FormatTimeDynamic(text, each.seconds, each.minutesThreshold);
    EXPECT_EQ(text, each.text) << each.seconds << " seconds";
  }
}

TEST_F(UiTextFormatTest, FormatsDurationsWithAGivenFormat) {
  const double seconds = 1 * 3600 + 2 * 60 + 5.5;
  // The backslashes make the colons literal. The hour has no leading zero, and the half second is
  // cut off.
  EXPECT_EQ(UiTextFormat::FormatTime(seconds, R"(h\:mm\:ss)"), "1:02:05");
}

}  // namespace UiTextFormatTests
}  // namespace Brumbold::Ui
