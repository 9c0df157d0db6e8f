#pragma once

namespace Template {

// Seconds since the template was started in this process. Runs on while the application is paused,
// whatever happens to the frame's time and to the date.
double GetRealTimeSinceStartup();

}  // namespace Template
