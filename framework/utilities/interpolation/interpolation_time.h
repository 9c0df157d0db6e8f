#pragma once

#include <compare>
#include <string>

#include "engine/text/time_span.h"
#include "framework/time/monotonic_time.h"

namespace Brumbold::Maths {

// A place between two moments: 0 at the first, 1 at the second, beyond them outside of that range.
class ConstantNormalisedTime {
 public:
  explicit ConstantNormalisedTime(float normalisedValue) : normalisedValue_(normalisedValue) {}

  float GetNormalisedValue() const { return normalisedValue_; }

 private:
  float normalisedValue_;
};

// A moment of the steady clock. Interpolators take any other kind of time that can be compared and
// creates normalised times too.
class MonotonicInterpolationTime {
 public:
  explicit MonotonicInterpolationTime(Timing::MonotonicTime monotonicTime)
      : monotonicTime_(monotonicTime) {}

  // Where the current time lies between this one, the start, and the end. 1 when both are the same;
  // an end before the start is an argument error.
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

// The same place as long as it is still to be computed.
class NormalisedMonotonicTime {
 public:
  // An end that does not lie after the start is an argument error.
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
