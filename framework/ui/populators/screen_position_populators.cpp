#include "framework/ui/populators/screen_position_populators.h"

#include "engine/maths/rotation.h"
#include "engine/type/type_builder.h"
#include "framework/ui/populators/ui_data_storage_node_transform.h"
#include "framework/ui/toolkit/rect_transform_extensions.h"
#include "framework/ui/toolkit/rect_transform_inset.h"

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

void UiScreenPositionPopulator::Describe(engine::TypeBuilder<UiScreenPositionPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("screenPositionData", &UiScreenPositionPopulator::screenPositionData_);
}
ENGINE_REGISTER_TYPE(UiScreenPositionPopulator);

void UiScreenPositionPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  screenPositionData_ = CastNode<UiDataStorageNodeScreenPosition>(node);
}

bool UiScreenPositionPopulator::Setup() {
  if (!screenPositionData_) {
    return false;
  }
  const auto& node = screenPositionData_;
  screenPosition_ =
      Vector3Value(node, node->screenPosition,
                   AssignPresentValue(node->screenPosition, GetTransform()->GetPosition()));
  return true;
}

void UiScreenPositionPopulator::Refresh() {
  GetTransform()->SetPosition(screenPosition_.GetValue());
}

void UiScreenPositionPopulator::OnRectTransformChanged() {
  if (WasSetup() && screenPositionData_) {
    screenPositionData_->screenPosition.SetValue(GetTransform()->GetPosition());
  }
}

void UiScreenPositionAndRotationPopulator::Describe(
    engine::TypeBuilder<UiScreenPositionAndRotationPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("screenPositionAndRotationData",
              &UiScreenPositionAndRotationPopulator::screenPositionAndRotationData_);
}
ENGINE_REGISTER_TYPE(UiScreenPositionAndRotationPopulator);

void UiScreenPositionAndRotationPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  screenPositionAndRotationData_ = CastNode<UiDataStorageNodeScreenPositionAndRotation>(node);
}

bool UiScreenPositionAndRotationPopulator::Setup() {
  if (!screenPositionAndRotationData_) {
    return false;
  }
  const auto& node = screenPositionAndRotationData_;
  const engine::Transform& transform = *GetTransform();
  screenPosition_ = Vector3Value(node, node->screenPosition,
                                 AssignPresentValue(node->screenPosition, transform.GetPosition()));
  rotation_ = FloatValue(
      node, node->rotation,
      AssignPresentValue(node->rotation, engine::EulerFromRotation(transform.GetRotation()).z));
  return true;
}

void UiScreenPositionAndRotationPopulator::RegisterObservers() {
  RegisterForObservation(screenPosition_);
  RegisterForObservation(rotation_);
}

void UiScreenPositionAndRotationPopulator::Refresh() {
  GetTransform()->SetPosition(screenPosition_.GetValue());
  GetTransform()->SetRotation(engine::RotationFromEuler({0, 0, rotation_.GetValue()}));
}

void UiScreenPositionAndRotationPopulator::OnRectTransformChanged() {
  if (WasSetup() && screenPositionAndRotationData_) {
    screenPositionAndRotationData_->screenPosition.SetValue(GetTransform()->GetPosition());
  }
}

void UiScreenRectanglePopulator::Describe(engine::TypeBuilder<UiScreenRectanglePopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("screenRectangleData", &UiScreenRectanglePopulator::screenRectangleData_);
  type.Member("canvas", &UiScreenRectanglePopulator::canvas_);
}
ENGINE_REGISTER_TYPE(UiScreenRectanglePopulator);

void UiScreenRectanglePopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  screenRectangleData_ = CastNode<UiDataStorageNodeScreenRectangle>(node);
}

void UiScreenRectanglePopulator::Refresh() {
  screenRectangleData_->screenRectangle.SetValue(
      RectTransformExtensions::GetScreenRectangle(GetComponent<engine::RectTransform>(), canvas_));
}

void UiRectTransformPopulator::Describe(engine::TypeBuilder<UiRectTransformPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("rectTransformData", &UiRectTransformPopulator::rectTransformData_);
  type.Member("id", &UiRectTransformPopulator::id_);
}
ENGINE_REGISTER_TYPE(UiRectTransformPopulator);

void UiRectTransformPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  rectTransformData_ = CastNode<UiDataStorageNodeRectTransform>(node);
}

bool UiRectTransformPopulator::Setup() {
  if (!rectTransformData_ || id_.empty()) {
    return false;
  }
  rectTransformData_->SetInstance(id_, GetComponent<engine::RectTransform>());
  return true;
}

void UiRectTransformFollowerPopulator::Describe(
    engine::TypeBuilder<UiRectTransformFollowerPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("followerData", &UiRectTransformFollowerPopulator::followerData_);
  type.Member("follower", &UiRectTransformFollowerPopulator::follower_);
}
ENGINE_REGISTER_TYPE(UiRectTransformFollowerPopulator);

void UiRectTransformFollowerPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  followerData_ = CastNode<UiDataStorageNodeRectTransformFollower>(node);
}

void UiRectTransformFollowerPopulator::Refresh() {
  const engine::Ref<UiDataStorageNodeTransform>& followed = followerData_->followedTransform;
  const bool hasTarget = followed && followed->GetInstanceCount() > 0;
  if (hasTarget) {
    follower_->rectangle = followed->GetFirstInstanceRectangle();
  }
  follower_->SetEnabled(hasTarget);
}

void UiTransformInsetPopulator::Describe(engine::TypeBuilder<UiTransformInsetPopulator>& type) {
  type.Base<UiPopulator>();
  type.Member("transformInsetData", &UiTransformInsetPopulator::transformInsetData_);
}
ENGINE_REGISTER_TYPE(UiTransformInsetPopulator);

void UiTransformInsetPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  transformInsetData_ = CastNode<UiDataStorageNodeTransformInset>(node);
}

bool UiTransformInsetPopulator::Setup() {
  if (!transformInsetData_) {
    return false;
  }
  inset_ = TransformInsetValue(
      transformInsetData_, transformInsetData_->inset,
      std::make_shared<RectTransformInset>(*GetComponent<engine::RectTransform>()));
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
