#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>

#include "engine/text/time_span.h"
#include "framework/time/steady_time.h"
#include "framework/time/unix_time.h"

namespace Brumbold::Timing {

// A point in time, measured from when the device booted.
class MonotonicTime {
 public:
  // Converts to and from ticks of 100 nanoseconds.
  struct Manipulator {
    static std::int64_t GetTicks(MonotonicTime time) { return time.timespan_.GetTicks(); }
    static MonotonicTime FromTicks(std::int64_t ticks) {
      return MonotonicTime(engine::TimeSpan::FromTicks(ticks));
    }
  };

  static MonotonicTime Now() {
    return MonotonicTime(engine::TimeSpan::FromSeconds(SteadyTime::Now()));
  }
  static engine::TimeSpan TimeUntilNow(MonotonicTime sinceTime) { return Now() - sinceTime; }

  // FromUnix and ToUnix copy the seconds unchanged. Their UnixTime therefore counts from the
  // device's boot, not from 1970.
  static MonotonicTime FromUnix(UnixTime unixTime) {
    return MonotonicTime(engine::TimeSpan::FromSeconds(unixTime.TotalSeconds()));
  }
  UnixTime ToUnix() const { return UnixTime::FromSeconds(timespan_.GetTotalSeconds()); }

  MonotonicTime Add(engine::TimeSpan duration) const { return MonotonicTime(timespan_ + duration); }
  MonotonicTime Subtract(engine::TimeSpan duration) const {
    return MonotonicTime(timespan_ - duration);
  }
  engine::TimeSpan TimeSince(MonotonicTime sinceTime) const { return *this - sinceTime; }
  engine::TimeSpan operator-(MonotonicTime other) const { return timespan_ - other.timespan_; }

  auto operator<=>(const MonotonicTime&) const = default;

  std::string ToString() const { return timespan_.ToString(); }

  // What a debugger shows for a MonotonicTime.
  class DebugInfo;

 private:
  friend struct std::hash<MonotonicTime>;

  explicit MonotonicTime(engine::TimeSpan timespan) : timespan_(timespan) {}

  engine::TimeSpan timespan_;
};

class MonotonicTime::DebugInfo {
 public:
  explicit DebugInfo(MonotonicTime owner) : owner_(owner) {}

  std::string Now() const { return owner_.ToString(); }

 private:
  MonotonicTime owner_;
};

}  // namespace Brumbold::Timing

template <>
struct std::hash<Brumbold::Timing::MonotonicTime> {
  std::size_t operator()(Brumbold::Timing::MonotonicTime time) const {
    return std::hash<engine::TimeSpan>()(time.timespan_);
  }
};
