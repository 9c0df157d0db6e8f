#pragma once

#include "engine/text/date_time.h"

namespace Brumbold::Timing {

// Seconds since 1970-01-01 00:00 UTC.
class UnixTime {
 public:
  static UnixTime FromSeconds(double seconds) { return UnixTime(seconds); }
  // Takes the date as it reads, whether it is local or UTC.
  static UnixTime FromDateTime(engine::DateTime dateTime) {
    return UnixTime(dateTime.ToUnixSeconds());
  }

  // UTC, to the nearest millisecond.
  engine::DateTime GetDateTime() const {
    return engine::DateTime::FromUnixSeconds(secondsSinceStartTime_);
  }
  double TotalSeconds() const { return secondsSinceStartTime_; }

 private:
  explicit UnixTime(double seconds) : secondsSinceStartTime_(seconds) {}

  double secondsSinceStartTime_;
};

}  // namespace Brumbold::Timing
