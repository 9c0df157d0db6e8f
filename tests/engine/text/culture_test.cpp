/*
 * Checks how cultures are found by name and how they format numbers and dates, change letter case
 * and compare text. Most tests run tables of cases through a small lookup function, which throws
 * for an unknown name, so that a typing mistake in a table doesn't lead to a null pointer.
 * Malformed formats must throw a FormatError and not produce some text.
 */
#include "engine/text/culture.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/errors.h"
#include "engine/base/services.h"

namespace engine {
namespace CultureTests {

// Returns a reference that stays usable after the call, as Find gives the same object each time it
// is asked for a name.
const Culture& Get(std::string_view name) {
  const Culture* const culture = Culture::Find(name);
  if (culture == nullptr) {
    throw KeyNotFoundError(std::string(name));
  }
  return *culture;
}

TEST(Culture, FindsOnlyCulturesOfKnownLanguages) {
  // Any region is accepted, as in "de-US". "iw" is an old code for Hebrew.
  for (const char* name : {"en-US", "fr-CA", "de-US", "zh-TW", "iw-IL", "pt", "nb-NO"}) {
    const Culture* const culture = Culture::Find(name);
    ASSERT_NE(culture, nullptr) << name;
    EXPECT_EQ(culture->GetName(), name);
    EXPECT_EQ(Culture::Find(name), culture) << name << " was created again.";
  }
  // These are an unknown language, a word that is no language code, a space as separator, missing
  // parts, and a byte that is not valid UTF-8. All of them must give null without an exception.
  for (const char* name : {"qq-US", "german-US", "en US", "-", "en-", "\xff"}) {
    EXPECT_EQ(Culture::Find(name), nullptr) << name;
  }
  EXPECT_EQ(Culture::Find(""), &Culture::GetInvariant());
}

TEST(Culture, DefaultsToAmericanEnglishUntilChanged) {
  // The test gets its own services for its duration, so it begins with the default culture.
  Services services;
  const ServicesScope scope(services);
  EXPECT_EQ(Culture::GetCurrent().GetName(), "en-US");
  Culture::SetCurrent(Get("de-DE"));
  EXPECT_EQ(Culture::GetCurrent().GetName(), "de-DE");
}

TEST(Culture, FormatsNumbers) {
  const struct {
    const char* culture;
    double value;
    const char* format;
    const char* text;
  } cases[] = {// Without a format.
               {"en-US", 1234567.891, "", "1234567.891"},
               {"de-DE", 0.5, "", "0,5"},
               // Standard formats, which consist of a letter and the number of digits.
               {"en-US", 1234.5, "N3", "1,234.500"},
               {"de-DE", -1234.56, "N1", "-1.234,6"},
               {"es-ES", 1234, "N0", "1.234"},
               {"sv-SE", -5, "F1", "-5,0"},
               {"hi-IN", 1234567, "N0", "12,34,567"},
               {"ar-EG", 12, "N0", "12"},
               {"en-US", 1234.5, "F", "1234.50"},
               {"en-US", 0.256, "P0", "26%"},
               {"en-US", 7, "D4", "0007"},
               {"de-DE", -12345, "D3", "-12345"},
               {"en-US", 0, "d", "0"},
               // Patterns.
               {"en-US", 2.5, "0", "3"},
               {"en-US", -2.5, "0", "-3"},
               {"en-US", -0.4, "0", "0"},
               {"en-US", 0, "#", ""},
               {"en-US", 12.5, "0.##", "12.5"},
               {"en-US", 12, "0.##", "12"},
               {"de-DE", 1.005, "0.00", "1,01"},
               {"en-US", 7, "00", "07"},
               {"en-US", 7, "#00.0#", "07.0"},
               {"en-US", 1234567.25, "#,##0.#", "1,234,567.3"},
               {"en-US", 0.256, "0.0%", "25.6%"},
               {"en-US", 5, "'x'0\\K!", "x5K!"},
               {"en-US", -5, "$0", "-$5"},
               // Patterns with sections for positive, negative and zero values.
               {"en-US", -5, "0;(0);zero", "(5)"},
               {"en-US", 0, "0;(0);'zero'", "zero"},
               {"en-US", -5, "0;;'zero'", "-5"},
               // Very large values.
               {"en-US", 1e21, "0", "1000000000000000000000"},
               {"en-US", INFINITY, "N0", "Infinity"}};
  // Halves are rounded away from zero, so 2.5 gives "3" and -2.5 gives "-3". 1.005 gives "1,01"
  // although the nearest double is slightly smaller, so rounding must go by the decimal digits. A
  // value that rounds to zero loses its minus sign, as -0.4 does. A section for negative values
  // replaces the sign, as in "(5)", but if it is empty, the first section is used with a minus
  // sign.
  for (const auto& [culture, value, format, text] : cases) {
    EXPECT_EQ(Get(culture).FormatNumber(value, format), text) << culture << ' ' << format;
  }
  // A 1 and 93 zeros.
  EXPECT_EQ(Get("en-US").FormatNumber(1e93, "0").size(), 94u);
}

TEST(Culture, RefusesMalformedNumberFormats) {
  // The first two use letters that aren't standard formats. The others have a fourth section, a
  // quote that isn't closed, and a space between two digits.
  for (const char* format : {"X", "Q2", "0;0;0;0", "0'", "0 0"}) {
    EXPECT_THROW(Get("en-US").FormatNumber(1, format), FormatError) << format;
  }
}

TEST(Culture, FormatsDates) {
  const DateTime date(CalendarFields{.year = 2024,
                                     .month = 3,
                                     .day = 5,
                                     .hour = 14,
                                     .minute = 7,
                                     .second = 9,
                                     .millisecond = 250});
  const struct {
    const char* culture;
    const char* format;
    const char* text;
  } cases[] = {{"en-US", "", "3/5/2024 2:07:09 PM"},
               {"en-US", "D", "Tuesday, March 5, 2024"},
               {"en-US", "t", "2:07 PM"},
               {"en-GB", "g", "05/03/2024 14:07"},
               {"de-DE", "d", "05.03.2024"},
               {"de-DE", "D", "Dienstag, 5. M\u00e4rz 2024"},
               {"ja-JP", "d", "2024/03/05"},
               {"", "D", "Tuesday, 05 March 2024"},
               {"fr-FR", "ddd d MMM yy, HH:mm:ss.fff", "mar. 5 mars 24, 14:07:09.250"},
               // With "%", a single letter is a pattern, and not the name of a standard format.
               {"en-US", "%h", "2"},
               // Two quotes in a row end one literal text and start the next, without a quote.
               {"en-US", "h tt 'o''clock'\\d", "2 PM oclockd"}};
  // An empty format gives the short date with the time including seconds. A single letter such as
  // "D" names a standard format, while several letters form a pattern. The empty culture name
  // stands for the invariant culture, which writes English names and a day with two digits.
  for (const auto& [culture, format, text] : cases) {
    EXPECT_EQ(Get(culture).FormatDate(date, format), text) << culture << ' ' << format;
  }
  // By the Julian calendar, it would be January 3.
  EXPECT_EQ(Get("en-US").FormatDate(DateTime(), "d"), "1/1/0001");
}

TEST(Culture, RefusesMalformedDateFormats) {
  // "'yyyy" has a quote that isn't closed, and "MMMMM" has one letter more than the longest form
  // of a month.
  for (const char* format : {"x", "yyyy-QQ", "'yyyy", "MMMMM"}) {
    EXPECT_THROW(Get("en-US").FormatDate(DateTime(), format), FormatError) << format;
  }
}

TEST(Culture, ChangesCaseByTheRulesOfTheLanguage) {
  constexpr const char* capitalIWithDot = "\u0130";
  EXPECT_EQ(Get("tr-TR").ToUpper("i"), capitalIWithDot);
  // One letter becomes two here, so the result can have more characters than the input.
  EXPECT_EQ(Get("de-DE").ToUpper("stra\u00dfe"), "STRASSE");
  EXPECT_EQ(Get("en-US").ToLower("AI"), "ai");
}

// Only the sign of the result is checked, because its size has no meaning. In the last comparison
// of different texts, the accent alone would put the first one later, but "a" before "b" decides.
TEST(Culture, ComparesInTheOrderOfTheLanguage) {
  constexpr const char* oWithDots = "\u00f6";
  EXPECT_GT(Get("sv-SE").Compare(oWithDots, "z"), 0) << "It is the last letter in Swedish.";
  EXPECT_LT(Get("de-DE").Compare(oWithDots, "z"), 0) << "It is sorted like an o in German.";
  // Accents matter less than the letters after them.
  EXPECT_LT(Get("en-US").Compare("\u00e9a", "eb"), 0);
  EXPECT_EQ(Get("en-US").Compare("a", "a"), 0);
}

}  // namespace CultureTests
}  // namespace engine
