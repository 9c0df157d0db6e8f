#include "framework/utilities/interpolation/interpolation_time.h"

#include "engine/base/errors.h"
#include "engine/text/numbers.h"
#include "framework/time/time_span_extensions.h"

namespace Brumbold::Maths {

ConstantNormalisedTime MonotonicInterpolationTime::CreateNormalisedTime(
    MonotonicInterpolationTime endTime, MonotonicInterpolationTime currentTime) const {
  return ConstantNormalisedTime(
      *this == endTime ? 1
                       : NormalisedMonotonicTime(*this, currentTime, endTime).GetNormalisedValue());
}

NormalisedMonotonicTime::NormalisedMonotonicTime(MonotonicInterpolationTime startTime,
                                                 MonotonicInterpolationTime currentTime,
                                                 MonotonicInterpolationTime endTime)
    : startTime_(startTime), currentTime_(currentTime), endTime_(endTime) {
  if (startTime >= endTime) {
    // The message only mentions equal times, because samples are sorted by time, so their start is
    // never after their end.
    throw engine::ArgumentError(
        "Start and end-time are identical - cannot create a normalised time from this.");
  }
}

float NormalisedMonotonicTime::GetNormalisedValue() const {
  return TimeSpanExtensions::CalculateParametric(currentTime_.TimeSince(startTime_),
                                                 endTime_.TimeSince(startTime_));
}

std::string NormalisedMonotonicTime::ToString() const {
  return "{startTime=" + startTime_.ToString() + ", currentTime=" + currentTime_.ToString() +
         ", endTime=" + endTime_.ToString() +
         ", normalisedValue=" + engine::FormatShortest(GetNormalisedValue()) + "}";
}

}  // namespace Brumbold::Maths
