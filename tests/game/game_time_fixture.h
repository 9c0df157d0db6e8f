#pragma once

#include <memory>

#include "engine/base/thread_pool.h"
#include "engine/platform/clock.h"
#include "tests/application_fixture.h"

namespace tests {

// The date goes along with the frames, from one that is always the same, and work on other threads
// ends between two of them.
class GameTimeFixture : public ApplicationFixture {
 protected:
  GameTimeFixture() { SetDate(engine::DateTime::FromUnixSeconds(2e9)); }

  // The device is off for this time.
  void KillApplication(double secondsOff) {
    engine::GetService<engine::ThreadPool>().WaitUntilIdle();
    const engine::DateTime date = clock_->GetUtcNow() + engine::TimeSpan::FromSeconds(secondsOff);
    ApplicationFixture::KillApplication();
    SetDate(date);
  }

  // Until the condition holds; false when the time is over first.
  template <typename Condition>
  bool PassUntil(double seconds, double frame, const Condition& condition) {
    for (double time = 0; time < seconds - frame / 2; time += frame) {
      clock_->Advance(engine::TimeSpan::FromSeconds(frame));
      RunFrames(1, frame);
      engine::GetService<engine::ThreadPool>().WaitUntilIdle();
      if (condition()) {
        return true;
      }
    }
    return false;
  }
  void Pass(double seconds, double frame = 0.05) {
    PassUntil(seconds, frame, [] { return false; });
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
