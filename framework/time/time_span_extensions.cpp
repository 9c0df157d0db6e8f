/*
 * Divides one time span by another as float seconds, so 3 s of 12 s gives 0.25.
 */
#include "framework/time/time_span_extensions.h"

#include "engine/base/errors.h"

namespace Brumbold::TimeSpanExtensions {

float CalculateParametric(engine::TimeSpan duration, engine::TimeSpan maxDuration) {
  const float maxDurationInSeconds = static_cast<float>(maxDuration.GetTotalSeconds());
  // Float division by zero would not throw by itself, but give infinity or NaN.
  if (maxDurationInSeconds == 0) {
    throw engine::DivideByZeroError("maxDurationInSeconds is zero");
  }
  return static_cast<float>(duration.GetTotalSeconds()) / maxDurationInSeconds;
}

}  // namespace Brumbold::TimeSpanExtensions
