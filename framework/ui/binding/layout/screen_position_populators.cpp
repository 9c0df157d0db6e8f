#include "framework/ui/binding/layout/screen_position_populators.h"

#include "engine/base/services.h"
#include "engine/maths/rotation.h"
#include "engine/platform/screen.h"
#include "engine/type/type_builder.h"
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"
#include "framework/ui/data/rect_transform_inset.h"
#include "framework/ui/layout/rect_transform_extensions.h"

namespace Brumbold::Ui {

namespace {

// What the slot has already, else the present value, which the slot has from then on.
template <typename T>
T AssignPresentValue(DataValue<T>& slot, const T& present) {
  const T value = slot.IsAssigned() ? slot.GetValue() : present;
  slot.SetValue(value);
  return value;
}

}  // namespace

bool PlacedPixels::AreOutdated(const glm::vec3& position) {
  const engine::Screen& screen = engine::GetService<engine::Screen>();
  const glm::ivec2 size(screen.width, screen.height);
  const bool areOutdated = position == position_ && size != screenSize_;
  position_ = position;
  screenSize_ = size;
  return areOutdated;
}

void UiScreenPositionPopulator::Describe(engine::TypeBuilder<UiScreenPositionPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeScreenPosition>>();
  type.Member("screenPositionData", &UiScreenPositionPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiScreenPositionPopulator);

bool UiScreenPositionPopulator::Setup() {
  if (!node_) {
    return false;
  }
  screenPosition_ =
      Vector3Value(node_, node_->screenPosition,
                   AssignPresentValue(node_->screenPosition, GetTransform()->GetPosition()));
  return true;
}

void UiScreenPositionPopulator::Refresh() {
  if (pixels_.AreOutdated(screenPosition_.GetValue())) {
    node_->screenPosition.SetValue(GetTransform()->GetPosition());
  } else {
    GetTransform()->SetPosition(screenPosition_.GetValue());
  }
}

void UiScreenPositionPopulator::OnRectTransformChanged() {
  if (WasSetup() && node_) {
    node_->screenPosition.SetValue(GetTransform()->GetPosition());
  }
}

void UiScreenPositionAndRotationPopulator::Describe(
    engine::TypeBuilder<UiScreenPositionAndRotationPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeScreenPositionAndRotation>>();
  type.Member("screenPositionAndRotationData", &UiScreenPositionAndRotationPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiScreenPositionAndRotationPopulator);

bool UiScreenPositionAndRotationPopulator::Setup() {
  if (!node_) {
    return false;
  }
  const engine::Transform& transform = *GetTransform();
  screenPosition_ =
      Vector3Value(node_, node_->screenPosition,
                   AssignPresentValue(node_->screenPosition, transform.GetPosition()));
  rotation_ = FloatValue(
      node_, node_->rotation,
      AssignPresentValue(node_->rotation, engine::EulerFromRotation(transform.GetRotation()).z));
  return true;
}

void UiScreenPositionAndRotationPopulator::RegisterObservers() {
  RegisterForObservation(screenPosition_);
  RegisterForObservation(rotation_);
}

void UiScreenPositionAndRotationPopulator::Refresh() {
  if (pixels_.AreOutdated(screenPosition_.GetValue())) {
    node_->screenPosition.SetValue(GetTransform()->GetPosition());
  } else {
    GetTransform()->SetPosition(screenPosition_.GetValue());
  }
  GetTransform()->SetRotation(engine::RotationFromEuler({0, 0, rotation_.GetValue()}));
}

void UiScreenPositionAndRotationPopulator::OnRectTransformChanged() {
  if (WasSetup() && node_) {
    node_->screenPosition.SetValue(GetTransform()->GetPosition());
  }
}

void UiScreenRectanglePopulator::Describe(engine::TypeBuilder<UiScreenRectanglePopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeScreenRectangle>>();
  type.Member("screenRectangleData", &UiScreenRectanglePopulator::node_);
  ENGINE_MEMBERS(UiScreenRectanglePopulator, canvas_);
}
ENGINE_REGISTER_TYPE(UiScreenRectanglePopulator);

void UiScreenRectanglePopulator::Refresh() {
  node_->screenRectangle.SetValue(
      RectTransformExtensions::GetScreenRectangle(GetComponent<engine::RectTransform>(), canvas_));
}

void UiRectTransformPopulator::Describe(engine::TypeBuilder<UiRectTransformPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeRectTransform>>();
  type.Member("rectTransformData", &UiRectTransformPopulator::node_);
  ENGINE_MEMBERS(UiRectTransformPopulator, id_);
}
ENGINE_REGISTER_TYPE(UiRectTransformPopulator);

bool UiRectTransformPopulator::Setup() {
  if (!node_ || id_.empty()) {
    return false;
  }
  node_->SetInstance(id_, GetComponent<engine::RectTransform>());
  return true;
}

void UiRectTransformFollowerPopulator::Describe(
    engine::TypeBuilder<UiRectTransformFollowerPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeRectTransformFollower>>();
  type.Member("followerData", &UiRectTransformFollowerPopulator::node_);
  ENGINE_MEMBERS(UiRectTransformFollowerPopulator, follower_);
}
ENGINE_REGISTER_TYPE(UiRectTransformFollowerPopulator);

void UiRectTransformFollowerPopulator::Refresh() {
  const engine::Ref<UiDataStorageNodeTransform>& followed = node_->followedTransform;
  const bool hasTarget = followed && followed->GetInstanceCount() > 0;
  if (hasTarget) {
    follower_->rectangle = followed->GetFirstInstanceRectangle();
  }
  follower_->SetEnabled(hasTarget);
}

void UiTransformInsetPopulator::Describe(engine::TypeBuilder<UiTransformInsetPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeTransformInset>>();
  type.Member("transformInsetData", &UiTransformInsetPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiTransformInsetPopulator);

bool UiTransformInsetPopulator::Setup() {
  if (!node_) {
    return false;
  }
  // The element keeps its place, whatever its authored anchors are.
  const engine::Ref<engine::RectTransform> element = GetComponent<engine::RectTransform>();
  const glm::vec2 parent = element->GetParentRectangle().Size();
  const auto inset = std::make_shared<RectTransformInset>();
  inset->SetOffsetMinimum(element->GetOffsetMin() + element->GetAnchorMin() * parent);
  inset->SetOffsetMaximum(element->GetOffsetMax() - (1.0f - element->GetAnchorMax()) * parent);
  inset_ = TransformInsetValue(node_, node_->inset, inset);
  return true;
}

void UiTransformInsetPopulator::Refresh() {
  const engine::Ref<engine::RectTransform> element = GetComponent<engine::RectTransform>();
  const RectTransformInset& inset = *inset_.GetValue();
  element->SetAnchorMin({0, 0});
  element->SetAnchorMax({1, 1});
  element->SetPivot({0.5f, 0.5f});
  element->SetOffsetMin(inset.GetOffsetMinimum());
  element->SetOffsetMax(inset.GetOffsetMaximum());
}

}  // namespace Brumbold::Ui
