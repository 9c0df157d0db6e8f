#pragma once

#include <compare>
#include <string>

#include "engine/text/time_span.h"
#include "framework/time/monotonic_time.h"

namespace Brumbold::Maths {

// A point in time relative to a start (0) and an end (1). Values outside this range are allowed.
class ConstantNormalisedTime {
 public:
  explicit ConstantNormalisedTime(float normalisedValue) : normalisedValue_(normalisedValue) {}

  float GetNormalisedValue() const { return normalisedValue_; }

 private:
  float normalisedValue_;
};

// A time for interpolators, based on the steady clock. An interpolator can also use another class
// for its times, if that class has comparison operators and CreateNormalisedTime.
class MonotonicInterpolationTime {
 public:
  explicit MonotonicInterpolationTime(Timing::MonotonicTime monotonicTime)
      : monotonicTime_(monotonicTime) {}

  // Returns how far `currentTime` is on the way from this time (0) to `endTime` (1). If `endTime`
  // equals this time, returns 1. If `endTime` is earlier, throws ArgumentError.
  ConstantNormalisedTime CreateNormalisedTime(MonotonicInterpolationTime endTime,
                                              MonotonicInterpolationTime currentTime) const;

  engine::TimeSpan TimeSince(MonotonicInterpolationTime startTime) const {
    return monotonicTime_.TimeSince(startTime.monotonicTime_);
  }
  MonotonicInterpolationTime Add(engine::TimeSpan duration) const {
    return MonotonicInterpolationTime(monotonicTime_.Add(duration));
  }

  auto operator<=>(const MonotonicInterpolationTime&) const = default;

  std::string ToString() const { return monotonicTime_.ToString(); }

 private:
  Timing::MonotonicTime monotonicTime_;
};

// Stores the start, current and end time, and only calculates the normalised time when it is
// needed.
class NormalisedMonotonicTime {
 public:
  // Throws ArgumentError unless the end is after the start.
  NormalisedMonotonicTime(MonotonicInterpolationTime startTime,
                          MonotonicInterpolationTime currentTime,
                          MonotonicInterpolationTime endTime);

  float GetNormalisedValue() const;

  std::string ToString() const;

 private:
  MonotonicInterpolationTime startTime_;
  MonotonicInterpolationTime currentTime_;
  MonotonicInterpolationTime endTime_;
};

}  // namespace Brumbold::Maths
