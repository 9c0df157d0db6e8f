#include "engine/paths/spline_path.h"

#include <cmath>
#include <glm/gtc/constants.hpp>

#include "engine/maths/rotation.h"
#include "engine/paths/dolly_cart.h"
#include "engine/scene/transform.h"
#include "tests/application_fixture.h"

namespace engine {
namespace SplinePathTests {

class SplinePathTest : public tests::ApplicationFixture {
 protected:
  SplinePathTest() {
    StartEmptyScene();
    path_ = GetService<Scenes>().CreateObject("Path")->AddComponent<SplinePath>();
  }

  static SplinePath::Waypoint MakeCorner(const glm::vec3& position) { return {position, {}}; }
  static void ExpectNear(const glm::vec3& found, const glm::vec3& wanted, float tolerance = 1e-3f) {
    EXPECT_LT(glm::distance(found, wanted), tolerance)
        << found.x << ", " << found.y << ", " << found.z;
  }
  glm::vec3 GetPlace(float distance) const {
    return path_->GetPosition(distance, PathUnits::Distance);
  }
  glm::vec3 GetDirection(float distance) const {
    return GetForward(path_->GetOrientation(distance, PathUnits::Distance));
  }

  Ref<SplinePath> path_;
};

TEST_F(SplinePathTest, LengthsAndPlacesAreInWorldSpace) {
  // A straight path, 2.5 m forward.
  path_->SetWaypoints({{{0, 0, 0}, {0, 0, 1}}, {{0, 0, 2.5f}, {0, 0, 1}}});
  EXPECT_NEAR(path_->GetLength(), 2.5f, 1e-4f);

  // Move the path to x = 1, turn it to the right and make it twice as long.
  path_->GetTransform()->SetPosition({1, 0, 0});
  path_->GetTransform()->SetRotation(RotationFromEuler({0, 90, 0}));
  path_->GetTransform()->SetLocalScale({1, 1, 2});
  EXPECT_NEAR(path_->GetLength(), 5, 1e-4f);
  ExpectNear(GetPlace(1.5f), {1 + 1.5f, 0, 0});
  ExpectNear(path_->GetEndPosition(), {1 + 5, 0, 0});

  // Places beyond the ends count as the ends.
  ExpectNear(GetPlace(-3), {1, 0, 0});
  ExpectNear(GetPlace(100), {1 + 5, 0, 0});
  ExpectNear(GetDirection(100), rightAxis);
}

// The path is a circle with a radius of 1, so a distance along it equals the angle in radians.
class CircularPathTest : public SplinePathTest {
 protected:
  CircularPathTest() {
    // With tangents of this length, four Bézier arcs differ from a circle by less than a
    // thousandth.
    constexpr float handle = 0.5523f;
    path_->SetWaypoints({{{1, 0, 0}, {0, 0, handle}},
                         {{0, 0, 1}, {-handle, 0, 0}},
                         {{-1, 0, 0}, {0, 0, -handle}},
                         {{0, 0, -1}, {handle, 0, 0}}});
    path_->SetLooped(true);
  }
};

TEST_F(CircularPathTest, LoopAddsAnArcBackToTheStart) {
  // The path has four waypoints on a circle with a radius of 1.
  constexpr float fullCircle = glm::two_pi<float>();
  path_->SetLooped(false);
  EXPECT_NEAR(path_->GetLength(), fullCircle * 3 / 4, 5e-3f);
  EXPECT_EQ(path_->GetEnd(PathUnits::Waypoints), 3);
  path_->SetLooped(true);
  EXPECT_NEAR(path_->GetLength(), fullCircle, 5e-3f);
  EXPECT_EQ(path_->GetEnd(PathUnits::Waypoints), 4);
}

TEST_F(CircularPathTest, DistancesAreEvenAlongCurves) {
  // The last two angles are beyond the ends of the loop.
  for (const float angle : {0.3f, 2.0f, 5.9f, 7.0f, -1.0f}) {
    ExpectNear(GetPlace(angle), {std::cos(angle), 0, std::sin(angle)}, 5e-3f);
    ExpectNear(GetDirection(angle), {-std::sin(angle), 0, std::cos(angle)}, 1e-2f);
  }
}

TEST_F(CircularPathTest, PlacesCanBeGivenInWaypoints) {
  // Waypoint 5.5 is the same as 1.5, which is halfway between the second and the third.
  ExpectNear(path_->GetPosition(5.5f, PathUnits::Waypoints),
             {-std::sqrt(0.5f), 0, std::sqrt(0.5f)});
  constexpr float distance = 2.2f;
  EXPECT_NEAR(path_->ToDistance(path_->ToWaypoints(distance)), distance, 1e-4f);
}

TEST_F(SplinePathTest, PathsWithoutSegmentsAreASinglePoint) {
  EXPECT_EQ(path_->GetLength(), 0);
  ExpectNear(GetPlace(3), {0, 0, 0});

  path_->SetWaypoints({MakeCorner({0, 0, 4})});
  path_->SetLooped(true);
  ExpectNear(GetPlace(3), {0, 0, 4});
  ExpectNear(GetDirection(3), forwardAxis);
}

TEST_F(SplinePathTest, WaypointsWithoutTangentsAreCorners) {
  // 2 m forward, then 2 m to the right. The last waypoint is there twice, so the last segment has
  // no length.
  path_->SetWaypoints(
      {MakeCorner({0, 0, 0}), MakeCorner({0, 0, 2}), MakeCorner({2, 0, 2}), MakeCorner({2, 0, 2})});
  EXPECT_NEAR(path_->GetLength(), 2 + 2, 1e-4f);
  ExpectNear(GetPlace(3), {1, 0, 2});
  ExpectNear(GetDirection(0), forwardAxis);
  ExpectNear(GetDirection(2.5f), rightAxis);
}

TEST_F(SplinePathTest, CartMovesToTheEndOfItsPath) {
  path_->SetWaypoints({MakeCorner({0, 0, 0}), MakeCorner({3, 0, 0})});
  const Ref<DollyCart> cart = GetService<Scenes>().CreateObject("Cart")->AddComponent<DollyCart>();
  RunFrames(1);  // A cart without a path must do nothing.
  cart->path = path_;
  cart->SetPosition(1);
  ExpectNear(cart->GetTransform()->GetPosition(), {1, 0, 0});

  cart->speed = 2;
  RunFrames(1, 0.5);
  ExpectNear(cart->GetTransform()->GetPosition(), {1 + 2 * 0.5f, 0, 0});
  ExpectNear(cart->GetTransform()->GetForward(), rightAxis);
  RunFrames(2, 0.5);
  EXPECT_EQ(cart->GetPosition(), path_->GetLength()) << "The cart must stop at the end.";
}

TEST_F(SplinePathTest, CartPassesTheStartOfALoop) {
  // The loop is 6 m long, because it leads back to its start.
  path_->SetWaypoints({MakeCorner({0, 0, 0}), MakeCorner({3, 0, 0})});
  path_->SetLooped(true);
  const Ref<DollyCart> cart = GetService<Scenes>().CreateObject("Cart")->AddComponent<DollyCart>();
  cart->path = path_;
  cart->SetPosition(3);
  cart->speed = -2;
  RunFrames(2, 1);
  // Two seconds backwards lead from 3 to -1, which is 5 on the loop.
  EXPECT_NEAR(cart->GetPosition(), 5, 1e-3f);
}

}  // namespace SplinePathTests
}  // namespace engine
