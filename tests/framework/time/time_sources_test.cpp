#include <gtest/gtest.h>

#include <limits>
#include <memory>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/scene/frame_time.h"
#include "framework/time/monotonic_time.h"
#include "framework/time/time_helper.h"
#include "framework/time/time_span_extensions.h"
#include "framework/time/trusted_time.h"

namespace Brumbold::Timing {
namespace TimeSourcesTests {

using engine::TimeSpan;

class TimeSources : public testing::Test {
 protected:
  engine::Services services;
  engine::ServicesScope scope{services};
  engine::SimulatedClock& clock = static_cast<engine::SimulatedClock&>(
      services.Replace<engine::Clock>(std::make_unique<engine::SimulatedClock>()));
};

TEST_F(TimeSources, KeepCountingWhenThePlayerChangesTheDate) {
  clock.Advance(TimeSpan::FromSeconds(100));
  const MonotonicTime before = MonotonicTime::Now();
  EXPECT_EQ(SteadyTime::Now(), 100.0);

  // The player sets the date back to 1970.
  clock.SetUtcNow(engine::DateTime::UnixEpoch());
  const TimeSpan passed = TimeSpan::FromSeconds(1.5);
  clock.Advance(passed);

  EXPECT_EQ(SteadyTime::Now(), 100 + 1.5);
  EXPECT_EQ(MonotonicTime::TimeUntilNow(before), passed);
  EXPECT_LT(before, MonotonicTime::Now());
  EXPECT_EQ(before.Add(passed), MonotonicTime::Now());
}

TEST_F(TimeSources, MonotonicTimeConvertsToTextAndUnixTime) {
  clock.Advance(TimeSpan::FromSeconds(101.5));
  const MonotonicTime now = MonotonicTime::Now();
  EXPECT_EQ(now.ToString(), "00:01:41.5000000");
  EXPECT_EQ(MonotonicTime::FromUnix(now.ToUnix()), now);
}

TEST_F(TimeSources, UnixTimeConvertsToAndFromDates) {
  // Dates are rounded to milliseconds.
  const engine::DateTime date = UnixTime::FromSeconds(1.0625).GetDateTime();
  EXPECT_EQ(date.Format("yyyy-MM-dd HH:mm:ss.fff"), "1970-01-01 00:00:01.063");
  EXPECT_EQ(UnixTime::FromDateTime(date).TotalSeconds(), 1.063);
}

class TrustedTimeTest : public TimeSources {
 protected:
  // Asks a server for the time, and gets an answer after `roundTrip` seconds.
  void Ask(double roundTrip, double answer) {
    TrustedTime::AcquisitionHandle question = trusted.StartAcquisition();
    clock.Advance(TimeSpan::FromSeconds(roundTrip));
    question.Complete(answer);
  }

  TrustedTime trusted;
};

TEST_F(TrustedTimeTest, IgnoresAnAnswerThatComesTooLate) {
  Ask(TrustedTime::maximumAcquisitionDuration + 1, 5000);
  EXPECT_FALSE(trusted.TryGetRealTime());
}

TEST_F(TrustedTimeTest, TrustsTheAnswerWithTheShortestRoundTrip) {
  // The answer is the server's time in the middle of the round trip.
  Ask(4, 5000);
  EXPECT_DOUBLE_EQ(*trusted.TryGetRealTime(), 5000 + 4 / 2);
  // A slower answer is ignored. The time only advances by its round trip.
  Ask(6, 9000);
  EXPECT_DOUBLE_EQ(*trusted.TryGetRealTime(), 5000 + 4 / 2 + 6);
  // A faster answer replaces the first one.
  Ask(2, 6000);
  EXPECT_DOUBLE_EQ(*trusted.TryGetRealTime(), 6000 + 2 / 2);
  EXPECT_EQ(trusted.GetSynchronisedMonotonicNow().ToUnix().TotalSeconds(), 6000 + 2 / 2);
}

TEST_F(TrustedTimeTest, TrustsASlowerAnswerAfterADay) {
  Ask(2, 6000);
  // The steady clock may be a quarter of a second off per hour, which is six seconds after a day. A
  // new answer is more exact, because its error is at most half of its round trip.
  clock.Advance(TimeSpan::FromSeconds(24 * 60 * 60));
  Ask(6, 100000);
  EXPECT_DOUBLE_EQ(*trusted.TryGetRealTime(), 100000 + 6 / 2);
}

TEST_F(TimeSources, CapsTheTimeOfALongFrame) {
  float& unscaled = services.Get<engine::FrameTime>().unscaledDeltaTime;
  unscaled = 0.5f;
  EXPECT_EQ(Helper::TimeHelper::CappedUnscaledDeltaTime(), Helper::TimeHelper::maximumDeltaTime);
  unscaled = 0.01f;
  EXPECT_EQ(Helper::TimeHelper::CappedUnscaledDeltaTime(), 0.01f);
}

TEST(TimeSpanExtensions, GivesTheFractionOfTheMaximum) {
  const TimeSpan minute = TimeSpan::FromSeconds(60);
  EXPECT_EQ(TimeSpanExtensions::CalculateParametric(TimeSpan::FromSeconds(30), minute), 0.5f);
  EXPECT_EQ(TimeSpanExtensions::CalculateParametric(TimeSpan::FromSeconds(90), minute), 1.5f);
  EXPECT_THROW(TimeSpanExtensions::CalculateParametric(minute, TimeSpan()),
               engine::DivideByZeroError);
}

}  // namespace TimeSourcesTests
}  // namespace Brumbold::Timing
