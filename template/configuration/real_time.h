#pragma once

namespace Template {

// Despite its name, returns the seconds since the first call of this function. They continue while
// the application is paused, and do not depend on the frame time or the system clock.
double GetRealTimeSinceStartup();

}  // namespace Template
