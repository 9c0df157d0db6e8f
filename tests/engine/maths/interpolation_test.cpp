#include "engine/maths/interpolation.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/animation/animation_curve.h"
#include "engine/maths/vectors.h"

namespace engine {
namespace InterpolationTests {

TEST(InterpolationTest, ClampsToBothEnds) {
  EXPECT_EQ(Lerp(10.0f, 20.0f, -1), 10);
  EXPECT_EQ(Lerp(10.0f, 20.0f, 7), 20);
  EXPECT_EQ(InverseLerp(20, 10, 12.5f), 0.75f);
  EXPECT_EQ(InverseLerp(3, 3, 5), 0);
  EXPECT_EQ(SmoothStep(0, 2, 0.25f), 0.3125f);
  EXPECT_EQ(MoveTowards(0, -5, 2), -2);
  EXPECT_EQ(MoveTowards(0, -5, 6), -5);
}

TEST(InterpolationTest, RepeatAndDeltaAngleWrapAround) {
  EXPECT_EQ(Repeat(7, 3), 1);
  EXPECT_EQ(Repeat(-1, 3), 2);
  EXPECT_EQ(Repeat(-1e-20f, 3), 0);
  EXPECT_EQ(DeltaAngle(350, 10), 20);
  EXPECT_EQ(DeltaAngle(10, 350), -20);
  EXPECT_EQ(DeltaAngle(0, -180), 180);
}

TEST(InterpolationTest, ApproximatelyAllowsForRounding) {
  EXPECT_TRUE(Approximately(1, 1.0000001f));
  EXPECT_TRUE(Approximately(1e9f, 1.0000005e9f));
  EXPECT_FALSE(Approximately(1, 1.00001f));
  EXPECT_FALSE(Approximately(0, 1e-30f));
  EXPECT_TRUE(Approximately(0, 7 * std::numeric_limits<float>::denorm_min()));
}

// The frame rate must not change the result, and the value must not overshoot its target.
TEST(InterpolationTest, SmoothDampIsIndependentOfTheFrameRate) {
  const auto positionAfterOneSmoothingTime = [](int steps) {
    glm::vec2 position(0);
    glm::vec2 velocity(0);
    for (int step = 0; step < steps; ++step) {
      position = SmoothDamp(position, {100, -50}, velocity, 0.25f, 0.25f / steps);
    }
    return position;
  };
  const glm::vec2 once = positionAfterOneSmoothingTime(1);
  const glm::vec2 often = positionAfterOneSmoothingTime(60);
  EXPECT_NEAR(once.x, 59.4f, 0.1f);
  EXPECT_NEAR(often.x, once.x, 0.01f);
  EXPECT_NEAR(often.y, -0.5f * once.x, 0.01f);

  glm::vec2 velocity(1e4f, 0);
  EXPECT_EQ(SmoothDamp({0, 0}, {1, 0}, velocity, 0.25f, 0.1f), glm::vec2(1, 0));
  EXPECT_EQ(velocity, glm::vec2(0));
}

TEST(AnimationCurveTest, PassesThroughItsKeys) {
  const AnimationCurve ease = AnimationCurve::EaseInOut(0, 0, 1, 1);
  EXPECT_FLOAT_EQ(ease.Evaluate(0.25f), 0.15625f);
  EXPECT_EQ(ease.Evaluate(-3), 0);
  EXPECT_EQ(ease.Evaluate(3), 1);

  EXPECT_FLOAT_EQ(AnimationCurve::Linear(2, 10, 6, 30).Evaluate(3), 15);
  EXPECT_EQ(AnimationCurve::Constant(4).Evaluate(9), 4);
  EXPECT_EQ(AnimationCurve().Evaluate(1), 0);

  const AnimationCurve unordered({{1, 0}, {0, 0}, {0.5f, 1}});
  EXPECT_EQ(unordered.Evaluate(0.5f), 1);
  EXPECT_FLOAT_EQ(unordered.Evaluate(0.75f), 0.5f);

  constexpr float infinity = std::numeric_limits<float>::infinity();
  const AnimationCurve steps({{0, 1, 0, infinity}, {1, 2}});
  EXPECT_EQ(steps.Evaluate(0.99f), 1);
  EXPECT_EQ(steps.Evaluate(1), 2);
}

TEST(VectorsTest, RoundingNeverMakesAnglesNaN) {
  // Rounding makes the length of this direction slightly more than 1 after normalising.
  const glm::vec3 direction(0.1f, 0.7f, 0.3f);
  for (int scale = 1; scale < 100; ++scale) {
    EXPECT_LT(AngleBetween(direction * static_cast<float>(scale), direction), 0.1f);
  }
  EXPECT_EQ(AngleBetween(glm::vec3(0), direction), 0);
  EXPECT_NEAR(SignedAngle(glm::vec2(1, 0), glm::vec2(0, 2)), 90, 1e-4f);
  EXPECT_NEAR(SignedAngle(glm::vec2(0, 2), glm::vec2(1, 0)), -90, 1e-4f);
}

}  // namespace InterpolationTests
}  // namespace engine
