#include "template/configuration/real_time.h"

#include "engine/base/services.h"
#include "framework/time/steady_time.h"

namespace Template {

namespace {

struct Startup {
  const double time = Brumbold::SteadyTime::Now();
};

}  // namespace

double GetRealTimeSinceStartup() {
  // Create Startup before calling Now, because it stores its creation time. Otherwise, the first
  // result would be negative.
  const double start = engine::GetService<Startup>().time;
  return Brumbold::SteadyTime::Now() - start;
}

}  // namespace Template
