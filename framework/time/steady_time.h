#pragma once

#include "framework/time/unix_time.h"

// Seconds since the device booted, including the time it was asleep. This clock never jumps, so use
// it to measure waits that the player must not be able to shorten by changing the date.
namespace Brumbold::SteadyTime {

double Now();

// These functions copy the seconds unchanged. Their UnixTime therefore counts from the device's
// boot, not from 1970.
Timing::UnixTime UnixNow();
Timing::UnixTime ToUnixTime(double steadyTime);
double FromUnixTime(Timing::UnixTime unixTime);

}  // namespace Brumbold::SteadyTime
