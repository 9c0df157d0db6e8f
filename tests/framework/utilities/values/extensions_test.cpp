/*
 * Checks small helper functions for time text, rounding, easing, random draws, lists, text,
 * colours, rectangles and vectors. Tests that use the ExtensionsTest fixture run with their own
 * set of engine services and a seeded random generator, so their draws repeat from run to run. The
 * other tests are plain ones that need no services. Many expected values sit on an edge, such as a
 * half, an empty list, NaN or a factor beyond 1, because that is where a changed helper would
 * differ first.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <numeric>
#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "framework/base/text_extensions.h"
#include "framework/time/time_text.h"
#include "framework/utilities/maths/colour_extensions.h"
#include "framework/utilities/maths/mathf_helper.h"
#include "framework/utilities/maths/number_extensions.h"
#include "framework/utilities/maths/rect_extensions.h"
#include "framework/utilities/maths/vector_extensions.h"
#include "framework/utilities/scene/layer_extensions.h"
#include "framework/utilities/values/list_extensions.h"

namespace Brumbold {
namespace ExtensionsTests {

using engine::Colour;
using engine::Rectangle;

class ExtensionsTest : public testing::Test {
 protected:
  // The body runs after both members below are constructed, so the service lookup already finds
  // the scope in place.
  ExtensionsTest() { engine::GetService<engine::Random>().SetSeed(1); }

 private:
  // Must be declared before scope_, which refers to it. Members are constructed in this order and
  // destroyed in reverse, so the scope ends first.
  engine::Services services_;
  engine::ServicesScope scope_{services_};
};

TEST_F(ExtensionsTest, ConvertToTimeLeavesOutEmptyParts) {
  // Seconds have two digits, but minutes are not padded, and minutes of zero are left out even
  // after hours. Hours do not turn into days: 90061 is 25 * 3600 + 60 + 1.
  const std::map<int, std::string> cases = {
      {0, "00s"},       {59, "59s"},         {60, "1m 00s"},        {3599, "59m 59s"},
      {3600, "1h 00s"}, {3725, "1h 2m 05s"}, {90061, "25h 1m 01s"}, {-5, "-05s"},
  };
  for (const auto& [seconds, text] : cases) {
    EXPECT_EQ(ExtensionMethods::ConvertToTime(seconds), text);
  }
}

TEST_F(ExtensionsTest, RoundsHalvesToTheNearestEvenNumber) {
  struct Case {
    float value;
    int digits;
    float expected;
  };
  // In single precision, 100 * 1.005 is exactly 100.5, and 100 * 2.675 is exactly 267.5.
  for (const Case& each :
       {Case{2.5f, 0, 2}, Case{3.5f, 0, 4}, Case{-2.5f, 0, -2}, Case{0.125f, 2, 0.12f},
        Case{1.005f, 2, 1}, Case{2.675f, 2, 2.68f}, Case{1250, -2, 1200}}) {
    // Negative digits round to the left of the decimal point: 1250 with -2 digits is 12.5
    // hundreds, which becomes 12 hundreds.
    EXPECT_FLOAT_EQ(ExtensionMethods::Round(each.value, each.digits), each.expected) << each.value;
  }
}

TEST_F(ExtensionsTest, RoundToReturnsMultiplesOfTheStep) {
  // 5 and 15 are halfway between two multiples of 10, so they become the even multiple.
  EXPECT_EQ(ExtensionMethods::RoundTo({5, 15, -7.4f}, 10), glm::vec3(0, 20, -10));
  // A step of zero is rejected even for a zero vector.
  EXPECT_THROW(ExtensionMethods::RoundTo({}, 0), engine::ArgumentError);
}

TEST_F(ExtensionsTest, EasingFunctionsFollowQuadraticCurves) {
  // The values in this test are sums and products of powers of two, which a float holds exactly,
  // so no tolerance is needed.
  EXPECT_EQ(ExtensionMethods::EaseInOut(0), 0);
  EXPECT_EQ(ExtensionMethods::EaseInOut(1), 1);
  EXPECT_EQ(ExtensionMethods::EaseOut(0.5f), 1 - 0.5f * 0.5f);
  EXPECT_EQ(ExtensionMethods::Spike(0), 0);
  EXPECT_EQ(ExtensionMethods::Spike(0.5f), 1);
  // Halfway between the peak and the end.
  EXPECT_EQ(ExtensionMethods::Spike(0.75f), 0.5f * 0.5f);
  EXPECT_EQ(ExtensionMethods::Spike(1), 0);
}

TEST_F(ExtensionsTest, RandomNumbersStayWithinTheirLimits) {
  engine::Random generator(1);
  for (int draw = 0; draw < 200; ++draw) {
    // The upper limit is excluded, and the numbers have one decimal place.
    constexpr int decimalPlaces = 1;
    const float number = ExtensionMethods::Next(generator, 0.5f, 0.7f, decimalPlaces);
    // The comparison is exact, so a result must be the same float as the literal, not merely close
    // to it.
    EXPECT_TRUE(number == 0.5f || number == 0.6f) << number;
  }
}

TEST_F(ExtensionsTest, CellsMoveRandomlyInTwoDimensions) {
  constexpr int min = 0;
  constexpr int max = 2;
  constexpr int z = 5;
  for (int draw = 0; draw < 200; ++draw) {
    // Adds a random number from `min` to `max` - 1 to x and to y, and always adds `z`.
    const glm::ivec3 cell = ExtensionMethods::Random(glm::ivec3(10, 10, 10), min, max, z);
    EXPECT_TRUE(cell.x == 10 || cell.x == 11) << cell.x;
    EXPECT_TRUE(cell.y == 10 || cell.y == 11) << cell.y;
    EXPECT_EQ(cell.z, 10 + z);
  }
}

TEST_F(ExtensionsTest, ToLayerReturnsTheHighestLayer) {
  // The mask with bits 3 and 9 gives 9. A mask with just the sign bit gives -1, like an empty one.
  const std::map<std::int32_t, int> cases = {
      {0, -1}, {1, 0}, {1 << 3 | 1 << 9, 9}, {std::numeric_limits<std::int32_t>::min(), -1}};
  for (const auto& [mask, layer] : cases) {
    EXPECT_EQ(ExtensionMethods::ToLayer(mask), layer);
  }
}

TEST_F(ExtensionsTest, ShuffleKeepsAllElementsAndIsUnbiased) {
  std::vector<int> sums(5);
  for (int round = 0; round < 500; ++round) {
    std::vector<int> list(5);
    std::iota(list.begin(), list.end(), 0);
    ExtensionMethods::Shuffle(list);
    for (std::size_t place = 0; place < list.size(); ++place) {
      // This must happen before the list is sorted below. Without any shuffling, the sums would be
      // 0, 500, 1000, 1500 and 2000.
      sums[place] += list[place];
    }
    std::sort(list.begin(), list.end());
    // The parentheses keep the macro from splitting the braced list at its commas.
    ASSERT_EQ(list, (std::vector<int>{0, 1, 2, 3, 4}));
  }
  // The elements are 2 on average, so each sum of 500 elements is about 1000. The standard
  // deviation is about 32.
  for (const int sum : sums) {
    // The tolerance is almost eight standard deviations, so chance alone hardly ever exceeds it,
    // whatever the seed.
    EXPECT_NEAR(sum, 1000, 250);
  }
}

TEST_F(ExtensionsTest, EmptyListsHaveDefaultValuesAsElements) {
  const std::vector<std::string> empty;
  EXPECT_EQ(ExtensionMethods::Last(empty), "");
  EXPECT_EQ(ExtensionMethods::Random(empty), "");
  // The limit of 3 goes beyond the end of the list, which must not lead to an access.
  EXPECT_EQ(ExtensionMethods::Random(empty, 3), "");
}

TEST_F(ExtensionsTest, ListFunctionsFindAndChooseElements) {
  const std::vector<std::string> list = {"a", "b", "a"};
  EXPECT_EQ(ExtensionMethods::Last(list), "a");
  EXPECT_EQ(ExtensionMethods::Random(list, 1), "a") << "Only the first element can be chosen.";
  EXPECT_TRUE(ExtensionMethods::Contains(list, ExtensionMethods::Random(list)));
  EXPECT_EQ(ExtensionMethods::IndexOf(list, "b"), 1);
  EXPECT_EQ(ExtensionMethods::IndexOf(list, "c"), -1);
  EXPECT_EQ(ExtensionMethods::SafeConcat(list, {"c"}).size(), list.size() + 1);
}

TEST_F(ExtensionsTest, TextFunctionsKeepCharactersWhole) {
  // In UTF-8, "é" has two bytes and "€" has three. Changing or drawing single bytes would tear
  // them apart.
  EXPECT_EQ(ExtensionMethods::FirstUpper("élan vital"), "Élan vital");
  EXPECT_EQ(ExtensionMethods::FirstUpper(""), "");
  for (int draw = 0; draw < 50; ++draw) {
    const std::string character = ExtensionMethods::Random("é€");
    EXPECT_TRUE(character == "é" || character == "€") << character;
  }
}

TEST_F(ExtensionsTest, ColourBlendingKeepsTheBaseAlpha) {
  const Colour base{0.8f, 0.4f, 0.2f, 0.5f};
  const Colour operand{0.1f, 0.2f, 0.4f, 1};
  using Mode = ExtensionMethods::ColorMode;
  // A value outside the eight modes named in the loop must still give a colour with the base
  // alpha.
  constexpr Mode unknownMode = Mode(8);
  for (const Mode mode : {Mode::Replace, Mode::Add, Mode::Subtract, Mode::Multiply, Mode::Divide,
                          Mode::Hue, Mode::Saturation, Mode::Lightness, unknownMode}) {
    // The operand's alpha is 1 and the base's is 0.5, so taking the wrong one would show.
    EXPECT_EQ(ExtensionMethods::ProcessColor(base, operand, mode).alpha, base.alpha)
        << static_cast<int>(mode);
  }
}

TEST_F(ExtensionsTest, DividesColoursOrReplacesTheirHue) {
  const Colour base{0.8f, 0.4f, 0.2f, 0.5f};
  const Colour operand{0.1f, 0.2f, 0.4f, 1};
  using enum ExtensionMethods::ColorMode;
  // The quotient is about 8, so the channel is not limited to 1.
  EXPECT_FLOAT_EQ(ExtensionMethods::ProcessColor(base, operand, Divide).red, 0.8f / 0.1f);
  // With the operand's hue, blue becomes the strongest channel, and red the weakest.
  const Colour hue = ExtensionMethods::ProcessColor(base, operand, Hue);
  // Changing the hue keeps the base's largest and smallest channel values, 0.8 and 0.2, and moves
  // them to other channels.
  EXPECT_FLOAT_EQ(hue.blue, 0.8f);
  EXPECT_FLOAT_EQ(hue.red, 0.2f);
}

TEST_F(ExtensionsTest, SetHueReturnsAnOpaqueColour) {
  // Unlike ProcessColor, this drops the alpha of 0.5.
  EXPECT_EQ(ExtensionMethods::SetHue({0.8f, 0.4f, 0.2f, 0.5f}, 0.5f).alpha, 1);
}

TEST_F(ExtensionsTest, MixGivesEachColourTheSameWeight) {
  const Colour base{0, 0.4f, 0, 1};
  const Colour operand{0, 0.2f, 0, 1};
  // The base counts as one colour of three, which gives about 0.267. Blending by halves, one after
  // the other, would give 0.25.
  EXPECT_FLOAT_EQ(ExtensionMethods::Mix(base, {operand, operand}).green, (0.4f + 0.2f + 0.2f) / 3);
}

TEST(RectExtensionsTest, CombinesAndMovesRectangles) {
  const Rectangle square{0, 0, 10, 10};
  // The numbers are x, y, width and height. The second rectangle reaches to 25 in both directions.
  EXPECT_EQ(RectExtensions::Union(square, {20, 5, 5, 20}), (Rectangle{0, 0, 25, 25}));
  // The y range grows from 0..1 to -2..1, so the height becomes 3.
  EXPECT_EQ(RectExtensions::AddPoint({0, 0, 1, 1}, {3, -2}), (Rectangle{0, -2, 3, 3}));
  EXPECT_EQ(RectExtensions::Offset(square, {3, -2}), (Rectangle{3, -2, 10, 10}));
  // A width of -4 from x = 10 covers 6 to 10, so x moves to the left edge.
  EXPECT_EQ(RectExtensions::NonInverted({10, 0, -4, 5}), (Rectangle{6, 0, 4, 5}));
}

TEST(RectExtensionsTest, LerpStopsAtTheSecondRectangle) {
  const Rectangle from{0, 0, 10, 10};
  const Rectangle to{10, 10, 10, 10};
  EXPECT_EQ(RectHelper::Lerp(from, to, 0.5f), (Rectangle{5, 5, 10, 10}));
  EXPECT_EQ(RectHelper::Lerp(from, to, 2), to);
}

TEST(RectExtensionsTest, RectanglesThatTouchIntersect) {
  const Rectangle square{0, 0, 10, 10};
  Rectangle intersection;
  EXPECT_TRUE(RectExtensions::Intersect(square, {10, 0, 5, 5}, intersection));
  // The shared edge at x = 10 has no width, but still counts as an intersection.
  EXPECT_EQ(intersection, (Rectangle{10, 0, 0, 5}));
  // With a gap between the rectangles, the size becomes negative.
  EXPECT_FALSE(RectExtensions::Intersect(square, {11, 0, 5, 5}, intersection));
  // The left edge is the larger one, 11, and the right edge the smaller one, 10. The output is
  // written even when the result is false.
  EXPECT_EQ(intersection, (Rectangle{11, 0, -1, 5}));
}

TEST(MathfHelperTest, MinAndMaxReturnTheSecondOperandForNan) {
  const double none = std::numeric_limits<double>::quiet_NaN();
  // Comparisons with NaN are false, so the order of the operands decides the result.
  EXPECT_EQ(Helper::MathfHelper::Max(none, 1.0), 1);
  EXPECT_TRUE(std::isnan(Helper::MathfHelper::Min(1.0, none)));
  EXPECT_TRUE(std::isnan(Helper::MathfHelper::Clamp01(none)));
}

TEST(MathfHelperTest, LerpStopsAtTheSecondNumber) {
  EXPECT_EQ(Helper::MathfHelper::Lerp(10, 20, 0.25), 12.5);
  // A factor of 7 acts like 1.
  EXPECT_EQ(Helper::MathfHelper::Lerp(10, 20, 7), 20);
}

TEST(Vector3ExtensionsTest, InverseLerpProjectsOntoTheLine) {
  // The offset of 5 in y is perpendicular to the line and has no effect: 1 / 2 is 0.5.
  EXPECT_EQ(Vector3Extensions::InverseLerp({0, 0, 0}, {2, 0, 0}, {1, 5, 0}), 0.5f);
  // The result is not limited to the range from 0 to 1, unlike the factor of Lerp.
  EXPECT_EQ(Vector3Extensions::InverseLerp({0, 0, 0}, {2, 0, 0}, {-2, 0, 0}), -1);
}

TEST(Vector3ExtensionsTest, ApproximatelyIgnoresRoundingErrors) {
  // This literal becomes the next float above 1, the smallest possible difference there.
  EXPECT_TRUE(Vector3Extensions::Approximately({1, 2, 3}, {1.0000001f, 2, 3}));
  EXPECT_FALSE(Vector3Extensions::Approximately({1, 2, 3}, {1, 2, 3.001f}));
}

}  // namespace ExtensionsTests
}  // namespace Brumbold
