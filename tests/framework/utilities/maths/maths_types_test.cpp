#include <gtest/gtest.h>

#include <string_view>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "framework/utilities/maths/angle.h"
#include "framework/utilities/maths/euler_angles.h"
#include "framework/utilities/maths/hermite_spline.h"
#include "framework/utilities/maths/normal.h"

namespace Brumbold::Maths {
namespace MathsTypesTests {

TEST(AngleTest, ConvertsDegreesWithoutLoss) {
  EXPECT_EQ(Angle::FromDegrees(180).ToDegrees(), 180);
  EXPECT_EQ(Angle::FromDegrees(90), Angle::degrees90);
}

TEST(AngleTest, FormatsAnglesInDegrees) {
  engine::Services services;
  engine::ServicesScope scope(services);
  EXPECT_EQ(Angle::FromDegrees(1234.56f).ToString(), "1,234.6°");
  EXPECT_EQ(EulerAngles::FromDegrees(90, 0, 45).ToString(), "{90.0°, 0.0°, 45.0°}");
}

TEST(AngleTest, InterpolatesAngles) {
  const Angle end = Angle::FromRadians(2);
  EXPECT_EQ(Angle::Lerp(Angle::zero, end, 1.5f), end) << "Lerp must not go beyond the end.";
  EXPECT_EQ(Angle::LerpUnclamped(Angle::zero, end, 1.5f), Angle::FromRadians(1.5f * 2));
}

TEST(AngleTest, DividesByAUnitAndClampsOnRequest) {
  constexpr bool clamp = true;
  EXPECT_EQ(Angle::degrees180.Normalise(Angle::degrees90, clamp), 1);
  EXPECT_EQ(Angle::degrees180.Normalise(Angle::degrees90, !clamp), 2);
}

TEST(AngleTest, TheAngleBetweenEqualDirectionsIsZero) {
  // Try many directions, because rounding errors in only a few of them could give NaN.
  for (int index = 0; index < 200; ++index) {
    const Normal normal =
        Normal::FromNonNormalisedVector(1, 0.37f * static_cast<float>(index), -0.81f);
    EXPECT_LT(Angle::CalculateAngleBetween(normal, normal).ToRadians(), 1e-3f);
  }
}

TEST(AngleTest, MeasuresTheAngleBetweenVectorsOfAnyLength) {
  EXPECT_FLOAT_EQ(Angle::CalculateAngleBetween({1, 0, 1}, {1, 0}).ToDegrees(), 45);
}

TEST(NormalTest, IsAUnitVectorOrZero) {
  EXPECT_EQ(Normal::FromNormalisedVector(0, 0, 0.9995f).ToVector3(), glm::vec3(0, 0, 1));
  EXPECT_EQ(Normal::FromNonNormalisedVector(1e-6f, 0, 0).ToVector3(), glm::vec3(0))
      << "This vector is too short to have a direction.";
  EXPECT_EQ(Normal::Cross(Normal::up, Normal::down).ToVector3(), glm::vec3(0))
      << "Parallel vectors have no cross product.";
}

TEST(NormalTest, ThrowsForAVectorWithTheWrongLength) {
  try {
    Normal::FromNormalisedVector(0, 0, 0.99f);
    FAIL();
  } catch (const engine::ArgumentOutOfRangeError& error) {
    // The square of 0.99 is 0.9801, followed by more digits because of rounding errors.
    EXPECT_TRUE(std::string_view(error.what())
                    .starts_with("vector is non-normalised. magnitudeSquared=0.9801"))
        << error.what();
  }
}

TEST(NormalTest, ComparesWithATolerance) {
  const Normal normal = Normal::FromNonNormalisedVector(1, 0, 0);
  EXPECT_EQ(normal, Normal::FromNonNormalisedVector(1, 1e-6f, 0));
  EXPECT_NE(normal, Normal::FromNonNormalisedVector(1, 1e-4f, 0));
}

TEST(NormalTest, InterpolatesDirections) {
  EXPECT_EQ(Normal::Slerp(Normal::right, Normal::up, 0.5f),
            Normal::FromNonNormalisedVector(1, 1, 0));
  EXPECT_EQ(Normal::SlerpUnclamped(Normal::right, Normal::up, 2), Normal::left);
  // There are many ways to turn from up to down, but all are at a right angle to both halfway.
  const Normal halfway = Normal::Slerp(Normal::up, Normal::down, 0.5f);
  EXPECT_FLOAT_EQ(Normal::AngleBetween(Normal::up, halfway).ToDegrees(), 90);
}

TEST(NormalTest, ProjectsDirectionsOnAPlane) {
  EXPECT_EQ(Normal::ProjectOnPlane(Normal::FromNonNormalisedVector(1, 5, 0), Normal::up),
            Normal::right);
}

TEST(NormalTest, AQuarterTurnAroundTheVerticalAxisFacesRight) {
  EXPECT_EQ(QuaternionExtensions::GetForward(EulerAngles::FromDegrees(0, 90, 0).ToQuaternion()),
            Normal::right);
}

TEST(NormalTest, FormatsOneDecimalPlace) {
  EXPECT_EQ(Normal::up.ToString(), "(0.0, 1.0, 0.0)");
}

TEST(HermiteSplineTest, MeasuresItsLengthInTheGivenOrderOfTheNodes) {
  const glm::vec3 noGradient(0);
  const HermiteSpline3::Node first{{0, 0, 0}, noGradient, 0};
  const HermiteSpline3::Node middle{{0, 10, 0}, noGradient, 0.5f};
  const HermiteSpline3::Node last{{10, 0, 0}, noGradient, 1};
  // From (10, 0) to (0, 0), then to (0, 10).
  EXPECT_EQ(HermiteSpline3({last, first, middle}).GetLength(), 10 + 10);
}

TEST(HermiteSplineTest, InterpolatesWithinTheCorrectSegment) {
  const HermiteSpline3::Node first{{0, 0, 0}, {0, 0, 0}, 0};
  const HermiteSpline3::Node middle{{0, 10, 0}, {0, 0, 1}, 0.5f};
  const HermiteSpline3::Node last{{10, 0, 0}, {0, 0, 3}, 1};
  const HermiteSpline3 spline({last, first, middle});
  EXPECT_EQ(spline.CalculateValue(middle.normalisedTime), middle.value);
  EXPECT_EQ(spline.CalculateValue(last.normalisedTime), last.value);
  EXPECT_EQ(spline.CalculateGradient(0.75f), (middle.gradient + last.gradient) / 2.0f);
}

TEST(HermiteSplineTest, ContinuesTheLastSegmentBeyondTheEnd) {
  const HermiteSpline3::Node first{{0, 0, 0}, {0, 0, 0}, 0};
  const HermiteSpline3::Node middle{{0, 10, 0}, {0, 0, 1}, 0.5f};
  const HermiteSpline3::Node last{{10, 0, 0}, {0, 0, 3}, 1};
  const HermiteSpline3 spline({first, middle, last});
  // The last segment begins at the time 0.5 and takes 0.5, so the time 1.5 is t = 2 on its curve.
  // For this t, the weights of a cubic Hermite curve are 5, 2, -4 and 4.
  EXPECT_EQ(spline.CalculateValue(1.5f), 5.0f * middle.value + 2.0f * middle.gradient -
                                             4.0f * last.value + 4.0f * last.gradient);
  EXPECT_EQ(spline.CalculateGradient(1.5f), last.gradient)
      << "The gradient must stay constant after the last node.";
}

TEST(HermiteSplineTest, ExtrapolatesBeyondItsNodes) {
  // The x coordinate is 3t² - 2t³, where t is 0 at the time 0.4 and 1 at the time 0.6. This is
  // positive before the first node, and negative long after the last.
  const HermiteSpline3 spline({{{0, 0, 0}, {}, 0.4f}, {{1, 0, 0}, {}, 0.6f}});
  EXPECT_EQ(spline.CalculateValue(0.4f), glm::vec3(0));
  EXPECT_GT(spline.CalculateValue(0.3f).x, 0);
  EXPECT_LT(spline.CalculateValue(0.9f).x, 0);
}

TEST(HermiteSplineTest, NeedsAtLeastTwoNodes) {
  EXPECT_THROW(HermiteSpline3(std::vector<HermiteSpline3::Node>(1)).CalculateValue(0.5f),
               engine::InvalidOperationError);
}

}  // namespace MathsTypesTests
}  // namespace Brumbold::Maths
