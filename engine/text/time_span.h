#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A length of time in ticks of 100 nanoseconds. Arithmetic throws OverflowError if the result is
// out of range.
class TimeSpan {
 public:
  static constexpr std::int64_t ticksPerMillisecond = 10'000;
  static constexpr std::int64_t ticksPerSecond = 1000 * ticksPerMillisecond;
  static constexpr std::int64_t ticksPerMinute = 60 * ticksPerSecond;
  static constexpr std::int64_t ticksPerHour = 60 * ticksPerMinute;
  static constexpr std::int64_t ticksPerDay = 24 * ticksPerHour;

  constexpr TimeSpan() = default;
  static constexpr TimeSpan FromTicks(std::int64_t ticks) { return TimeSpan(ticks); }
  static constexpr TimeSpan Max() { return TimeSpan(std::numeric_limits<std::int64_t>::max()); }
  static constexpr TimeSpan Min() { return TimeSpan(std::numeric_limits<std::int64_t>::min()); }

  static TimeSpan FromMilliseconds(std::int64_t milliseconds);

  // Rounds to the nearest millisecond. Half a millisecond is rounded away from zero. Throws
  // ArgumentError for NaN.
  static TimeSpan FromSeconds(double seconds);

  constexpr std::int64_t GetTicks() const { return ticks_; }
  constexpr double GetTotalSeconds() const {
    return static_cast<double>(ticks_) / static_cast<double>(ticksPerSecond);
  }
  constexpr double GetTotalMilliseconds() const {
    return static_cast<double>(ticks_) / static_cast<double>(ticksPerMillisecond);
  }

  // The parts of the span, each with its sign: -90 seconds have -1 minutes and -30 seconds.
  constexpr int GetDays() const { return static_cast<int>(ticks_ / ticksPerDay); }
  constexpr int GetHours() const { return static_cast<int>(ticks_ / ticksPerHour % 24); }
  constexpr int GetMinutes() const { return static_cast<int>(ticks_ / ticksPerMinute % 60); }
  constexpr int GetSeconds() const { return static_cast<int>(ticks_ / ticksPerSecond % 60); }
  constexpr int GetMilliseconds() const {
    return static_cast<int>(ticks_ / ticksPerMillisecond % 1000);
  }

  TimeSpan operator+(TimeSpan other) const;
  TimeSpan operator-(TimeSpan other) const;
  TimeSpan operator-() const;
  TimeSpan& operator+=(TimeSpan other) { return *this = *this + other; }
  TimeSpan& operator-=(TimeSpan other) { return *this = *this - other; }
  constexpr auto operator<=>(const TimeSpan&) const = default;

  // "[-][d.]hh:mm:ss[.fffffff]".
  std::string ToString() const;

  // Formats the span without its sign, by a pattern of these letters:
  //
  //   d  days     m  minutes     f  fraction of a second
  //   h  hours    s  seconds     F  the same, without trailing zeros
  //
  // Repeat a letter to get that many digits: "hh" gives "05" for 5 hours. Other text must be quoted
  // or escaped with a backslash. An empty pattern gives ToString. Throws FormatError for a
  // malformed pattern.
  std::string Format(std::string_view pattern) const;

  // Reads "[-][d.]hh:mm[:ss[.fffffff]]", or a single number, which counts as days. The fraction may
  // have fewer digits. Returns nullopt for other text and for values out of range.
  static std::optional<TimeSpan> TryParse(std::string_view text);

 private:
  explicit constexpr TimeSpan(std::int64_t ticks) : ticks_(ticks) {}

  std::int64_t ticks_ = 0;
};

}  // namespace engine

template <>
struct std::hash<engine::TimeSpan> {
  std::size_t operator()(engine::TimeSpan span) const {
    return std::hash<std::int64_t>()(span.GetTicks());
  }
};
