/*
 * Finds or creates a camera when the component is created, then steers it by moving the
 * component's own object. The four UpdateCamera overloads all end in the one that takes a position
 * and a rotation, and field of view goes straight to the camera. The other methods use the camera
 * without a check, so OnCreated must run before them.
 */
#include "framework/utilities/scene/spherical_camera_control.h"

#include "engine/maths/rotation.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/hierarchy_helper.h"

namespace Brumbold::CameraManagement {

using Maths::Angle;
using Maths::Normal;

ENGINE_REGISTER_TYPE(SphericalCameraControl);

void SphericalCameraControl::OnCreated() {
  EngineBehaviour::OnCreated();
  // Inactive cameras count too, so that a switched-off camera is reused and no second one is
  // created.
  mainCamera_ = GetSceneObject()->GetComponentInChildren<engine::Camera>(engine::Inactive::Include);
  if (mainCamera_) {
    animator_ = mainCamera_->GetComponent<engine::Animator>();
  } else {
    mainCamera_ = Hierarchy::HierarchyHelper::CreateSceneObject("main_camera", GetTransform())
                      ->AddComponent<engine::Camera>();
  }
}

void SphericalCameraControl::MarkAsMain() {
  mainCamera_->GetSceneObject()->SetTag("MainCamera");
}

void SphericalCameraControl::MarkAsAnimatable() {
  // Keeps an animator that was found in OnCreated or added by an earlier call, so repeated calls
  // add nothing.
  if (!animator_) {
    animator_ = mainCamera_->GetSceneObject()->AddComponent<engine::Animator>();
  }
}

void SphericalCameraControl::UpdateCamera(const glm::vec3& pivotPosition,
                                          const Normal& lookAtDirection, float sphereRadius) {
  // With the pivot at (0, 0, 0), direction (0, 0, 1) and radius 5, the position is (0, 0, -5),
  // facing the pivot.
  UpdateCamera(CalculatePositionOnSphere(pivotPosition, lookAtDirection, sphereRadius),
               engine::LookRotation(lookAtDirection));
}

void SphericalCameraControl::UpdateCamera(const glm::vec3& pivotPosition,
                                          const Normal& lookAtDirection, float sphereRadius,
                                          Angle fieldOfview) {
  UpdateCamera(pivotPosition, lookAtDirection, sphereRadius);
  mainCamera_->fieldOfView = fieldOfview.ToDegrees();
}

void SphericalCameraControl::UpdateCamera(const glm::vec3& position, const glm::quat& rotation) {
  GetTransform()->SetPosition(position);
  GetTransform()->SetRotation(rotation);
}

void SphericalCameraControl::UpdateCamera(const glm::vec3& position, const glm::quat& rotation,
                                          Angle fieldOfView) {
  UpdateCamera(position, rotation);
  mainCamera_->fieldOfView = fieldOfView.ToDegrees();
}

void SphericalCameraControl::CopyFromCamera(const engine::Camera& otherCamera) {
  const engine::Transform& place = *otherCamera.GetTransform();
  UpdateCamera(place.GetPosition(), place.GetRotation(),
               Angle::FromDegrees(otherCamera.fieldOfView));
}

Normal SphericalCameraControl::WorldSpaceToLocalSpace(const Normal& worldSpace) const {
  // The conjugate of a unit quaternion is its inverse. Only rotation is applied, without position
  // or scale, so the vector keeps its length of 1, as FromNormalisedVector expects.
  return Normal::FromNormalisedVector(glm::conjugate(mainCamera_->GetTransform()->GetRotation()) *
                                      worldSpace.ToVector3());
}

Normal SphericalCameraControl::LocalSpaceToWorldSpace(const Normal& localSpace) const {
  return Normal::FromNormalisedVector(mainCamera_->GetTransform()->GetRotation() *
                                      localSpace.ToVector3());
}

}  // namespace Brumbold::CameraManagement
