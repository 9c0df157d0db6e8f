/*
 * Connects elements on the screen with their data nodes, in both directions. For positions, Setup
 * fills an empty slot from the element, and Refresh then moves the element to the slot's value,
 * except after a resize of the canvas, when the element's new position may replace the one in the
 * node. The screen rectangle only goes from the element to the node, while followed targets and
 * margins only go from the node to the element.
 */
#include "framework/ui/binding/layout/screen_position_populators.h"

#include "engine/maths/rotation.h"
#include "engine/type/type_builder.h"
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"
#include "framework/ui/data/rect_transform_inset.h"
#include "framework/ui/layout/rect_transform_extensions.h"

namespace Brumbold::Ui {

namespace {

// Assigns `elementValue` to the data node's slot, unless the slot already has a value. Returns the
// slot's value.
template <typename T>
T InitialiseSlot(DataValue<T>& slot, const T& elementValue) {
  // A value that is already in the slot wins. With an element at (10, 20, 0), an empty slot
  // becomes (10, 20, 0), but a slot with (5, 5, 0) keeps its value, and Refresh will move the
  // element there.
  const T value = slot.IsAssigned() ? slot.GetValue() : elementValue;
  slot.SetValue(value);
  return value;
}

}  // namespace

// These members are defined here and not in the header, so the template can only be fully
// instantiated in this source file.
template <typename TNode>
bool ScreenPositionPopulator<TNode>::Setup() {
  const engine::Ref<TNode>& node = this->node_;
  if (!node) {
    return false;
  }
  const glm::vec3 position =
      InitialiseSlot(node->screenPosition, this->GetTransform()->GetPosition());
  screenPosition_ = ElementValueTypes::Vector3Value(node, node->screenPosition, position);
  return true;
}

template <typename TNode>
void ScreenPositionPopulator<TNode>::Refresh() {
  // HasCanvasChanged also uses up the change for OnLateFrame, because both ask the same detector.
  // Suppose the element was last moved to (100, 50, 0). After a resize, the same value in the node
  // is replaced by the element's new position, but (200, 50, 0) counts as set by the game and
  // moves the element. Before the first move lastPosition_ is empty and equals no position, so the
  // element is moved.
  const glm::vec3 position = screenPosition_.GetValue();
  // After a resize, the node's position is outdated, unless the game has set a new one.
  if (this->HasCanvasChanged() && position == lastPosition_) {
    UpdateNodeFromElement();
  } else {
    this->GetTransform()->SetPosition(position);
    lastPosition_ = position;
  }
}

void UiScreenPositionPopulator::Describe(engine::TypeBuilder<UiScreenPositionPopulator>& type) {
  type.Base<ScreenPositionPopulator<UiDataStorageNodeScreenPosition>>();
  type.Member("screenPositionData", &UiScreenPositionPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiScreenPositionPopulator);

void UiScreenPositionAndRotationPopulator::Describe(
    engine::TypeBuilder<UiScreenPositionAndRotationPopulator>& type) {
  type.Base<ScreenPositionPopulator<UiDataStorageNodeScreenPositionAndRotation>>();
  type.Member("screenPositionAndRotationData", &UiScreenPositionAndRotationPopulator::node_);
}
ENGINE_REGISTER_TYPE(UiScreenPositionAndRotationPopulator);

bool UiScreenPositionAndRotationPopulator::Setup() {
  // The base class checks node_, which is used below without another check.
  if (!ScreenPositionPopulator::Setup()) {
    return false;
  }
  const float elementRotation = engine::EulerFromRotation(GetTransform()->GetRotation()).z;
  const float rotation = InitialiseSlot(node_->rotation, elementRotation);
  rotation_ = FloatValue(node_, node_->rotation, rotation);
  return true;
}

void UiScreenPositionAndRotationPopulator::RegisterObservers() {
  ScreenPositionPopulator::RegisterObservers();
  RegisterForObservation(rotation_);
}

// An element that starts with the angles (30, 0, 45) and a node without a rotation ends up at (0,
// 0, 45): Setup stores only the 45, and this call sets the other two angles to 0.
void UiScreenPositionAndRotationPopulator::Refresh() {
  ScreenPositionPopulator::Refresh();
  GetTransform()->SetRotation(engine::RotationFromEuler({0, 0, rotation_.GetValue()}));
}

void UiScreenRectanglePopulator::Describe(engine::TypeBuilder<UiScreenRectanglePopulator>& type) {
  type.Base<PixelPopulator<UiDataStorageNodeScreenRectangle>>();
  type.Member("screenRectangleData", &UiScreenRectanglePopulator::node_);
  ENGINE_MEMBERS(UiScreenRectanglePopulator, canvas_);
}
ENGINE_REGISTER_TYPE(UiScreenRectanglePopulator);

// Called by Refresh, and by OnLateFrame after a resize. OnLateFrame first forces the canvases to
// update, so that the rectangle is taken from the new layout.
void UiScreenRectanglePopulator::UpdateNodeFromElement() {
  node_->screenRectangle.SetValue(
      RectTransformExtensions::GetScreenRectangle(GetComponent<engine::RectTransform>(), canvas_));
}

void UiRectTransformPopulator::Describe(engine::TypeBuilder<UiRectTransformPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeRectTransform>>();
  type.Member("rectTransformData", &UiRectTransformPopulator::node_);
  ENGINE_MEMBERS(UiRectTransformPopulator, id_);
}
ENGINE_REGISTER_TYPE(UiRectTransformPopulator);

// An element without an ID is not registered. If two elements share an ID, the one that is set up
// later replaces the other in the node.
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
  // The rectangle is assigned before the follower is enabled, so the follower doesn't start with
  // an outdated target. Without a target the old rectangle stays in place, but the follower is
  // disabled.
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
  // Has to be saved before Refresh stretches the element, because Refresh restores this layout
  // when the node has no margins.
  originalPlace_ = SavedElementLayout(*GetComponent<engine::RectTransform>());
  return true;
}

void UiTransformInsetPopulator::Refresh() {
  const engine::Ref<engine::RectTransform> element = GetComponent<engine::RectTransform>();
  if (!node_->inset.IsAssigned()) {
    originalPlace_.ApplyTo(*element);
    return;
  }
  // Stretch the element over its parent, except for the margins.
  const RectTransformInset& inset = *node_->inset.GetValue();
  // With the anchors in opposite corners of the parent, the offsets act as margins. In a parent of
  // 200 by 100, offsets of (10, 10) and (-10, -10) give an element of 180 by 80.
  element->SetAnchorMin({0, 0});
  element->SetAnchorMax({1, 1});
  element->SetPivot({0.5f, 0.5f});
  element->SetOffsetMin(inset.GetOffsetMinimum());
  element->SetOffsetMax(inset.GetOffsetMaximum());
}

}  // namespace Brumbold::Ui
