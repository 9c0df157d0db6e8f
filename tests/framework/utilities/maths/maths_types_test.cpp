#include <gtest/gtest.h>

#include <glm/geometric.hpp>
#include <string>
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

TEST(AngleTest, InterpolatesAndNormalisesAngles) {
  const Angle two = Angle::FromRadians(2);
  EXPECT_EQ(Angle::Lerp(Angle::zero, two, 1.5f), two);
  EXPECT_EQ(Angle::LerpUnclamped(Angle::zero, two, 1.5f), Angle::FromRadians(3));
  EXPECT_EQ(Angle::degrees180.Normalise(Angle::degrees90, true), 1);
  EXPECT_EQ(Angle::degrees180.Normalise(Angle::degrees90, false), 2);
}

TEST(AngleTest, TheAngleBetweenEqualDirectionsIsZero) {
  for (int index = 0; index < 200; ++index) {
    const Normal normal =
        Normal::FromNonNormalisedVector(1, 0.37f * static_cast<float>(index), -0.81f);
    EXPECT_LT(Angle::CalculateAngleBetween(normal, normal).ToRadians(), 1e-3f);
  }
  EXPECT_FLOAT_EQ(Angle::CalculateAngleBetween({1, 0, 1}, {1, 0}).ToDegrees(), 45);
}

TEST(NormalTest, IsAUnitVectorOrZero) {
  EXPECT_EQ(Normal::FromNonNormalisedVector(1e-6f, 0, 0).ToVector3(), glm::vec3(0));
  EXPECT_EQ(Normal::Cross(Normal::up, Normal::down).ToVector3(), glm::vec3(0));
  EXPECT_EQ(Normal::FromNormalisedVector(0, 0, 0.9995f).ToVector3(), glm::vec3(0, 0, 1));
  try {
    Normal::FromNormalisedVector(0, 0, 0.99f);
    FAIL();
  } catch (const engine::ArgumentOutOfRangeError& error) {
    EXPECT_EQ(
        std::string(error.what()).rfind("vector is non-normalised. magnitudeSquared=0.9801", 0),
        0u);
  }
}

TEST(NormalTest, ComparesWithATolerance) {
  const Normal normal = Normal::FromNonNormalisedVector(1, 0, 0);
  EXPECT_EQ(normal, Normal::FromNonNormalisedVector(1, 1e-6f, 0));
  EXPECT_NE(normal, Normal::FromNonNormalisedVector(1, 1e-4f, 0));
}

TEST(NormalTest, InterpolatesAndProjectsDirections) {
  EXPECT_EQ(Normal::Slerp(Normal::right, Normal::up, 0.5f),
            Normal::FromNonNormalisedVector(1, 1, 0));
  EXPECT_EQ(Normal::SlerpUnclamped(Normal::right, Normal::up, 2), Normal::left);
  EXPECT_FLOAT_EQ(
      Normal::AngleBetween(Normal::up, Normal::Slerp(Normal::up, Normal::down, 0.5f)).ToDegrees(),
      90);
  EXPECT_EQ(Normal::ProjectOnPlane(Normal::FromNonNormalisedVector(1, 5, 0), Normal::up),
            Normal::right);
  EXPECT_EQ(QuaternionExtensions::GetForward(EulerAngles::FromDegrees(0, 90, 0).ToQuaternion()),
            Normal::right);
  EXPECT_EQ(Normal::up.ToString(), "(0.0, 1.0, 0.0)");
}

TEST(HermiteSplineTest, InterpolatesWithinTheCorrectSegment) {
  const glm::vec3 up(0, 10, 0);
  const HermiteSpline3 spline(
      {{{10, 0, 0}, {0, 0, 3}, 1}, {{0, 0, 0}, {}, 0}, {up, {0, 0, 1}, 0.5f}});
  EXPECT_EQ(spline.GetLength(), 10 + glm::distance(glm::vec3(0), up));
  EXPECT_EQ(spline.CalculateValue(0.5f), up);
  EXPECT_EQ(spline.CalculateValue(1), glm::vec3(10, 0, 0));
  EXPECT_EQ(spline.CalculateGradient(0.75f), glm::vec3(0, 0, 2));
  // Beyond the end, the last segment's curve continues, while the gradient stays constant.
  EXPECT_EQ(spline.CalculateValue(1.5f),
            SplineHelper::Hermite::CalculateValue(up, {0, 0, 1}, {10, 0, 0}, {0, 0, 3}, 2));
  EXPECT_EQ(spline.CalculateGradient(1.5f), glm::vec3(0, 0, 3));
}

TEST(HermiteSplineTest, ExtrapolatesBeyondItsNodes) {
  const HermiteSpline3 spline({{{0, 0, 0}, {}, 0.4f}, {{1, 0, 0}, {}, 0.6f}});
  EXPECT_EQ(spline.CalculateValue(0.4f), glm::vec3(0));
  EXPECT_GT(spline.CalculateValue(0.3f).x, 0);
  EXPECT_LT(spline.CalculateValue(0.9f).x, 0);
  EXPECT_THROW(HermiteSpline3(std::vector<HermiteSpline3::Node>(1)).CalculateValue(0.5f),
               engine::InvalidOperationError);
}

}  // namespace MathsTypesTests
}  // namespace Brumbold::Maths
