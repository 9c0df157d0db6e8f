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

  const TimeSpan passed = TimeSpan::FromSeconds(1.5);
  clock.SetUtcNow(engine::DateTime::UnixEpoch());
  clock.Advance(passed);

  EXPECT_EQ(SteadyTime::Now(), 101.5);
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

TEST_F(TimeSources, TrustTheAnswerWithTheShortestRoundTrip) {
  clock.Advance(TimeSpan::FromSeconds(100));
  TrustedTime trusted;
  // The answer is the server's time in the middle of the round trip.
  const auto ask = [&](double roundTrip, double answer) {
    TrustedTime::AcquisitionHandle question = trusted.StartAcquisition();
    clock.Advance(TimeSpan::FromSeconds(roundTrip));
    question.Complete(answer);
  };
  ask(TrustedTime::maximumAcquisitionDuration + 1, 5000);
  EXPECT_FALSE(trusted.TryGetRealTime()) << "The answer has come too late.";
  ask(4, 5000);
  EXPECT_DOUBLE_EQ(*trusted.TryGetRealTime(), 5000 + 4 / 2);
  // A slower answer is ignored. The time only advances by its round trip.
  ask(6, 9000);
  EXPECT_DOUBLE_EQ(*trusted.TryGetRealTime(), 5002 + 6);
  // A faster answer replaces the first one.
  ask(2, 6000);
  EXPECT_DOUBLE_EQ(*trusted.TryGetRealTime(), 6000 + 2 / 2);
  EXPECT_EQ(trusted.GetSynchronisedMonotonicNow().ToUnix().TotalSeconds(), 6001);

  // After a day, the steady clock may be six seconds off (a quarter of a second per hour). A slower
  // answer is then more exact.
  clock.Advance(TimeSpan::FromSeconds(24 * 60 * 60));
  ask(6, 100000);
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
