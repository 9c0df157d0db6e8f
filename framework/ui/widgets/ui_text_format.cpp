#include "framework/ui/widgets/ui_text_format.h"

#include <array>
#include <charconv>
#include <cmath>
#include <cstdint>

#include "engine/text/culture.h"
#include "engine/text/numbers.h"
#include "engine/text/time_span.h"

namespace Brumbold::Ui {

namespace {

// One suffix for each power of 1000.
constexpr std::array<const char*, 30> stringSuffixes = {
    "K",  "M",  "B",  "T",  "AA", "BB", "CC", "DD", "EE", "FF", "GG", "HH", "II", "JJ", "KK",
    "LL", "MM", "NN", "OO", "PP", "QQ", "RR", "SS", "TT", "UU", "VV", "WW", "XX", "YY", "ZZ"};

// Removes rounding errors. Otherwise, a sum that is slightly smaller than 1.23e20 would be shown as
// "122BB", because ShortValue cuts off the digits after the third.
double RoundToFifteenDigits(double value) {
  std::array<char, 32> digits;
  const std::to_chars_result end =
      std::to_chars(digits.begin(), digits.end(), value, std::chars_format::scientific, 14);
  // The largest doubles can overflow when rounded. from_chars then leaves the value unchanged.
  std::from_chars(digits.begin(), end.ptr, value);
  return value;
}

std::string ToIntegerText(float value) {
  return std::to_string(engine::SaturatingCast<std::int64_t>(value));
}

}  // namespace

std::string UiTextFormat::ShortValue(double value, const std::string& shortFormat,
                                     int indexToApplyTo) {
  const engine::Culture& culture = engine::Culture::GetCurrent();
  if (!std::isfinite(value)) {
    return culture.FormatNumber(value);
  }
  const std::string whole = culture.FormatNumber(RoundToFifteenDigits(value), "0");
  // Numbers with up to `indexToApplyTo` digits are not shortened.
  if (static_cast<int>(whole.size()) <= indexToApplyTo) {
    return culture.FormatNumber(value, shortFormat);
  }
  // Show three digits. The minus sign of a negative number counts as one, so -12345 becomes "-12K".
  std::string text = whole.substr(0, 3);
  const std::size_t exponent = whole.size() - 1;
  const std::size_t digitsBeforePoint = exponent % 3 + 1;
  if (digitsBeforePoint < 3) {
    text.insert(digitsBeforePoint, ".");
  }
  const std::size_t suffix = exponent / 3 - 1;
  return text + (suffix < stringSuffixes.size() ? stringSuffixes[suffix] : "??");
}

std::string UiTextFormat::FormatTime(double seconds, const std::string& format) {
  return engine::TimeSpan::FromSeconds(seconds).Format(format);
}

void UiTextFormat::FormatTimeDynamic(std::string& text, float time, int minutesThreshold) {
  const float hours = std::floor(time / 3600);
  const float secondsWithinHour = time - hours * 3600;
  const float minutes = std::floor(secondsWithinHour / 60);
  const float seconds = std::floor(std::fmod(secondsWithinHour, 60.0f));
  if (hours > 0) {
    text = ToIntegerText(hours) + "h";
    if (minutes > 0) {
      text += " " + ToIntegerText(minutes) + "m";
    }
  } else if (minutes <= static_cast<float>(minutesThreshold)) {
    const std::string minutesText = minutes > 0 ? ToIntegerText(minutes) + "m " : "";
    text = minutesText + ToIntegerText(seconds) + "s";
  } else {
    text = ToIntegerText(minutes) + "m";
  }
}

}  // namespace Brumbold::Ui
