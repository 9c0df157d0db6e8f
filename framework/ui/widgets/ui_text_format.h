#pragma once

#include <string>

namespace Brumbold::Ui {

// Formats numbers and durations as short texts that fit a label.
struct UiTextFormat {
  // Returns texts such as "12.3K" or "1.00M". The number is first rounded to a whole one. Then the
  // digits after the third are cut off, not rounded: 19999 gives "19.9K".
  //
  // Numbers with at most `indexToApplyTo` characters before the decimal point are not shortened.
  // They are formatted with `shortFormat`, in the player's culture. indexToApplyTo must be at least
  // 3.
  static std::string ShortValue(double value, const std::string& shortFormat = "0",
                                int indexToApplyTo = 4);

  // The format is that of engine::TimeSpan::Format.
  static std::string FormatTime(double seconds, const std::string& format);

  // Replaces the text with a duration such as "2h 5m" or "4m 30s". Leaves out the seconds if there
  // are hours, or more minutes than `minutesThreshold`.
  static void FormatTimeDynamic(std::string& text, float time, int minutesThreshold);
};

}  // namespace Brumbold::Ui
