#pragma once

#include <compare>
#include <string>

#include "engine/text/time_span.h"
#include "framework/time/monotonic_time.h"

namespace Brumbold::Maths {

// A time relative to a start and an end: 0 at the start, 1 at the end. It may be outside this
// range.
class ConstantNormalisedTime {
 public:
  explicit ConstantNormalisedTime(float normalisedValue) : normalisedValue_(normalisedValue) {}

  float GetNormalisedValue() const { return normalisedValue_; }

 private:
  float normalisedValue_;
};

// A time of the steady clock, for interpolators. They also accept other classes that can be
// compared and have a CreateNormalisedTime.
class MonotonicInterpolationTime {
 public:
  explicit MonotonicInterpolationTime(Timing::MonotonicTime monotonicTime)
      : monotonicTime_(monotonicTime) {}

  // Returns where `currentTime` lies between this time and `endTime`, or 1 if those two are equal.
  // Throws ArgumentError if `endTime` is before this time.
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

// Stores the three times, and calculates the relative time when asked for it.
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
