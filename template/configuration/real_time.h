#pragma once

namespace Template {

// Returns the seconds since the first call. Continues while the application is paused, and does not
// depend on the frame time or the system clock.
double GetRealTimeSinceStartup();

}  // namespace Template
