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

  engine::Scenes& scenes_ = engine::GetService<engine::Scenes>();
  engine::Ref<engine::SceneObject> rig_;
};

TEST_F(SphericalCameraControlTest, LooksAtItsPivot) {
  const auto control = rig_->AddComponent<SphericalCameraControl>();
  EXPECT_EQ(control->GetCameraComponent()->GetName(), "main_camera");
  control->UpdateCamera({0, 0, 0}, Normal::forward, 10, Angle::degrees90);
  EXPECT_EQ(control->GetCameraPosition(), glm::vec3(0, 0, -10));
  EXPECT_FLOAT_EQ(control->GetCameraComponent()->fieldOfView, 90);

  const glm::vec3 pivot(3, 1, -2);
  control->UpdateCamera(pivot, Normal::FromNonNormalisedVector(1, -2, 0.5f), 7);
  const glm::vec3 seen = control->WorldToViewportPoint(pivot);
  EXPECT_NEAR(glm::distance(seen, glm::vec3(0.5f, 0.5f, 7)), 0, 1e-4f);
  EXPECT_EQ(control->WorldSpaceToLocalSpace(control->LocalSpaceToWorldSpace(Normal::right)),
            Normal::right);

  const auto other = scenes_.CreateObject("Other")->AddComponent<engine::Camera>();
  other->fieldOfView = 60;
  other->GetTransform()->SetPosition({1, 2, 3});
  control->CopyFromCamera(*other);
  EXPECT_FLOAT_EQ(control->GetCameraFieldOfView().ToRadians(), 3.1415927f / 3);
  EXPECT_EQ(control->GetCameraComponent()->GetTransform()->GetPosition(), glm::vec3(1, 2, 3));
}

TEST_F(SphericalCameraControlTest, UsesAnExistingCamera) {
  const auto arm = scenes_.CreateObject("Arm");
  const auto head = scenes_.CreateObject("Head");
  arm->SetParent(rig_);
  head->SetParent(arm);
  const auto camera = head->AddComponent<engine::Camera>();
  const auto control = rig_->AddComponent<SphericalCameraControl>();
  EXPECT_EQ(control->GetCameraComponent(), camera);
  EXPECT_EQ(rig_->GetChildCount(), 1u);
  EXPECT_THROW(control->SetAnimationTrigger(1), engine::NullReferenceError);
  control->MarkAsAnimatable();
  control->MarkAsAnimatable();
  control->SetAnimationTrigger(1);
  EXPECT_EQ(head->GetComponentsInChildren<engine::Animator>().size(), 1u);
  control->MarkAsMain();
  EXPECT_EQ(engine::Camera::GetMain(), camera);
}

}  // namespace SphericalCameraControlTests
}  // namespace Brumbold::CameraManagement
