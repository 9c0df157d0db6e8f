#include "engine/base/random.h"

#include <gtest/gtest.h>

#include <limits>
#include <set>

namespace engine {
namespace RandomTests {

TEST(Random, SameSeedGivesTheSameNumbers) {
  Random first(42);
  Random second(7);
  second.SetSeed(42);
  for (int draw = 0; draw < 10; ++draw) {
    EXPECT_EQ(first.Range(0, 1 << 30), second.Range(0, 1 << 30));
  }
}

// Recorded runs rely on this. The expected values follow from the first two numbers that the C++
// standard defines for std::mt19937_64 with the seed 1. They are 0.1339 and 0.1364 of its range.
TEST(Random, NumbersAreTheSameOnEveryMachine) {
  Random random(1);
  EXPECT_EQ(random.Range(0, 1000), 133);
  EXPECT_FLOAT_EQ(random.GetValue(), 0.13640703f);
}

TEST(Random, IntegerRangesExcludeTheSecondLimit) {
  Random random(1);
  // Draws so many numbers that each possible one of a small range appears.
  const auto draw = [&random](int from, int to) {
    std::set<int> drawn;
    for (int count = 0; count < 200; ++count) {
      drawn.insert(random.Range(from, to));
    }
    return drawn;
  };
  EXPECT_EQ(draw(-1, 3), (std::set<int>{-1, 0, 1, 2}));
  EXPECT_EQ(draw(3, 0), (std::set<int>{1, 2, 3})) << "The second limit may be the lower one.";
  EXPECT_EQ(draw(5, 5), std::set<int>{5}) << "A range with equal limits contains their value.";

  // The size of the largest range does not fit into an int.
  const std::set<int> all = draw(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
  EXPECT_LT(*all.begin(), -1'000'000'000);
  EXPECT_GT(*all.rbegin(), 1'000'000'000);
}

TEST(Random, FloatsCoverTheirWholeRange) {
  Random random(1);
  float lowest = 10;
  float highest = -10;
  double sum = 0;
  constexpr int count = 10000;
  for (int draw = 0; draw < count; ++draw) {
    const float value = random.Range(-2.0f, 6.0f);
    lowest = std::min(lowest, value);
    highest = std::max(highest, value);
    sum += value;
  }
  EXPECT_GE(lowest, -2);
  EXPECT_LE(highest, 6);
  EXPECT_NEAR(lowest, -2, 0.05);
  EXPECT_NEAR(highest, 6, 0.05);
  const double average = sum / count;
  EXPECT_NEAR(average, (-2 + 6) / 2, 0.1);
}

}  // namespace RandomTests
}  // namespace engine
