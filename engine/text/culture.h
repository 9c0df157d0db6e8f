#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/text/date_time.h"

namespace engine {

// How a language and region write numbers, dates and letters: for what the player reads. Cultures
// live as long as the process, never change and may be used from any thread; pass them by
// reference. Digits are always 0 to 9.
class Culture {
 public:
  // By a name such as "fr-CA"; nullptr when the language is unknown. A known language with an
  // unusual region ("de-US") is a culture too.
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

  // By one of these formats, rounded with halves away from zero:
  //   ""            the fewest digits that tell the value, without groups
  //   "N1", "F2"    that many decimals, with and without groups (2 without a number)
  //   "P0"          the same as a percentage
  //   "D3"          a whole number of at least so many digits
  //   "0.##", "00", "#,##0.0", "0.#'x'"
  //                 "0" is a digit that is always shown, "#" one that may be left out, "," asks for
  //                 groups, "%" multiplies by 100, ";" separates a form for negative values; other
  //                 characters stand for themselves and can be quoted or escaped with a backslash.
  // A malformed format is a format error.
  std::string FormatNumber(double value, std::string_view format = {}) const;

  // The date's own fields, without a change of time zone. One letter names a form of the culture:
  //   "d" short date   "D" long date   "t" short time   "T" long time
  //   "g" short date and short time    "G" or "" short date and long time
  // Longer patterns are made of d dd ddd dddd, M MM MMM MMMM, y yy yyyy, H HH, h hh, m mm, s ss,
  // f to fff (fractions of a second) and t tt ("AM"); "%" before a single letter makes it such a
  // pattern. Other letters are a format error unless quoted or escaped with a backslash.
  std::string FormatDate(DateTime date, std::string_view format = {}) const;

  // By the language's own rules ("i" is no "I" in Turkish).
  std::string ToUpper(std::string_view text) const;
  std::string ToLower(std::string_view text) const;

  // Negative, zero or positive, in the order of a dictionary of the language.
  int Compare(std::string_view left, std::string_view right) const;

 private:
  struct Implementation;

  explicit Culture(std::string name);

  std::string name_;
  std::string decimalSeparator_;
  std::unique_ptr<Implementation> implementation_;
};

}  // namespace engine
