/*
 * Checks timers that expire at a point in time and one that follows game time. The expiry tests do
 * not wait: they call the expiry step by hand and compare the returned state, the next expiry time
 * and the recorded callbacks. The game timer is driven by frames of one second instead, and its
 * remaining time is read in between.
 */
#include "framework/kernel/timer.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>
#include <vector>

#include "tests/application_fixture.h"

namespace timer_test {

using engine::TimeSpan;
using namespace Brumbold::Timing;
using namespace Brumbold::Timing::Timer;

using Calls = std::vector<std::string>;

const TimeSpan oneSecond = TimeSpan::FromSeconds(1);

class TimerTest : public tests::ApplicationFixture {
 protected:
  // Creates a callback that records its call.
  std::function<void(BaseTimer&)> Record(const std::string& call) {
    // The callback writes to the fixture's list through this, so it must not be called after the
    // fixture is gone.
    return [this, call](BaseTimer&) { calls_.push_back(call); };
  }

  Calls calls_;
};

TEST_F(TimerTest, AnInfiniteTimerRestartsAtItsExpiryTime) {
  InfiniteRepeatTimer timer(oneSecond, InfiniteRepeatTimer::Callbacks(Record("expire")));
  BaseTimer::Manipulator::StartTimer(timer);
  const MonotonicTime firstExpiry = timer.GetExpiryTime();
  // The clock stands still in this test. Each period still begins when the previous one expires.
  for (int period = 1; period <= 3; ++period) {
    EXPECT_EQ(BaseTimer::Manipulator::HandleTimerExpiry(timer), TimerState::Restarting);
    // The next expiry is counted from the previous one and not from the current time. After the
    // third call it lies 3 seconds after the first, so late handling does not add up.
    EXPECT_EQ(timer.GetExpiryTime() - firstExpiry, TimeSpan::FromSeconds(period));
  }
  EXPECT_EQ(calls_, (Calls{"expire", "expire", "expire"}));
}

TEST_F(TimerTest, AFiniteTimerCompletesAfterItsLastRepeat) {
  for (const int repeats : {0, 1, 2}) {
    calls_.clear();
    FiniteRepeatTimer timer(oneSecond, repeats,
                            FiniteRepeatTimer::Callbacks(Record("expire"), Record("complete")));
    BaseTimer::Manipulator::StartTimer(timer);
    // With 2 repeats, the loop handles the first two expiries and the call after it the third,
    // which gives three "expire" and one "complete".
    for (int repeat = 0; repeat < repeats; ++repeat) {
      EXPECT_EQ(BaseTimer::Manipulator::HandleTimerExpiry(timer), TimerState::Restarting);
    }
    EXPECT_EQ(BaseTimer::Manipulator::HandleTimerExpiry(timer), TimerState::Finished);

    // The first period isn't a repeat.
    Calls expected(1 + repeats, "expire");
    expected.push_back("complete");
    EXPECT_EQ(calls_, expected) << "With " << repeats << " repeats";
  }
}

TEST_F(TimerTest, AOneShotTimerExpiresOnce) {
  OneShotTimer timer(oneSecond, OneShotTimer::Callbacks(Record("expire")));
  BaseTimer::Manipulator::StartTimer(timer);
  EXPECT_EQ(BaseTimer::Manipulator::HandleTimerExpiry(timer), TimerState::Finished);
  EXPECT_EQ(calls_, Calls{"expire"});
  EXPECT_EQ(timer.ToString(), "[OneShotTimer]");
}

TEST_F(TimerTest, ReportsItsCancellation) {
  OneShotTimer timer(oneSecond, OneShotTimer::Callbacks(Record("expire"), Record("cancel")));
  // The timer was never started, but cancelling it still succeeds and calls the cancel callback at
  // once.
  EXPECT_TRUE(timer.Cancel());
  EXPECT_EQ(calls_, Calls{"cancel"});
}

TEST_F(TimerTest, NeedsNoCallbacks) {
  OneShotTimer timer(oneSecond, OneShotTimer::Callbacks());
  // A missing callback must be skipped and must not change the result.
  EXPECT_EQ(BaseTimer::Manipulator::HandleTimerExpiry(timer), TimerState::Finished);
}

class GameTimerTest : public TimerTest {
 protected:
  void RunSeconds(int seconds) { RunFrames(seconds, 1); }

  static constexpr int duration = 10;
  // No test starts this timer: it measures from its construction.
  UpdateDependentTimer timer_{TimeSpan::FromSeconds(duration), UpdateDependentTimer::Callbacks()};
};

TEST_F(GameTimerTest, MeasuresGameTime) {
  RunSeconds(4);
  EXPECT_EQ(timer_.GetTimeRemaining(), TimeSpan::FromSeconds(duration - 4));
  EXPECT_FLOAT_EQ(timer_.GetNormalizedTime(), 4.0f / duration);
  // Past its end, the timer goes on, so that the remaining time becomes negative.
  RunSeconds(11);
  // The result is 10 - 4 - 11 = -5 seconds. The normalized time is 15 / 10 = 1.5, so it isn't
  // capped at 1.
  EXPECT_EQ(timer_.GetTimeRemaining(), TimeSpan::FromSeconds(duration - 4 - 11));
  EXPECT_FLOAT_EQ(timer_.GetNormalizedTime(), (4.0f + 11) / duration);
}

TEST_F(GameTimerTest, StopsWhilePaused) {
  RunSeconds(4);
  timer_.PauseTimer(true);
  RunSeconds(5);
  // The timer is already paused, so this call must change nothing.
  timer_.PauseTimer(true);
  EXPECT_EQ(timer_.GetTimeRemaining(), TimeSpan::FromSeconds(duration - 4));
  timer_.PauseTimer(false);
  // Ending the pause must not subtract the 5 paused seconds afterwards: 6 seconds still remain.
  EXPECT_EQ(timer_.GetTimeRemaining(), TimeSpan::FromSeconds(duration - 4));
  RunSeconds(2);
  // The time before and after the pause counts, which leaves 10 - 4 - 2 = 4 seconds.
  EXPECT_EQ(timer_.GetTimeRemaining(), TimeSpan::FromSeconds(duration - 4 - 2));
}

}  // namespace timer_test
