/*
 * Places an object between its original place and the place stored in a data node, and tells the
 * node where the object ended up. Setup records the original place as the default of rotation_ and
 * screenPosition_, and RefreshTransform blends from these defaults to the node's values by the
 * weight. The defaults must follow when an animation moves the object or the window is resized,
 * which OnNodeAnimate and OnScreenResized take care of. Subclasses decide in their own
 * RefreshTransform whether movement is allowed.
 */
#include "framework/ui/binding/layout/ui_base_transform_populator.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/maths/interpolation.h"
#include "engine/maths/rotation.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiBaseTransformPopulator::Describe(engine::TypeBuilder<UiBaseTransformPopulator>& type) {
  using Populator = UiBaseTransformPopulator;
  type.Base<UiPopulator>();
  ENGINE_MEMBERS(Populator, transformData_, ignoreMovement_, ignoreRotation_, id_, scaleCurve_,
                 lateRefresh_);
}

void UiBaseTransformPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  transformData_ = CastNode<UiDataStorageNodeTransform>(node);
}

bool UiBaseTransformPopulator::Setup() {
  if (!transformData_) {
    return false;
  }
  rotation_ = FloatValue(transformData_, transformData_->rotation, GetDefaultRotation());
  // Save the place in two forms: one stays valid when the window is resized, the other is in
  // pixels.
  SaveOriginalPlace();
  SaveOriginalPlaceInPixels();
  return true;
}

void UiBaseTransformPopulator::OnNodeAnimate() {
  // The animation may have moved the object, so update its original place.
  rotation_.UpdateDefault(GetDefaultRotation());
  const glm::vec3 position = GetDefaultScreenPosition();
  // Ignore movements below this distance, because they are only rounding errors.
  constexpr float minDistance = 0.01f;
  // An assigned position means that the object may already stand at a blended place, which must
  // not become the new default. For example, with a default of 100, a value of 200 and a weight of
  // 0.5, the object is at 150. Taking 150 as the default would move it to 175 next, and so on
  // towards 200.
  if (!transformData_->screenPosition.IsAssigned() &&
      glm::distance(position, screenPosition_.GetDefault()) > minDistance) {
    screenPosition_.UpdateDefault(position);
    // Both forms of the original place must change together. Otherwise, the next resize would
    // restore the old place.
    SaveOriginalPlace();
  }
}

void UiBaseTransformPopulator::SaveOriginalPlaceInPixels() {
  screenPosition_ =
      Vector3Value(transformData_, transformData_->screenPosition, GetDefaultScreenPosition());
}

void UiBaseTransformPopulator::OnScreenResized() {
  if (!ignoreMovement_) {
    // The order matters: unless a subclass overrides it, GetDefaultScreenPosition reads the
    // object's current position, so the object must be back at its original place before the
    // pixels are saved.
    RestoreOriginalPlace();
    SaveOriginalPlaceInPixels();
  }
}

void UiBaseTransformPopulator::Shutdown() {
  if (transformData_) {
    transformData_->UnregisterInstance(id_);
  }
}

void UiBaseTransformPopulator::RegisterForUpdate() {
  UiPopulator::RegisterForUpdate();
  // The late update comes in addition to the normal one. lateRefresh_ must not change between
  // registering and unregistering, because both functions use it to decide whether the late update
  // is involved.
  if (lateRefresh_) {
    UiPopulator::RegisterForUpdate(Execution::UpdateType::LateUpdate);
  }
}

void UiBaseTransformPopulator::UnregisterForUpdate() {
  UiPopulator::UnregisterForUpdate();
  if (lateRefresh_) {
    UiPopulator::UnregisterForUpdate(Execution::UpdateType::LateUpdate);
  }
}

void UiBaseTransformPopulator::OnDisabled() {
  // Reports the last place with the state Disabled instead of unregistering the object, which is
  // left to Shutdown.
  if (WasSetup() && transformData_) {
    RegisterInstance(InstanceState::Disabled);
  }
  UiPopulator::OnDisabled();
}

Execution::UpdateState UiBaseTransformPopulator::OnLateUpdate() {
  if (transformData_) {
    RefreshTransform();
  }
  return Execution::UpdateState::Updating;
}

glm::vec3 UiBaseTransformPopulator::GetCurrentScreenPosition() const {
  return GetTransform()->GetPosition();
}

void UiBaseTransformPopulator::SetCurrentScreenPosition(const glm::vec3& position) {
  GetTransform()->SetPosition(position);
}

float UiBaseTransformPopulator::GetCurrentRotation() const {
  return engine::EulerFromRotation(GetTransform()->GetRotation()).z;
}

void UiBaseTransformPopulator::SetCurrentRotation(float rotation) {
  glm::vec3 angles = engine::EulerFromRotation(GetTransform()->GetRotation());
  // Don't set the rotation if it hasn't changed. Otherwise, rounding errors would add up over many
  // frames.
  if (std::abs(engine::DeltaAngle(angles.z, rotation)) > 1e-3f) {
    // Replaces only the z angle, so that a tilt around x or y is kept.
    angles.z = rotation;
    GetTransform()->SetRotation(engine::RotationFromEuler(angles));
  }
}

// With Movement::Forbidden, the object stays where it is but is still reported to the node. With
// Movement::Allowed, a weight of 0 gives the original place and 1 the node's place: from 100 to
// 300, a weight of 0.25 gives 150.
void UiBaseTransformPopulator::RefreshTransform(Movement movement) {
  if (movement == Movement::Allowed) {
    const float weight = GetWeight();
    if (!ignoreRotation_) {
      SetCurrentRotation(engine::Lerp(rotation_.GetDefault(), rotation_.GetValue(), weight));
    }
    if (!ignoreMovement_) {
      const glm::vec3 position = screenPosition_.GetValue();
      SetCurrentScreenPosition(engine::Lerp(screenPosition_.GetDefault(), position, weight));
      if (transformData_->scaleCamera) {
        // The scale is calculated for the node's position, not for the blended one.
        Scale(position);
      }
    }
  }
  // This must come last, because RegisterInstance reads the position, rectangle and rotation from
  // the object as it is now.
  RegisterInstance(InstanceState::Enabled);
}

void UiBaseTransformPopulator::RegisterInstance(InstanceState state) const {
  if (!id_.empty()) {
    const bool isEnabled = state == InstanceState::Enabled;
    transformData_->RegisterInstance(id_, isEnabled, GetCurrentScreenPosition(),
                                     GetCurrentScreenRectangle(), GetCurrentRotation());
  }
}

// Makes the object smaller the further its position is from the camera. If scaleOffset spans 2
// units in the world, the inverse depth is 0.5, and a scaleMultiplier of 4 gives a scale of 2. If
// it spans 4 units, the scale is 1. These numbers assume that scaleCurve_ has no keys. The caller
// must check that scaleCamera is set.
void UiBaseTransformPopulator::Scale(const glm::vec3& position) {
  const engine::Camera& camera = *transformData_->scaleCamera;
  // In the world, scaleOffset gets longer with the distance from the camera.
  const float offsetInWorld = glm::distance(
      camera.ScreenToWorld(position), camera.ScreenToWorld(position + transformData_->scaleOffset));
  // This is infinite if scaleOffset is 0. Don't return early, because scaleCurve_ may limit it.
  float inverseDepth = 1 / offsetInWorld;
  if (!scaleCurve_.GetKeys().empty()) {
    inverseDepth = scaleCurve_.Evaluate(inverseDepth);
  }
  const float scale = transformData_->scaleMultiplier * inverseDepth;
  // A scale that is infinite or not a number would break the transform, so 1 is used instead. The
  // z scale is 1 in both cases.
  GetTransform()->SetLocalScale(std::isfinite(scale) ? glm::vec3(scale, scale, 1) : glm::vec3(1));
}

}  // namespace Brumbold::Ui
