#include "framework/ui/widgets/ui_text_format.h"

#include <limits>

#include "engine/text/culture.h"
#include "tests/application_fixture.h"

namespace Brumbold::Ui {
namespace UiTextFormatTests {

using UiTextFormatTest = tests::ApplicationFixture;

TEST_F(UiTextFormatTest, ShortensNumbersByTruncating) {
  struct Case {
    double value;
    const char* shortFormat;
    int indexToApplyTo;
    const char* text;
  };
  for (const Case& each : std::vector<Case>{
           // Numbers with up to 4 digits are not shortened.
           {9999, "0", 4, "9999"},
           {12.5, "0.##", 4, "12.5"},
           {10000, "0", 4, "10.0K"},
           {100000, "0", 4, "100K"},
           {1000000, "0", 4, "1.00M"},
           {1e15, "0", 4, "1.00AA"},
           {1e90, "0", 4, "1.00ZZ"},
           {1e92, "0", 4, "100ZZ"},
           // ZZ is the last suffix.
           {1e93, "0", 4, "1.00??"},
           // Here, numbers are shortened from 4 digits.
           {999.5, "0", 3, "999"},
           {1234, "0", 3, "1.23K"},
           {12345, "0", 4, "12.3K"},
           {123456, "0", 4, "123K"},
           {1234567, "0", 4, "1.23M"},
           {19999, "0", 4, "19.9K"},
           {999999.6, "0", 4, "999K"},
           {599.7, "0", 4, "599"},
           // A sum that would be 600 without rounding errors.
           {599.99999999999989, "0", 4, "600"},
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
  EXPECT_EQ(UiTextFormat::ShortValue(12500, "0.##", 4), "12.5K");
}

TEST_F(UiTextFormatTest, FormatsDurationsWithoutInsignificantUnits) {
  struct Case {
    float time;
    int minutesThreshold;
    const char* text;
  };
  for (const Case& each : std::vector<Case>{
           // Seconds are shown if there are no hours, and at most minutesThreshold minutes.
           {0, 7200, "0s"},
           {59.9f, 7200, "59s"},
           {61, 7200, "1m 1s"},
           {3599, 7200, "59m 59s"},
           {3600, 7200, "1h"},
           {3661, 7200, "1h 1m"},
           {7322, 7200, "2h 2m"},
           {61, 0, "1m"},
           {59, 0, "59s"},
           {300, 5, "5m 0s"},
           {360, 5, "6m"},
           {90000, 7200, "25h"},
       }) {
    std::string text = "before";
    UiTextFormat::FormatTimeDynamic(text, each.time, each.minutesThreshold);
    EXPECT_EQ(text, each.text) << each.time;
  }
}

TEST_F(UiTextFormatTest, FormatsDurationsWithAGivenFormat) {
  const double seconds = 1 * 3600 + 2 * 60 + 5.5;
  EXPECT_EQ(UiTextFormat::FormatTime(seconds, R"(h\:mm\:ss)"), "1:02:05");
}

}  // namespace UiTextFormatTests
}  // namespace Brumbold::Ui
