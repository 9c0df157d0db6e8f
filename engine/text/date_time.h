#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/text/time_span.h"

namespace engine {

// A date of the Gregorian calendar with the time of day.
struct CalendarFields {
  int year = 1;
  int month = 1;
  int day = 1;
  int hour = 0;
  int minute = 0;
  int second = 0;
  int millisecond = 0;
  // 0 is Sunday. Ignored when a DateTime is made from these fields.
  int dayOfWeek = 0;
};

// A date and time from 0001-01-01 to 9999-12-31, counted in ticks of 100 nanoseconds. Other values
// throw ArgumentOutOfRangeError.
//
// Comparisons and differences don't convert between UTC and local time. Use Clock for that.
class DateTime {
 public:
  enum class Kind { Utc, Local };

  // 0001-01-01 00:00 UTC.
  DateTime() = default;
  explicit DateTime(std::int64_t ticks, Kind kind = Kind::Utc);
  explicit DateTime(const CalendarFields& fields, Kind kind = Kind::Utc);

  static DateTime UnixEpoch();

  // Returns a UTC date, rounded to the nearest millisecond. Half a millisecond is rounded away from
  // zero.
  static DateTime FromUnixSeconds(double seconds);

  // The seconds since 1970-01-01 00:00, with fractions. A local date is not converted to UTC first.
  double ToUnixSeconds() const;

  std::int64_t GetTicks() const { return ticks_; }
  Kind GetKind() const { return kind_; }
  CalendarFields GetFields() const;

  DateTime operator+(TimeSpan span) const;
  DateTime operator-(TimeSpan span) const;
  TimeSpan operator-(DateTime other) const { return TimeSpan::FromTicks(ticks_ - other.ticks_); }

  std::strong_ordering operator<=>(const DateTime& other) const { return ticks_ <=> other.ticks_; }
  bool operator==(const DateTime& other) const { return ticks_ == other.ticks_; }

  // Formats the date by a pattern such as "yyyy_MM_dd" (see Culture::FormatDate). The result is the
  // same in every culture, so use this for data that is stored or sent.
  std::string Format(std::string_view pattern) const;

 private:
  std::int64_t ticks_ = 0;
  Kind kind_ = Kind::Utc;
};

}  // namespace engine
