/*
 * Checks a component that keeps a camera at a given distance from a pivot, looking along a given
 * direction. When it is added to the rig, it takes over a camera from below the rig or creates one
 * itself. The tests then place the camera with UpdateCamera or copy another one, and read the
 * result back through the control and the camera.
 */
#include "framework/utilities/scene/spherical_camera_control.h"

#include <glm/geometric.hpp>

#include "tests/application_fixture.h"

namespace Brumbold::CameraManagement {
namespace SphericalCameraControlTests {

using Maths::Angle;
using Maths::Normal;

class SphericalCameraControlTest : public tests::ApplicationFixture {
 protected:
  SphericalCameraControlTest() {
    StartEmptyScene();
    rig_ = scenes_.CreateObject("Rig");
  }

  // The base fixture is constructed before this member, so its services can already be looked up
  // here.
  engine::Scenes& scenes_ = engine::GetService<engine::Scenes>();
  engine::Ref<engine::SceneObject> rig_;
};

TEST_F(SphericalCameraControlTest, CreatesACameraThatLooksAtThePivot) {
  const auto control = rig_->AddComponent<SphericalCameraControl>();
  EXPECT_EQ(control->GetCameraComponent()->GetName(), "main_camera");
  // The camera looks forward at the pivot, from a distance of 10 units.
  control->UpdateCamera({0, 0, 0}, Normal::forward, 10, Angle::degrees90);
  // The camera stands at the pivot minus the direction times the distance: 0 - 1 * 10 = -10 along
  // z.
  EXPECT_EQ(control->GetCameraPosition(), glm::vec3(0, 0, -10));
  EXPECT_FLOAT_EQ(control->GetCameraComponent()->fieldOfView, 90);

  const glm::vec3 pivot(3, 1, -2);
  control->UpdateCamera(pivot, Normal::FromNonNormalisedVector(1, -2, 0.5f), 7);
  const glm::vec3 seen = control->WorldToViewportPoint(pivot);
  EXPECT_NEAR(glm::distance(seen, glm::vec3(0.5f, 0.5f, 7)), 0, 1e-4f)
      << "The pivot must be in the middle of the view, 7 units away.";
}

TEST_F(SphericalCameraControlTest, ConvertsDirectionsToWorldSpaceAndBack) {
  const auto control = rig_->AddComponent<SphericalCameraControl>();
  // A slanted view makes the two conversions real rotations. If the camera looked straight
  // forward, they could do nothing and still pass.
  control->UpdateCamera({0, 0, 0}, Normal::FromNonNormalisedVector(1, -2, 0.5f), 7);
  EXPECT_EQ(control->WorldSpaceToLocalSpace(control->LocalSpaceToWorldSpace(Normal::right)),
            Normal::right);
}

TEST_F(SphericalCameraControlTest, CopiesAnotherCamera) {
  const auto control = rig_->AddComponent<SphericalCameraControl>();
  const auto other = scenes_.CreateObject("Other")->AddComponent<engine::Camera>();
  other->fieldOfView = 60;
  other->GetTransform()->SetPosition({1, 2, 3});
  control->CopyFromCamera(*other);
  EXPECT_FLOAT_EQ(control->GetCameraFieldOfView().ToDegrees(), 60);
  EXPECT_EQ(control->GetCameraComponent()->GetTransform()->GetPosition(), glm::vec3(1, 2, 3));
}

TEST_F(SphericalCameraControlTest, UsesAnExistingCamera) {
  const auto arm = scenes_.CreateObject("Arm");
  const auto head = scenes_.CreateObject("Head");
  arm->SetParent(rig_);
  head->SetParent(arm);
  const auto camera = head->AddComponent<engine::Camera>();
  // The camera must exist before the control is added. It is two levels below the rig, so a search
  // of the direct children alone would miss it.
  const auto control = rig_->AddComponent<SphericalCameraControl>();
  EXPECT_EQ(control->GetCameraComponent(), camera);
  // The one child is the arm.
  EXPECT_EQ(rig_->GetChildCount(), 1u) << "There must be no second camera.";
  control->MarkAsMain();
  EXPECT_EQ(engine::Camera::GetMain(), camera);
}

TEST_F(SphericalCameraControlTest, AddsOneAnimatorWhenMarkedAsAnimatable) {
  const auto control = rig_->AddComponent<SphericalCameraControl>();
  constexpr int anyParameter = 1;
  // There is no animator until MarkAsAnimatable adds one, so setting a trigger earlier throws.
  EXPECT_THROW(control->SetAnimationTrigger(anyParameter), engine::NullReferenceError);
  control->MarkAsAnimatable();
  // The second call must keep the animator from the first instead of adding another.
  control->MarkAsAnimatable();
  control->SetAnimationTrigger(anyParameter);
  const auto cameraObject = control->GetCameraComponent()->GetSceneObject();
  EXPECT_EQ(cameraObject->GetComponentsInChildren<engine::Animator>().size(), 1u);
}

}  // namespace SphericalCameraControlTests
}  // namespace Brumbold::CameraManagement
