#pragma once

#include <string>

namespace Brumbold::Ui {

// Numbers and durations as the game shows them: short texts that fit a label.
struct UiTextFormat {
  // "12.3K", "1.00M". A whole number of up to `indexToApplyTo` characters, at least 3, is written
  // in full with `shortFormat` instead, in the player's culture. Digits are cut off, not rounded:
  // 19999 gives "19.9K", and 599.7 never looks like 600.
  static std::string ShortValue(double value, const std::string& shortFormat = "0",
                                int indexToApplyTo = 4);

  // By the patterns of engine::TimeSpan.
  static std::string FormatTime(double seconds, const std::string& format);

  // "2h 5m", "4m 30s". Replaces the text. Durations of more minutes than the threshold lose their
  // seconds.
  static void FormatTimeDynamic(std::string& text, float time, int minutesThreshold);
};

}  // namespace Brumbold::Ui
