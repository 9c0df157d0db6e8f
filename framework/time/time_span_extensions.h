#pragma once

#include "engine/text/time_span.h"

namespace Brumbold::TimeSpanExtensions {

// Returns duration / maxDuration, which may exceed 1. Throws a DivideByZeroError if maxDuration is
// zero.
float CalculateParametric(engine::TimeSpan duration, engine::TimeSpan maxDuration);

}  // namespace Brumbold::TimeSpanExtensions
