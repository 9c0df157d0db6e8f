#include "engine/paths/spline_path.h"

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

  static void ExpectNear(const glm::vec3& found, const glm::vec3& wanted, float tolerance = 1e-3f) {
    EXPECT_LT(glm::distance(found, wanted), tolerance)
        << found.x << ", " << found.y << ", " << found.z;
  }
  glm::vec3 GetPlace(float distance) const {
    return path_->GetPosition(distance, PathUnits::Distance);
  }

  Ref<SplinePath> path_;
};

TEST_F(SplinePathTest, MeasuresLengthInWorldSpace) {
  path_->SetWaypoints({{{0, 0, 0}, {0, 0, 1}}, {{0, 0, 2.5f}, {0, 0, 1}}});
  EXPECT_NEAR(path_->GetLength(), 2.5f, 1e-4f);
  path_->GetTransform()->SetPosition({1, 0, 0});
  path_->GetTransform()->SetRotation(RotationFromEuler({0, 90, 0}));
  path_->GetTransform()->SetLocalScale({1, 1, 2});
  EXPECT_NEAR(path_->GetLength(), 5, 1e-4f);
  ExpectNear(GetPlace(1.5f), {2.5f, 0, 0});
  ExpectNear(GetPlace(-3), {1, 0, 0});
  ExpectNear(GetPlace(100), {6, 0, 0});
  ExpectNear(path_->GetEndPosition(), {6, 0, 0});
  ExpectNear(GetForward(path_->GetOrientation(100, PathUnits::Distance)), {1, 0, 0});
}

TEST_F(SplinePathTest, DistancesAreEvenAlongCurves) {
  // Four Bézier arcs that differ from a circle by less than a thousandth.
  constexpr float handle = 0.5523f;
  path_->SetWaypoints({{{1, 0, 0}, {0, 0, handle}},
                       {{0, 0, 1}, {-handle, 0, 0}},
                       {{-1, 0, 0}, {0, 0, -handle}},
                       {{0, 0, -1}, {handle, 0, 0}}});
  EXPECT_NEAR(path_->GetLength(), 4.712f, 5e-3f);
  EXPECT_EQ(path_->GetEnd(PathUnits::Waypoints), 3);
  path_->SetLooped(true);
  EXPECT_NEAR(path_->GetLength(), 6.283f, 5e-3f);
  EXPECT_EQ(path_->GetEnd(PathUnits::Waypoints), 4);
  for (const float angle : {0.3f, 2.0f, 5.9f, 7.0f, -1.0f}) {
    ExpectNear(GetPlace(angle), {std::cos(angle), 0, std::sin(angle)}, 5e-3f);
    ExpectNear(GetForward(path_->GetOrientation(angle, PathUnits::Distance)),
               {-std::sin(angle), 0, std::cos(angle)}, 1e-2f);
  }
  ExpectNear(path_->GetPosition(5.5f, PathUnits::Waypoints),
             {-std::sqrt(0.5f), 0, std::sqrt(0.5f)});
  EXPECT_NEAR(path_->ToDistance(path_->ToWaypoints(2.2f)), 2.2f, 1e-4f);
}

TEST_F(SplinePathTest, HandlesCornersAndEmptyPaths) {
  ExpectNear(GetPlace(3), {0, 0, 0});
  EXPECT_EQ(path_->GetLength(), 0);
  path_->SetWaypoints({{{0, 0, 4}, {}}});
  path_->SetLooped(true);
  ExpectNear(GetPlace(3), {0, 0, 4});
  ExpectNear(GetForward(path_->GetOrientation(3, PathUnits::Distance)), {0, 0, 1});
  path_->SetLooped(false);
  path_->SetWaypoints({{{0, 0, 0}, {}}, {{0, 0, 2}, {}}, {{2, 0, 2}, {}}, {{2, 0, 2}, {}}});
  EXPECT_NEAR(path_->GetLength(), 4, 1e-4f);
  ExpectNear(GetPlace(3), {1, 0, 2});
  ExpectNear(GetForward(path_->GetOrientation(0, PathUnits::Distance)), {0, 0, 1});
  ExpectNear(GetForward(path_->GetOrientation(2.5f, PathUnits::Distance)), {1, 0, 0});
}

TEST_F(SplinePathTest, CartStopsAtTheEndUnlessLooped) {
  path_->SetWaypoints({{{0, 0, 0}, {}}, {{3, 0, 0}, {}}});
  const Ref<DollyCart> cart = GetService<Scenes>().CreateObject("Cart")->AddComponent<DollyCart>();
  RunFrames(1);
  cart->path = path_;
  cart->SetPosition(1);
  ExpectNear(cart->GetTransform()->GetPosition(), {1, 0, 0});
  cart->speed = 2;
  RunFrames(1, 0.5);
  ExpectNear(cart->GetTransform()->GetPosition(), {2, 0, 0});
  ExpectNear(cart->GetTransform()->GetForward(), {1, 0, 0});
  RunFrames(2, 0.5);
  EXPECT_EQ(cart->GetPosition(), path_->GetLength());
  path_->SetLooped(true);
  cart->speed = -2;
  RunFrames(2, 1);
  EXPECT_NEAR(cart->GetPosition(), 5, 1e-3f)
      << "The cart must pass the start of the loop and continue from its end.";
}

}  // namespace SplinePathTests
}  // namespace engine
