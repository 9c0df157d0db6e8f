#include "engine/camera_rig/camera_brain.h"
#include "engine/camera_rig/follow_zoom.h"
#include "engine/camera_rig/transposer.h"
#include "engine/maths/rotation.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/transform.h"
#include "tests/application_fixture.h"

namespace engine {
namespace CameraRigTests {

void ExpectNear(const glm::vec3& actual, const glm::vec3& expected) {
  EXPECT_LT(glm::distance(actual, expected), 1e-3f)
      << actual.x << ", " << actual.y << ", " << actual.z;
}

class CameraRigTest : public tests::ApplicationFixture {
 protected:
  CameraRigTest() {
    StartEmptyScene();
    const auto main = Create("Main");
    camera_ = main->AddComponent<Camera>();
    brain_ = main->AddComponent<CameraBrain>();
    target_ = Create("Target")->GetTransform();
  }
  static Ref<SceneObject> Create(const char* name) {
    return GetService<Scenes>().CreateObject(name);
  }
  static Ref<VirtualCamera> AddView(const char* name, const glm::vec3& position) {
    const Ref<VirtualCamera> view = Create(name)->AddComponent<VirtualCamera>();
    view->GetTransform()->SetPosition(position);
    return view;
  }
  // The position of the main camera.
  glm::vec3 GetPlace() const { return camera_->GetTransform()->GetPosition(); }

  Ref<Camera> camera_;
  Ref<CameraBrain> brain_;
  Ref<Transform> target_;
};

// The camera looks at the target from 10 m above and 10 m behind it. It follows the target with a
// delay, except in the first frame.
class FollowingCameraTest : public CameraRigTest {
 protected:
  FollowingCameraTest() {
    const Ref<VirtualCamera> view = AddView("View", {});
    view->follow = target_;
    view->lookAt = target_;
    transposer_ = view->GetSceneObject()->AddComponent<Transposer>();
    transposer_->followOffset = followOffset_;
    transposer_->damping = {1, 0, 2};
    target_->SetPosition({100, 0, 0});
    RunFrames(1);
  }

  const glm::vec3 followOffset_{0, 10, -10};
  const glm::vec3 towardsTarget_ = glm::normalize(-followOffset_);
  Ref<Transposer> transposer_;
};

TEST_F(FollowingCameraTest, FirstFrameShowsTheTargetWithoutADelay) {
  ExpectNear(GetPlace(), glm::vec3(100, 0, 0) + followOffset_);
  ExpectNear(camera_->GetTransform()->GetForward(), towardsTarget_);
}

TEST_F(FollowingCameraTest, FollowsWithADelayEvenWhileTheGameIsPaused) {
  // The target moves by 100 on the x and z axes. After one second, a hundredth of that is left on
  // the x axis, where the damping is 1 second, and a tenth on the z axis, where it is 2 seconds.
  // The camera looks at the delayed target, so it does not turn.
  GetService<FrameTime>().timeScale = 0;
  target_->SetPosition({200, 5, 100});
  RunFrames(10, 0.1);
  ExpectNear(GetPlace(), glm::vec3(200 - 1, 5, 100 - 10) + followOffset_);
  ExpectNear(camera_->GetTransform()->GetForward(), towardsTarget_);
}

TEST_F(FollowingCameraTest, StaysBehindATurningTarget) {
  transposer_->damping = {0, 0, 0};
  // The target now looks along the x axis, so 10 m behind it is x = 100 - 10.
  target_->SetRotation(RotationFromEuler({0, 90, 0}));
  RunFrames(1);
  ExpectNear(GetPlace(), {100 - 10, 10, 0});
}

TEST_F(CameraRigTest, ZoomAdjustsFieldOfViewWithinItsLimits) {
  const Ref<VirtualCamera> view = AddView("View", {0, 0, -10});
  view->follow = target_;
  const Ref<FollowZoom> zoom = view->GetSceneObject()->AddComponent<FollowZoom>();
  // Half of the width equals the distance, so half of the field of view is 45 degrees.
  zoom->width = 20;
  zoom->maximumFieldOfView = 100;
  RunFrames(1);
  EXPECT_NEAR(camera_->fieldOfView, 90, 1e-3);

  // Later changes are damped.
  zoom->width = 1000;
  RunFrames(1);
  EXPECT_LT(camera_->fieldOfView, 99) << "One frame must not be enough to reach the maximum.";
  RunFrames(20);
  EXPECT_NEAR(camera_->fieldOfView, zoom->maximumFieldOfView, 1e-2);
}

TEST_F(CameraRigTest, ShowsTheLatestCameraOfTheHighestPriority) {
  const Ref<VirtualCamera> first = AddView("First", {1, 0, 0});
  const Ref<VirtualCamera> second = AddView("Second", {2, 0, 0});
  second->orthographicSize = 9;
  second->nearClipPlane = 3;
  EXPECT_EQ(brain_->GetLiveCamera(), second);
  RunFrames(1);
  ExpectNear(GetPlace(), {2, 0, 0});
  EXPECT_EQ(camera_->orthographicSize, 9);
  EXPECT_EQ(camera_->nearClipPlane, 3);

  first->priority = second->priority + 1;
  EXPECT_EQ(brain_->GetLiveCamera(), first);
  RunFrames(1);
  ExpectNear(GetPlace(), {1, 0, 0});
}

TEST_F(CameraRigTest, ViewStaysWhenTheLastVirtualCameraIsDisabled) {
  const Ref<VirtualCamera> view = AddView("View", {1, 0, 0});
  RunFrames(1);
  view->SetEnabled(false);
  EXPECT_FALSE(brain_->GetLiveCamera());
  RunFrames(1);
  ExpectNear(GetPlace(), {1, 0, 0});
}

TEST_F(CameraRigTest, BlendsFromTheCurrentViewToTheNextCamera) {
  const Ref<VirtualCamera> first = AddView("First", {1, 0, 0});
  const Ref<VirtualCamera> second = AddView("Second", {2, 0, 0});
  RunFrames(1);
  ExpectNear(GetPlace(), {2, 0, 0});

  // After half of the time, the view is halfway between the two cameras.
  brain_->blendSeconds = 1;
  first->priority = second->priority + 1;
  RunFrames(5, 0.1);
  ExpectNear(GetPlace(), {1.5f, 0, 0});

  // The next blend starts there: half of the way from 1.5 to 2 is 1.75.
  first->GetSceneObject()->SetActive(false);
  RunFrames(5, 0.1);
  ExpectNear(GetPlace(), {1.75f, 0, 0});
  RunFrames(6, 0.1);
  ExpectNear(GetPlace(), {2, 0, 0});
}

}  // namespace CameraRigTests
}  // namespace engine
