/*
 * Reads the engine's boot clock in seconds and passes such readings into and out of UnixTime
 * without shifting them.
 */
#include "framework/time/steady_time.h"

#include "engine/base/services.h"
#include "engine/platform/clock.h"

namespace Brumbold::SteadyTime {

double Now() {
  const auto milliseconds = engine::GetService<engine::Clock>().GetMillisecondsSinceBoot();
  // The cast keeps the fraction of a second: 1500 ms becomes 1.5.
  return static_cast<double>(milliseconds) / 1000.0;
}

Timing::UnixTime UnixNow() {
  return ToUnixTime(Now());
}

Timing::UnixTime ToUnixTime(double steadyTime) {
  return Timing::UnixTime::FromSeconds(steadyTime);
}

double FromUnixTime(Timing::UnixTime unixTime) {
  return unixTime.TotalSeconds();
}

}  // namespace Brumbold::SteadyTime
