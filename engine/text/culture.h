#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/text/date_time.h"

namespace engine {

// The conventions of a language and region for numbers, dates and letters, for text that the player
// reads. Cultures never change, live as long as the process and may be used from any thread, so
// pass them by reference. Digits are always 0 to 9.
class Culture {
 public:
  // Finds a culture by a name such as "fr-CA". Returns nullptr if the language is unknown. Any
  // region is accepted ("de-US").
  static const Culture* Find(std::string_view name);

  // English conventions without a region, the same on every device.
  static const Culture& GetInvariant();

  // The running application's culture. It is "en-US" until the application has set it.
  static const Culture& GetCurrent();
  static void SetCurrent(const Culture& culture);

  ~Culture();
  Culture(const Culture&) = delete;
  Culture& operator=(const Culture&) = delete;

  const std::string& GetName() const { return name_; }

  // Formats a number, rounding halves away from zero. The formats are:
  //   ""            the fewest digits that identify the value, without thousands separators
  //   "N1", "F2"    that many decimals, with (N) and without (F) thousands separators; 2 by default
  //   "P0"          a percentage with that many decimals
  //   "D3"          a whole number with at least that many digits
  //   "0.##", "00", "#,##0.0", "0.#'x'"
  //                 "0" is a digit that is always shown, "#" one that may be left out, "," adds
  //                 thousands separators, "%" multiplies by 100. ";" separates the forms for
  //                 positive, negative and zero values. Other characters are copied, and can be
  //                 quoted or escaped with "\".
  // Throws FormatError for a malformed format.
  std::string FormatNumber(double value, std::string_view format = {}) const;

  // Formats a date without converting its time zone. A single letter is one of the culture's own
  // formats:
  //
  //   "d" short date   "D" long date   "t" short time   "T" long time
  //   "g" short date and short time    "G" or "" short date and long time
  //
  // Other formats combine these parts, for example "yyyy-MM-dd HH:mm":
  //
  //   yy yyyy         year
  //   M MM MMM MMMM   month
  //   d dd ddd dddd   day
  //   H HH            hour from 0 to 23
  //   h hh            hour from 1 to 12; add tt for AM or PM
  //   m mm            minute
  //   s ss            second
  //   f ff fff        fraction of a second
  //
  // For a format of only one such letter, write "%" before it. Other letters throw FormatError
  // unless they are quoted or escaped with a backslash.
  std::string FormatDate(DateTime date, std::string_view format = {}) const;

  // Follow the rules of the language: in Turkish, the upper case of "i" is not "I".
  std::string ToUpper(std::string_view text) const;
  std::string ToLower(std::string_view text) const;

  // Compares in the order of the language's dictionaries. Returns a negative number, zero or a
  // positive number.
  int Compare(std::string_view left, std::string_view right) const;

 private:
  struct Implementation;

  explicit Culture(std::string name);

  std::string name_;
  std::string decimalSeparator_;
  std::unique_ptr<Implementation> implementation_;
};

}  // namespace engine
