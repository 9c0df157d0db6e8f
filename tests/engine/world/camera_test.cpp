#include "engine/world/camera.h"

#include "engine/base/object_heap.h"
#include "engine/display/camera_view.h"
#include "engine/maths/rotation.h"
#include "engine/platform/screen.h"
#include "engine/scene/transform.h"
#include "tests/application_fixture.h"

namespace engine {
namespace CameraTests {

void ExpectNear(const glm::vec3& actual, const glm::vec3& expected, float tolerance = 1e-3f) {
  EXPECT_LT(glm::distance(actual, expected), tolerance)
      << actual.x << ", " << actual.y << ", " << actual.z;
}

class CameraTest : public tests::ApplicationFixture {
 protected:
  CameraTest() {
    StartEmptyScene();
    // Twice as high as wide, like a phone.
    GetService<Screen>().width = 1000;
    GetService<Screen>().height = 2000;
    camera_ = CreateCamera();
  }

  static Ref<Camera> CreateCamera() {
    return GetService<Scenes>().CreateObject("Camera")->AddComponent<Camera>();
  }

  // Looks along the x axis, and sees things at distances from 1 to 100.
  void LookAlongX() {
    camera_->GetTransform()->SetRotation(RotationFromEuler({0, 90, 0}));
    camera_->nearClipPlane = 1;
    camera_->farClipPlane = 100;
  }
  bool SeesBall(const glm::vec3& centre, float radius = 0.5f) const {
    return CameraView(*camera_).Sees(centre, radius);
  }

  Ref<Camera> camera_;
};

TEST_F(CameraTest, PerspectiveProjectsWorldPointsToTheScreen) {
  camera_->fieldOfView = 90;
  camera_->GetTransform()->SetPosition({0, 0, -10});
  // The screen is 1000 pixels wide and 2000 high. At distance 10, the view is 10 wide and 20 high.
  ExpectNear(camera_->WorldToViewport({5, 10, 0}), {1, 1, 10});
  ExpectNear(camera_->WorldToScreen({0, 0, 0}), {500, 1000, 10});
  ExpectNear(camera_->WorldToScreen({2.5f, -5, 0}), {750, 500, 10});
  EXPECT_LT(camera_->WorldToViewport({0, 0, -20}).z, 0) << "This point is behind the camera.";
}

TEST_F(CameraTest, OrthographicViewHasTheSameSizeAtAnyDistance) {
  camera_->orthographic = true;
  // This is half the height of the view. The screen is half as wide as high, so the view reaches
  // from -2 to 2 along x and from -4 to 4 along y.
  camera_->orthographicSize = 4;
  ExpectNear(camera_->WorldToViewport({2, -4, 10}), {1, 0, 10});
  ExpectNear(camera_->WorldToViewport({2, -4, 100}), {1, 0, 100});
}

TEST_F(CameraTest, ViewOnlyFillsTheCamerasPartOfTheScreen) {
  // The lower right quarter of the screen, which is 1000 pixels wide and 2000 high.
  camera_->viewport = {0.5f, 0, 0.5f, 0.5f};
  ExpectNear(camera_->WorldToScreen({0, 0, 10}), {750, 500, 10});
}

TEST_F(CameraTest, ScaleOfTheObjectDoesNotAffectTheView) {
  camera_->GetTransform()->SetLocalScale({3, 3, 3});
  ExpectNear(camera_->WorldToViewport({0, 0, 10}), {0.5f, 0.5f, 10});
}

TEST_F(CameraTest, NarrowScreenShowsMoreAboveAndBelow) {
  camera_->fieldOfView = 90;
  // At distance 10, a view with an aspect ratio of 1 is 20 wide. The screen is only half as wide as
  // high, so the view keeps this width and becomes twice as high.
  camera_->narrowestAspect = 1;
  ExpectNear(camera_->WorldToViewport({10, 20, 10}), {1, 1, 10});
  // The screen is wide enough for this aspect ratio, so the view keeps its height of 20.
  camera_->narrowestAspect = 0.4f;
  ExpectNear(camera_->WorldToViewport({5, 10, 10}), {1, 1, 10});
}

TEST_F(CameraTest, ScreenRaysPassThroughTheirPoint) {
  camera_->GetTransform()->SetPosition({100, 30, -200});
  camera_->GetTransform()->SetRotation(RotationFromEuler({40, 70, 10}));
  const glm::vec2 point(130, 1700);
  for (const bool orthographic : {false, true}) {
    for (const float near : {0.0f, 0.3f}) {
      camera_->orthographic = orthographic;
      camera_->nearClipPlane = near;
      const Ray ray = camera_->ScreenPointToRay(point);
      EXPECT_NEAR(glm::length(ray.direction), 1, 1e-5f);
      EXPECT_NEAR(camera_->WorldToScreen(ray.origin).z, near, 1e-4f)
          << "The ray must start at the near clip plane.";
      const glm::vec3 farAway = ray.PointAt(300);
      const glm::vec3 onScreen = camera_->WorldToScreen(farAway);
      ExpectNear(onScreen, glm::vec3(point, onScreen.z), 0.1f);
      ExpectNear(camera_->ScreenToWorld(onScreen), farAway, 0.1f);
    }
  }
}

TEST_F(CameraTest, MainCameraIsTheFirstActiveTaggedOne) {
  EXPECT_FALSE(Camera::GetMain());
  const Ref<Camera> other = CreateCamera();
  camera_->GetSceneObject()->SetTag("MainCamera");
  other->GetSceneObject()->SetTag("MainCamera");
  EXPECT_EQ(Camera::GetMain(), camera_);
  camera_->SetEnabled(false);
  EXPECT_EQ(Camera::GetMain(), other);
  camera_->SetEnabled(true);
  other->GetSceneObject()->SetActive(false);
  EXPECT_EQ(Camera::GetMain(), camera_);
  Destroy(camera_->GetSceneObject());
  RunFrames(1);
  EXPECT_FALSE(Camera::GetMain());
}

TEST_F(CameraTest, PerspectiveCameraKnowsWhatIsInView) {
  LookAlongX();
  // At x = 10, the view reaches from -10 to 10 along y and from -5 to 5 along z.
  camera_->fieldOfView = 90;
  EXPECT_TRUE(SeesBall({10, 0, 0}));
  EXPECT_TRUE(SeesBall({10, 10, 5})) << "A part of the ball is still in view.";
  EXPECT_FALSE(SeesBall({10, 12, 0})) << "above";
  EXPECT_FALSE(SeesBall({10, 0, -6})) << "beside";
  constexpr float largeRadius = 2;
  EXPECT_TRUE(SeesBall({10, 0, -6}, largeRadius)) << "A part of the large ball is in view.";
  EXPECT_FALSE(SeesBall({0, 0, 0})) << "before the near clip plane";
  EXPECT_FALSE(SeesBall({101, 0, 0})) << "behind the far clip plane";
}

TEST_F(CameraTest, OrthographicCameraKnowsWhatIsInView) {
  LookAlongX();
  // At any distance, the view reaches from -4 to 4 along y and from -2 to 2 along z.
  camera_->orthographic = true;
  camera_->orthographicSize = 4;
  EXPECT_TRUE(SeesBall({50, 4.2f, -2.2f})) << "A part of the ball is still in view.";
  EXPECT_FALSE(SeesBall({50, 4.6f, 0})) << "above";
  EXPECT_FALSE(SeesBall({50, 0, 2.6f})) << "beside";
}

}  // namespace CameraTests
}  // namespace engine
