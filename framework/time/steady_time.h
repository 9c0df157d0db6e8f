#pragma once

#include "framework/time/unix_time.h"

// Seconds since the device booted, time asleep included. They never jump, so they measure what the
// player must not shorten by changing the date.
namespace Brumbold::SteadyTime {

double Now();

// These carry the seconds over unchanged: the result counts from the boot, not from 1970.
Timing::UnixTime UnixNow();
Timing::UnixTime ToUnixTime(double steadyTime);
double FromUnixTime(Timing::UnixTime unixTime);

}  // namespace Brumbold::SteadyTime
