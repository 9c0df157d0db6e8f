#include "framework/kernel/timer.h"

#include <gtest/gtest.h>

#include <string>

#include "tests/application_fixture.h"

namespace timer_test {

using engine::TimeSpan;
using namespace Brumbold::Timing;
using namespace Brumbold::Timing::Timer;

class TimerTest : public tests::ApplicationFixture {
 protected:
  // Appends a letter for each callback.
  template <typename TTimer>
  typename TTimer::Callbacks MakeCallbacks() {
    return typename TTimer::Callbacks([this](TTimer&) { calls_ += 'e'; },
                                      [this](TTimer&) { calls_ += 'c'; });
  }

  std::string calls_;
};

TEST_F(TimerTest, RepeatsOnScheduleAndCompletesFiniteTimers) {
  const TimeSpan second = TimeSpan::FromSeconds(1);
  InfiniteRepeatTimer endless(second, MakeCallbacks<InfiniteRepeatTimer>());
  BaseTimer::Manipulator::StartTimer(endless);
  const MonotonicTime first = endless.GetExpiryTime();
  for (int period = 1; period <= 3; ++period) {
    EXPECT_EQ(BaseTimer::Manipulator::HandleTimerExpiry(endless), TimerState::Restarting);
    EXPECT_EQ(endless.GetExpiryTime() - first, TimeSpan::FromSeconds(period));
  }
  EXPECT_EQ(calls_, "eee");

  for (int repeats = 0; repeats < 3; ++repeats) {
    calls_.clear();
    FiniteRepeatTimer timer(
        second, repeats,
        FiniteRepeatTimer::Callbacks([this](FiniteRepeatTimer&) { calls_ += 'e'; },
                                     [this](FiniteRepeatTimer&) { calls_ += 'd'; }));
    BaseTimer::Manipulator::StartTimer(timer);
    while (BaseTimer::Manipulator::HandleTimerExpiry(timer) == TimerState::Restarting) {
    }
    EXPECT_EQ(calls_, std::string(repeats + 1, 'e') + 'd');
  }
}

TEST_F(TimerTest, AOneShotTimerExpiresOnceAndReportsCancellation) {
  OneShotTimer timer(TimeSpan::FromSeconds(1), MakeCallbacks<OneShotTimer>());
  BaseTimer::Manipulator::StartTimer(timer);
  EXPECT_EQ(BaseTimer::Manipulator::HandleTimerExpiry(timer), TimerState::Finished);
  EXPECT_TRUE(timer.Cancel());
  EXPECT_EQ(calls_, "ec");
  EXPECT_EQ(timer.ToString(), "[OneShotTimer]");
  OneShotTimer silent(TimeSpan::FromSeconds(1), OneShotTimer::Callbacks());
  EXPECT_EQ(BaseTimer::Manipulator::HandleTimerExpiry(silent), TimerState::Finished);
}

TEST_F(TimerTest, AGameTimerStopsWhilePaused) {
  UpdateDependentTimer timer(TimeSpan::FromSeconds(10), MakeCallbacks<UpdateDependentTimer>());
  RunFrames(4, 1);
  EXPECT_EQ(timer.GetTimeRemaining(), TimeSpan::FromSeconds(6));
  EXPECT_FLOAT_EQ(timer.GetNormalizedTime(), 0.4f);
  timer.PauseTimer(true);
  RunFrames(5, 1);
  timer.PauseTimer(true);
  EXPECT_EQ(timer.GetTimeRemaining(), TimeSpan::FromSeconds(6));
  timer.PauseTimer(false);
  EXPECT_EQ(timer.GetTimeRemaining(), TimeSpan::FromSeconds(6));
  RunFrames(11, 1);
  EXPECT_EQ(timer.GetTimeRemaining(), TimeSpan::FromSeconds(-5));
  EXPECT_FLOAT_EQ(timer.GetNormalizedTime(), 1.5f);
}

}  // namespace timer_test
