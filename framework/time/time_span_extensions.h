#pragma once

#include "engine/text/time_span.h"

namespace Brumbold::TimeSpanExtensions {

// The duration as a fraction of the maximum, above 1 when it is longer. A maximum of zero is a
// divide-by-zero error.
float CalculateParametric(engine::TimeSpan duration, engine::TimeSpan maxDuration);

}  // namespace Brumbold::TimeSpanExtensions
