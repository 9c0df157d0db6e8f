#pragma once

#include <memory>

#include "engine/base/thread_pool.h"
#include "engine/platform/clock.h"
#include "tests/application_fixture.h"

namespace tests {

// Simulates the clock, which starts at a fixed date and advances with the frames. The work of other
// threads ends between two frames, so that runs repeat exactly.
class GameTimeFixture : public ApplicationFixture {
 protected:
  GameTimeFixture() { SetDate(engine::DateTime::FromUnixSeconds(2e9)); }

  // Kills the application and switches the device off for this time.
  void KillApplication(double secondsOff) {
    engine::GetService<engine::ThreadPool>().WaitUntilIdle();
    const engine::DateTime date = clock_->GetUtcNow() + engine::TimeSpan::FromSeconds(secondsOff);
    ApplicationFixture::KillApplication();
    SetDate(date);
  }

  // Runs frames until the condition holds. Returns false if it does not hold within the given
  // seconds.
  template <typename Condition>
  bool RunUntil(double seconds, double frameTime, const Condition& condition) {
    // Subtract half a frame, because rounding errors could otherwise add one.
    for (double time = 0; time < seconds - frameTime / 2; time += frameTime) {
      clock_->Advance(engine::TimeSpan::FromSeconds(frameTime));
      RunFrames(1, frameTime);
      engine::GetService<engine::ThreadPool>().WaitUntilIdle();
      if (condition()) {
        return true;
      }
    }
    return false;
  }
  void RunSeconds(double seconds, double frameTime = 0.05) {
    RunUntil(seconds, frameTime, [] { return false; });
  }

  engine::SimulatedClock* clock_ = nullptr;

 private:
  void SetDate(engine::DateTime date) {
    auto clock = std::make_unique<engine::SimulatedClock>(date);
    clock_ = clock.get();
    engine::Services::Current().Replace<engine::Clock>(std::move(clock));
  }
};

}  // namespace tests
