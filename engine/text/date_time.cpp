#include "engine/text/date_time.h"

#include <chrono>

#include "engine/base/errors.h"
#include "engine/text/culture.h"

namespace engine {
namespace {

using std::chrono::days;
using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr sys_days firstDay = std::chrono::January / 1 / 1;
constexpr sys_days dayAfterLast = std::chrono::January / 1 / 10000;
constexpr std::int64_t endTicks = (dayAfterLast - firstDay).count() * TimeSpan::ticksPerDay;
constexpr std::int64_t epochTicks = (sys_days() - firstDay).count() * TimeSpan::ticksPerDay;

[[noreturn]] void ThrowOutOfRange() {
  throw ArgumentOutOfRangeError("The date is outside the years 1 to 9999");
}

std::int64_t GetTicks(const CalendarFields& fields) {
  const year_month_day date(std::chrono::year(fields.year),
                            std::chrono::month(static_cast<unsigned>(fields.month)),
                            std::chrono::day(static_cast<unsigned>(fields.day)));
  const auto within = [](int value, int end) { return value >= 0 && value < end; };
  // date.ok() is not enough for the month and day: std::chrono keeps only their lowest 8 bits.
  if (!within(fields.year, 10000) || !within(fields.month, 13) || !within(fields.day, 32) ||
      !date.ok() || !within(fields.hour, 24) || !within(fields.minute, 60) ||
      !within(fields.second, 60) || !within(fields.millisecond, 1000)) {
    throw ArgumentOutOfRangeError("The fields are not a valid date and time");
  }
  return (sys_days(date) - firstDay).count() * TimeSpan::ticksPerDay +
         fields.hour * TimeSpan::ticksPerHour + fields.minute * TimeSpan::ticksPerMinute +
         fields.second * TimeSpan::ticksPerSecond +
         fields.millisecond * TimeSpan::ticksPerMillisecond;
}

}  // namespace

DateTime::DateTime(std::int64_t ticks, Kind kind) : ticks_(ticks), kind_(kind) {
  if (ticks < 0 || ticks >= endTicks) {
    ThrowOutOfRange();
  }
}

DateTime::DateTime(const CalendarFields& fields, Kind kind)
    : DateTime(engine::GetTicks(fields), kind) {
}

DateTime DateTime::UnixEpoch() {
  return DateTime(epochTicks);
}

DateTime DateTime::FromUnixSeconds(double seconds) {
  return UnixEpoch() + TimeSpan::FromSeconds(seconds);
}

double DateTime::ToUnixSeconds() const {
  return TimeSpan::FromTicks(ticks_ - epochTicks).GetTotalSeconds();
}

CalendarFields DateTime::GetFields() const {
  const sys_days day = firstDay + days(ticks_ / TimeSpan::ticksPerDay);
  const year_month_day date(day);
  const TimeSpan time = TimeSpan::FromTicks(ticks_ % TimeSpan::ticksPerDay);
  return {.year = static_cast<int>(date.year()),
          .month = static_cast<int>(static_cast<unsigned>(date.month())),
          .day = static_cast<int>(static_cast<unsigned>(date.day())),
          .hour = time.GetHours(),
          .minute = time.GetMinutes(),
          .second = time.GetSeconds(),
          .millisecond = time.GetMilliseconds(),
          .dayOfWeek = static_cast<int>(std::chrono::weekday(day).c_encoding())};
}

DateTime DateTime::operator+(TimeSpan span) const {
  std::int64_t ticks = 0;
  if (__builtin_add_overflow(ticks_, span.GetTicks(), &ticks)) {
    ThrowOutOfRange();
  }
  return DateTime(ticks, kind_);
}

DateTime DateTime::operator-(TimeSpan span) const {
  std::int64_t ticks = 0;
  if (__builtin_sub_overflow(ticks_, span.GetTicks(), &ticks)) {
    ThrowOutOfRange();
  }
  return DateTime(ticks, kind_);
}

std::string DateTime::Format(std::string_view pattern) const {
  return Culture::GetInvariant().FormatDate(*this, pattern);
}

}  // namespace engine
