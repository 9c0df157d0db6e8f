#include "framework/utilities/interpolation/interpolation.h"

#include <gtest/gtest.h>

#include <vector>

namespace Brumbold::Maths {
namespace InterpolationTests {

using Time = MonotonicInterpolationTime;

Time At(double seconds) {
  return Time(Timing::MonotonicTime::FromUnix(Timing::UnixTime::FromSeconds(1000 + seconds)));
}

glm::vec3 X(float x) {
  return {x, 0, 0};
}

TEST(InterpolatorTest, FollowsTheLineThroughTheTwoNewestPoints) {
  Vector3LinearInterpolator<Time> interpolator(At(0), X(0));
  EXPECT_EQ(interpolator.Interpolate(At(7)), X(0)) << "A single point must apply at all times.";
  interpolator.AddDataPoint(At(1), X(10));
  // The line continues before the first and after the last point.
  for (const float time : {0.5f, 1.5f, -1.0f}) {
    EXPECT_FLOAT_EQ(interpolator.Interpolate(At(time)).x, 10 * time);
  }
  interpolator.AddDataPoint(At(3), X(0));
  // Halfway between the two newest points, 10 and 0.
  EXPECT_FLOAT_EQ(interpolator.Interpolate(At(2)).x, 5);
}

TEST(InterpolatorTest, KeepsTheThreeNewestPoints) {
  Vector3LinearInterpolator<Time> interpolator(At(0), X(0));
  interpolator.AddDataPoint(At(1), X(10));
  interpolator.AddDataPoint(At(3), X(0));
  // This point is older than the other three, so it is dropped immediately.
  interpolator.AddDataPoint(At(-1), X(99));
  interpolator.RemoveFirst();
  // Halfway between the two points that are left, 10 and 0.
  EXPECT_FLOAT_EQ(interpolator.Interpolate(At(2)).x, 5);
  interpolator.RemoveFirst();
  EXPECT_EQ(interpolator.Interpolate(At(2)), X(0)) << "Only the newest point must be left.";
  interpolator.RemoveFirst();
  EXPECT_THROW(interpolator.Interpolate(At(2)), engine::ArgumentOutOfRangeError);
}

TEST(InterpolatorTest, PrefersTheFirstOfTwoPointsWithTheSameTime) {
  Vector3LinearInterpolator<Time> interpolator(At(1), X(10));
  interpolator.AddDataPoint(At(3), X(0));
  interpolator.AddDataPoint(At(3), X(77));
  EXPECT_FLOAT_EQ(interpolator.Interpolate(At(2)).x, 0);
}

TEST(InterpolatorTest, ExtrapolatesASinglePointWithItsVelocity) {
  const PositionAndVelocity start{X(1), X(2)};
  const Vector3VelocityLinearMonotonicTimeInterpolator interpolator(At(0), start);
  EXPECT_EQ(interpolator.Interpolate(At(1.5)).item1, X(1 + 1.5f * 2));
}

TEST(InterpolatorTest, CubicCurvesHaveTheGivenVelocitiesAtTheirEnds) {
  const PositionAndVelocity from{X(1), X(2)};
  const PositionAndVelocity to{X(5), X(-3)};
  Vector3CubicHermiteInterpolator<Time> cubic(At(0), from);
  cubic.AddDataPoint(At(2), to);
  // In the result, item1 is the position, and item2 the velocity.
  EXPECT_EQ(cubic.Interpolate(At(0)).item2, from.item2);
  EXPECT_EQ(cubic.Interpolate(At(2)).item1, to.item1);
  EXPECT_EQ(cubic.Interpolate(At(2)).item2, to.item2);
  // The velocity must be the slope of the position. It counts per segment, not per second, and this
  // segment takes 2 seconds.
  constexpr float partOfSegment = (1.02f - 0.98f) / 2;
  const float slope =
      (cubic.Interpolate(At(1.02)).item1.x - cubic.Interpolate(At(0.98)).item1.x) / partOfSegment;
  EXPECT_NEAR(cubic.Interpolate(At(1)).item2.x, slope, 1e-2f);
}

TEST(InterpolationTest, CorrectsAnErrorGradually) {
  const auto correction =
      std::make_shared<Vector3InterpolatorErrorCorrection>(engine::TimeSpan::FromSeconds(0.5));
  auto interpolation = Interpolation<Time, glm::vec3>::Create<Vector3LinearInterpolator<Time>>(
      At(0), X(0), correction);
  std::vector<float> interpolated;
  interpolation.OnUpdate().Add(
      [&](const Time&, const glm::vec3& data) { interpolated.push_back(data.x); });
  interpolation.CalculateInterpolatedData(At(1));
  EXPECT_FALSE(correction->IsEnabled());

  // Without the correction, these points would make the value jump from 0 to 1.
  interpolation.AddDataPoint(At(0.5), X(1));
  interpolation.AddDataPoint(At(0.75), X(1));
  interpolation.ResetErrorCorrection(At(1));
  for (const double time : {1.0, 1.25, 1.5}) {
    EXPECT_TRUE(correction->IsEnabled());
    interpolation.CalculateInterpolatedData(At(time));
  }
  EXPECT_FALSE(correction->IsEnabled());
  // The first value is from before the new points. The others lead to 1 within half a second.
  EXPECT_EQ(interpolated, (std::vector<float>{0, 0, 0.5f, 1}));
  EXPECT_EQ(interpolation.GetCurrentData(), X(1));
}

TEST(InterpolationTest, JumpsWithoutAnErrorCorrection) {
  auto interpolation =
      Interpolation<Time, PositionAndVelocity>::Create<Vector3VelocityLinearInterpolator<Time>>(
          At(0), {X(0), X(0)});
  interpolation.AddDataPoint(At(1), {X(10), X(1)});
  // Does nothing, because there is no error correction.
  interpolation.ResetErrorCorrection(At(0));
  // The new point applies at once: the line from 0 to 10 continues to 20.
  EXPECT_EQ(interpolation.CalculateInterpolatedData(At(2)).item1, X(20));
}

TEST(InterpolationTimeTest, NormalisesTimes) {
  const Time start = At(1);
  EXPECT_EQ(start.CreateNormalisedTime(At(3), At(2)).GetNormalisedValue(), 0.5f);
  EXPECT_EQ(start.CreateNormalisedTime(start, At(0)).GetNormalisedValue(), 1)
      << "If the end equals the start, the result must always be 1.";
  EXPECT_THROW(NormalisedMonotonicTime(start, start, start), engine::ArgumentError);
}

}  // namespace InterpolationTests
}  // namespace Brumbold::Maths
