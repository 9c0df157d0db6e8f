#include <gtest/gtest.h>

#include <type_traits>

#include "engine/base/services.h"
#include "framework/utilities/maths/fixed_point.h"
#include "framework/utilities/maths/moving_average.h"
#include "framework/utilities/maths/newtonian_motion.h"

namespace Brumbold::Maths {
namespace MotionAndNumbersTests {

// Stores numbers in units of 1/256.
using Bits8 = std::integral_constant<int, 8>;

TEST(FixedPointTest, TruncatesAndWrapsAround) {
  const struct {
    double number;
    int stored;
    double readBack;
  } rows[] = {
      {1.5, 384, 1.5},
      {0.999, 255, 255.0 / 256},
      {-0.999, -255, -255.0 / 256},
      // 130 * 256 doesn't fit into 16 bits.
      {130, 130 * 256 - 65536, 130 - 256},
  };
  for (const auto& row : rows) {
    const FixedPoint16<Bits8> fromDouble(row.number);
    const FixedPoint16<Bits8> fromFloat(static_cast<float>(row.number));
    EXPECT_EQ(fromDouble.GetValue(), row.stored);
    EXPECT_EQ(fromFloat.GetValue(), row.stored);
    EXPECT_EQ(fromDouble.ToDouble(), row.readBack);
    EXPECT_EQ(fromDouble.ToFloat(), row.readBack);
  }
}

TEST(FixedPointTest, ClampsToTheRangeOf32Bits) {
  using WholeNumber = FixedPoint32<std::integral_constant<int, 0>>;
  EXPECT_EQ(WholeNumber(2.9).GetValue(), 2);
  EXPECT_EQ(WholeNumber(1e20f).GetValue(), std::numeric_limits<std::int32_t>::max());
}

TEST(FixedPointTest, FormatsThreeDecimalPlaces) {
  engine::Services services;
  engine::ServicesScope scope(services);
  EXPECT_EQ(FixedPoint32<Bits8>(1234.5).ToString(), "1,234.500");
}

TEST(NewtonianMotionTest, CalculatesTheInitialVelocity) {
  constexpr float distance = 10;
  constexpr float gravity = -9.81f;
  constexpr float time = 2;
  // 5 per second for the distance, and 9.81 to make up for gravity.
  EXPECT_FLOAT_EQ(NewtonianMotion::CalculateInitialVelocity(distance, gravity, time), 14.81f);
}

TEST(NewtonianMotionTest, CannotCalculateTheTimeOfAnAcceleratedMotion) {
  constexpr float acceleration = 1;
  EXPECT_THROW(NewtonianMotion::CalculateTime(1, 1, acceleration), engine::NotImplementedError);
}

TEST(NewtonianMotionTest, MovesInFixedSteps) {
  // The arguments are a position, a velocity, an acceleration and the time.
  // Each step takes 0.1 seconds. The time is rounded up to whole steps, and there is at least one.
  const struct {
    float time;
    float x;
  } rows[] = {
      {0, 0.1f},
      {0.05f, 0.1f},
      {0.1f, 0.1f},
      {0.25f, 0.3f},
      // Because of rounding errors, this takes four steps instead of three.
      {0.3f, 0.4f},
  };
  for (const auto& row : rows) {
    EXPECT_FLOAT_EQ(
        NewtonianMotion::CalculateFinalPosition({0, 0, 0}, {1, 0, 0}, {0, 0, 0}, row.time).x,
        row.x);
  }
  // The first of these two steps begins at rest, the second with a velocity of -1.
  EXPECT_FLOAT_EQ(
      NewtonianMotion::CalculateFinalPosition({0, 0, 0}, {0, 0, 0}, {0, -10, 0}, 0.2f).y, -0.1f);
}

TEST(NewtonianMotionTest, FinishesForVeryLongTimes) {
  const auto getPosition = [](float time) {
    return NewtonianMotion::CalculateFinalPosition({0, 0, 0}, {3, 0, 0}, {0, -2, 0}, time);
  };
  // The exact formulas are x = 3t and y = -t².
  EXPECT_NEAR(getPosition(1200).x / (3.0f * 1200.0f), 1, 1e-3);
  EXPECT_NEAR(getPosition(1200).y / (-1200.0f * 1200.0f), 1, 1e-3);
  // Calculating every single step would take forever for the longest of these times.
  for (float time = 1001; time < 1e37f; time *= 1.7f) {
    EXPECT_NEAR(getPosition(time).x / time, 3, 1e-2) << time;
  }
}

TEST(MovingAverageTest, AveragesOnlyTheLastValues) {
  constexpr int period = 3;
  constexpr double initialValue = 0;
  MovingAverage average(period, initialValue);
  EXPECT_EQ(average.AddValue(3), (0 + 0 + 3) / 3.0);
  EXPECT_EQ(average.AddValue(6), (0 + 3 + 6) / 3.0);
  EXPECT_EQ(average.AddValue(9), (3 + 6 + 9) / 3.0);
  EXPECT_EQ(average.AddValue(12), (6 + 9 + 12) / 3.0);
  EXPECT_EQ(MovingAverage(4, 2).AddValue(6), (2 + 2 + 2 + 6) / 4.0);
}

TEST(MovingAverageTest, NeedsAPositivePeriod) {
  EXPECT_THROW(MovingAverage(0, 1), engine::ArgumentOutOfRangeError);
  EXPECT_THROW(MovingAverage(-1, 1), engine::ArgumentOutOfRangeError);
}

}  // namespace MotionAndNumbersTests
}  // namespace Brumbold::Maths
