/*
 * Checks scalar and vector interpolation, animation curves and angles between vectors, mainly at
 * the limits of their ranges. Results are compared exactly where floats allow it, and otherwise
 * with a tolerance. The functions get all their input as arguments; only SmoothDamp also changes
 * one, the velocity, which its caller must keep between steps.
 */
#include "engine/maths/interpolation.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "engine/animation/animation_curve.h"
#include "engine/maths/vectors.h"

namespace engine {
namespace InterpolationTests {

TEST(InterpolationTest, LerpClampsTheFraction) {
  EXPECT_EQ(Lerp(10.0f, 20.0f, -1), 10);
  EXPECT_EQ(Lerp(10.0f, 20.0f, 7), 20);
}

TEST(InterpolationTest, InverseLerpReturnsTheFraction) {
  // The range may run downwards: (12.5 - 20) / (10 - 20) = 0.75.
  EXPECT_EQ(InverseLerp(20, 10, 12.5f), 0.75f);
  EXPECT_EQ(InverseLerp(3, 3, 5), 0) << "Equal ends must not lead to a division by 0.";
}

TEST(InterpolationTest, SmoothStepStartsSlowly) {
  const float fraction = 0.25f;
  // This is 0.1875 - 0.03125 = 0.15625, so the expected result is 0.3125.
  const float smoothFraction = 3 * fraction * fraction - 2 * fraction * fraction * fraction;
  EXPECT_EQ(SmoothStep(0, 2, fraction), 2 * smoothFraction);
  EXPECT_LT(smoothFraction, fraction);
}

TEST(InterpolationTest, MoveTowardsStopsAtTheTarget) {
  // The step is a distance without a sign, so 2 leads down to -2. A step of 6 would pass -5 and is
  // cut short.
  EXPECT_EQ(MoveTowards(0, -5, 2), -2);
  EXPECT_EQ(MoveTowards(0, -5, 6), -5);
}

TEST(InterpolationTest, RepeatWrapsAround) {
  EXPECT_EQ(Repeat(7, 3), 1);
  // A plain remainder would keep the sign and give -1.
  EXPECT_EQ(Repeat(-1, 3), 2);
  EXPECT_EQ(Repeat(-1e-20f, 3), 0) << "Rounding must not lead to 3, which is outside of the range.";
}

TEST(InterpolationTest, DeltaAngleTakesTheShorterWay) {
  EXPECT_EQ(DeltaAngle(350, 10), 20);
  EXPECT_EQ(DeltaAngle(10, 350), -20);
  // Both ways are 180 degrees long here, and the positive one is chosen.
  EXPECT_EQ(DeltaAngle(0, -180), 180);
}

TEST(InterpolationTest, ApproximatelyAllowsForRounding) {
  EXPECT_TRUE(Approximately(1, 1.0000001f));
  EXPECT_TRUE(Approximately(1e9f, 1.0000005e9f));
  EXPECT_FALSE(Approximately(1, 1.00001f));
  // The tolerance grows with the numbers, so next to 0 only a few of the smallest float steps are
  // allowed.
  EXPECT_FALSE(Approximately(0, 1e-30f));
  EXPECT_TRUE(Approximately(0, 7 * std::numeric_limits<float>::denorm_min()));
}

TEST(InterpolationTest, SmoothDampIsIndependentOfTheFrameRate) {
  const auto positionAfterOneSmoothingTime = [](int steps) {
    constexpr float smoothingTime = 0.25f;
    glm::vec2 position(0);
    // Stays outside the loop, because each step continues with the velocity that the step before
    // has left.
    glm::vec2 velocity(0);
    for (int step = 0; step < steps; ++step) {
      position = SmoothDamp(position, {100, -50}, velocity, smoothingTime, smoothingTime / steps);
    }
    return position;
  };
  const glm::vec2 inOneStep = positionAfterOneSmoothingTime(1);
  const glm::vec2 inManySteps = positionAfterOneSmoothingTime(60);
  // After one smoothing time, the share 3 / e^2 of the distance is left.
  EXPECT_NEAR(inOneStep.x, 100 * (1 - 3 * std::exp(-2.0f)), 0.1f);
  EXPECT_NEAR(inManySteps.x, inOneStep.x, 0.01f);
  EXPECT_NEAR(inManySteps.y, -0.5f * inOneStep.x, 0.01f);
}

TEST(InterpolationTest, SmoothDampStopsAtTheTargetEvenWithAHighVelocity) {
  const glm::vec2 target(1, 0);
  glm::vec2 velocity(1e4f, 0);
  // At this velocity, 0.1 seconds would cover up to 1000 units, far past the target 1 unit away.
  // The velocity must become 0 as well, or the next step would leave the target again.
  EXPECT_EQ(SmoothDamp({0, 0}, target, velocity, 0.25f, 0.1f), target);
  EXPECT_EQ(velocity, glm::vec2(0));
}

TEST(AnimationCurveTest, EaseInOutStartsSlowlyAndIsConstantOutside) {
  const AnimationCurve ease = AnimationCurve::EaseInOut(0, 0, 1, 1);
  EXPECT_FLOAT_EQ(ease.Evaluate(0.25f), SmoothStep(0, 1, 0.25f));
  EXPECT_EQ(ease.Evaluate(-3), 0);
  EXPECT_EQ(ease.Evaluate(3), 1);
}

TEST(AnimationCurveTest, LinearConstantAndEmptyCurves) {
  // A quarter of the way from (2, 10) to (6, 30).
  EXPECT_FLOAT_EQ(AnimationCurve::Linear(2, 10, 6, 30).Evaluate(3), 15);
  EXPECT_EQ(AnimationCurve::Constant(4).Evaluate(9), 4);
  EXPECT_EQ(AnimationCurve().Evaluate(1), 0);
}

TEST(AnimationCurveTest, SortsItsKeysByTime) {
  const AnimationCurve unordered({{1, 0}, {0, 0}, {0.5f, 1}});
  EXPECT_EQ(unordered.Evaluate(0.5f), 1);
  // Halfway between the last two keys in time order, where the value falls from 1 to 0.
  EXPECT_FLOAT_EQ(unordered.Evaluate(0.75f), 0.5f);
}

TEST(AnimationCurveTest, InfiniteTangentsMakeSteps) {
  constexpr float infinity = std::numeric_limits<float>::infinity();
  // The infinite tangent leaves the first key, so its value holds until the second key's time is
  // reached.
  const AnimationCurve steps({{0, 1, 0, infinity}, {1, 2}});
  EXPECT_EQ(steps.Evaluate(0.99f), 1);
  EXPECT_EQ(steps.Evaluate(1), 2);
}

TEST(VectorsTest, RoundingNeverMakesAnglesNaN) {
  // Rounding makes the length of this direction slightly more than 1 after normalising.
  const glm::vec3 direction(0.1f, 0.7f, 0.3f);
  for (int scale = 1; scale < 100; ++scale) {
    // Comparisons with NaN are false, so this also fails if the angle is NaN.
    EXPECT_LT(AngleBetween(direction * static_cast<float>(scale), direction), 0.1f);
  }
  EXPECT_EQ(AngleBetween(glm::vec3(0), direction), 0);
}

TEST(VectorsTest, SignedAngleIsPositiveCounterClockwise) {
  EXPECT_NEAR(SignedAngle(glm::vec2(1, 0), glm::vec2(0, 2)), 90, 1e-4f);
  EXPECT_NEAR(SignedAngle(glm::vec2(0, 2), glm::vec2(1, 0)), -90, 1e-4f);
}

}  // namespace InterpolationTests
}  // namespace engine
