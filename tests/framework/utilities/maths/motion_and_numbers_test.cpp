#include <gtest/gtest.h>

#include <type_traits>

#include "engine/base/services.h"
#include "framework/utilities/maths/fixed_point.h"
#include "framework/utilities/maths/moving_average.h"
#include "framework/utilities/maths/newtonian_motion.h"

namespace Brumbold::Maths {
namespace MotionAndNumbersTests {

using Bits8 = std::integral_constant<int, 8>;

TEST(FixedPointTest, TruncatesAndWrapsAround) {
  const struct {
    double number;
    int stored;
    double readBack;
  } rows[] = {
      {1.5, 384, 1.5}, {0.999, 255, 0.99609375}, {-0.999, -255, -0.99609375}, {130, -32256, -126}};
  for (const auto& row : rows) {
    const FixedPoint16<Bits8> fromDouble(row.number);
    const FixedPoint16<Bits8> fromFloat(static_cast<float>(row.number));
    EXPECT_EQ(fromDouble.GetValue(), row.stored);
    EXPECT_EQ(fromFloat.GetValue(), row.stored);
    EXPECT_EQ(fromDouble.ToDouble(), row.readBack);
    EXPECT_EQ(fromDouble.ToFloat(), row.readBack);
  }
  using Whole = FixedPoint32<std::integral_constant<int, 0>>;
  EXPECT_EQ(Whole(2.9).GetValue(), 2);
  EXPECT_EQ(Whole(1e20f).GetValue(), std::numeric_limits<std::int32_t>::max());
  engine::Services services;
  engine::ServicesScope scope(services);
  EXPECT_EQ(FixedPoint32<Bits8>(1234.5).ToString(), "1,234.500");
}

TEST(NewtonianMotionTest, MovesInFixedSteps) {
  EXPECT_FLOAT_EQ(NewtonianMotion::CalculateInitialVelocity(10.0f, -9.81f, 2), 14.81f);
  EXPECT_THROW(NewtonianMotion::CalculateTime(1, 1, 1), engine::NotImplementedError);
  const struct {
    float time;
    float x;
  } rows[] = {{0, 0.1f}, {0.05f, 0.1f}, {0.1f, 0.1f}, {0.25f, 0.3f}, {0.3f, 0.4f}};
  for (const auto& row : rows) {
    EXPECT_FLOAT_EQ(
        NewtonianMotion::CalculateFinalPosition({0, 0, 0}, {1, 0, 0}, {0, 0, 0}, row.time).x,
        row.x);
  }
  EXPECT_FLOAT_EQ(
      NewtonianMotion::CalculateFinalPosition({0, 0, 0}, {0, 0, 0}, {0, -10, 0}, 0.2f).y, -0.1f);
}

TEST(NewtonianMotionTest, FinishesForVeryLongTimes) {
  const auto getPlace = [](float time) {
    return NewtonianMotion::CalculateFinalPosition({0, 0, 0}, {3, 0, 0}, {0, -2, 0}, time);
  };
  // Each step moves by the velocity at its start.
  EXPECT_NEAR(getPlace(1200).x / 3600, 1, 1e-3);
  EXPECT_NEAR(getPlace(1200).y / (-1200.0f * 1200.0f), 1, 1e-3);
  for (float time = 1001; time < 1e37f; time *= 1.7f) {
    EXPECT_NEAR(getPlace(time).x / time, 3, 1e-2) << time;
  }
}

TEST(MovingAverageTest, AveragesOnlyTheLastValues) {
  MovingAverage average(3, 0);
  for (const double value : {3, 6, 9, 12}) {
    EXPECT_EQ(average.AddValue(value), value == 3 ? 1 : value - 3);
  }
  EXPECT_EQ(MovingAverage(4, 2).AddValue(6), 3);
  EXPECT_THROW(MovingAverage(0, 1), engine::ArgumentOutOfRangeError);
  EXPECT_THROW(MovingAverage(-1, 1), engine::ArgumentOutOfRangeError);
}

}  // namespace MotionAndNumbersTests
}  // namespace Brumbold::Maths
