#include "engine/maths/rotation.h"

#include <gtest/gtest.h>

#include <glm/geometric.hpp>

namespace engine {
namespace RotationTests {

void ExpectNear(const glm::vec3& actual, const glm::vec3& expected, float tolerance = 1e-5f) {
  EXPECT_LT(glm::distance(actual, expected), tolerance)
      << actual.x << " " << actual.y << " " << actual.z << " instead of " << expected.x << " "
      << expected.y << " " << expected.z;
}

TEST(RotationTest, EulerAnglesTurnAboutZThenXThenY) {
  ExpectNear(RotationFromEuler({0, 90, 0}) * forwardAxis, rightAxis);
  ExpectNear(RotationFromEuler({90, 0, 0}) * forwardAxis, -upAxis);
  ExpectNear(RotationFromEuler({0, 0, 90}) * rightAxis, upAxis);
  ExpectNear(RotationFromEuler({90, 90, 90}) * rightAxis, rightAxis);
  ExpectNear(RotationFromEuler({90, 90, 0}) * rightAxis, -forwardAxis);
}

TEST(RotationTest, EulerAnglesRoundTripWithinOneTurn) {
  // The angles that are given, and those that must come back.
  const glm::vec3 cases[][2] = {
      {{0, 0, 0}, {0, 0, 0}},
      {{45, 45, 0}, {45, 45, 0}},
      {{-30, -10, -350}, {330, 350, 10}},
      {{89.9f, 120, 200}, {89.9f, 120, 200}},
      {{100, 0, 0}, {80, 180, 180}},
      {{0, 180, 0}, {0, 180, 0}},
      // If the first angle is 90 or -90 degrees (gimbal lock), only the sum or the difference of
      // the other two angles is known.
      {{90, 30, 0}, {90, 30, 0}},
      {{90, 30, 20}, {90, 10, 0}},
      {{-90, 30, 20}, {270, 50, 0}},
  };
  for (const auto& [given, expected] : cases) {
    ExpectNear(EulerFromRotation(RotationFromEuler(given)), expected, 1e-3f);
  }
}

// After a turn about one axis, rounding must not make another angle almost 360 degrees.
TEST(RotationTest, RoundingDoesNotTurnZeroInto360Degrees) {
  for (int degrees = 0; degrees < 360; ++degrees) {
    const float turn = static_cast<float>(degrees);
    const glm::vec3 angles =
        EulerFromRotation(LookRotation(RotationFromEuler({0, turn, 0}) * forwardAxis));
    ExpectNear(angles, {0, turn, 0}, 1e-3f);
  }
}

TEST(RotationTest, LookRotationStaysUprightIfPossible) {
  const glm::vec3 forward = glm::normalize(glm::vec3(1, 2, -3));
  const glm::quat rotation = LookRotation(forward * 10.0f);
  ExpectNear(GetForward(rotation), forward);
  EXPECT_NEAR(GetRight(rotation).y, 0, 1e-6f);
  EXPECT_GT(GetUp(rotation).y, 0);
}

TEST(RotationTest, LookRotationAlsoLooksStraightUpAndDown) {
  ExpectNear(GetForward(LookRotation(upAxis)), upAxis);
  ExpectNear(GetForward(LookRotation(-upAxis)), -upAxis);
  EXPECT_EQ(LookRotation(glm::vec3(0)), noRotation);
}

TEST(RotationTest, FromToRotationTakesTheShortestWay) {
  ExpectNear(FromToRotation({2, 0, 0}, {0, 0, 5}) * rightAxis, forwardAxis);
  ExpectNear(FromToRotation({2, 0, 0}, {0, 0, 5}) * upAxis, upAxis);
  for (const glm::vec3& axis : {rightAxis, upAxis, forwardAxis, glm::vec3(1, 1, 1)}) {
    ExpectNear(FromToRotation(axis, -axis) * axis, -axis);
  }
  EXPECT_EQ(FromToRotation({0, 0, 0}, rightAxis), noRotation);
}

TEST(RotationTest, SlerpTakesTheShorterWayAtConstantSpeed) {
  // The shorter way from 10 to 350 degrees is 20 degrees long and leads through 0.
  const glm::quat from = AngleAxis(10, upAxis);
  const glm::quat to = AngleAxis(350, upAxis);
  EXPECT_NEAR(AngleBetween(from, to), 20, 1e-3f);
  EXPECT_NEAR(AngleBetween(from, Slerp(from, to, 0.25f)), 5, 1e-3f);
  EXPECT_NEAR(AngleBetween(to, Slerp(from, to, 7)), 0, 1e-3f) << "Slerp clamps the fraction.";
  EXPECT_NEAR(AngleBetween(to, SlerpUnclamped(from, to, 2)), 20, 1e-3f);
}

}  // namespace RotationTests
}  // namespace engine
