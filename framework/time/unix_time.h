#pragma once

#include <cstdint>

#include "engine/text/date_time.h"

namespace Brumbold::Timing {

// Seconds since 1970-01-01 00:00 UTC.
class UnixTime {
 public:
  static UnixTime FromSeconds(double seconds) { return UnixTime(seconds); }
  // Doesn't convert between time zones: a local date is taken as if it were UTC.
  static UnixTime FromDateTime(engine::DateTime dateTime) {
    return UnixTime(dateTime.ToUnixSeconds());
  }

  // Returns the time in UTC, rounded to the nearest millisecond.
  engine::DateTime GetDateTime() const {
    return engine::DateTime::FromUnixSeconds(secondsSinceStartTime_);
  }
  double TotalSeconds() const { return secondsSinceStartTime_; }

 private:
  explicit UnixTime(double seconds) : secondsSinceStartTime_(seconds) {}

  double secondsSinceStartTime_;
};

// Saved games store times as whole seconds in 32 bits. These overflow in 2038, so a stored number
// can mean several dates. FromStoredSeconds returns the date that is closest to now.
constexpr std::int32_t ToStoredSeconds(std::int64_t seconds) {
  return static_cast<std::int32_t>(static_cast<std::uint32_t>(seconds));
}
constexpr std::int64_t FromStoredSeconds(std::int32_t stored, std::int64_t now) {
  return now + ToStoredSeconds(stored - now);
}

}  // namespace Brumbold::Timing
