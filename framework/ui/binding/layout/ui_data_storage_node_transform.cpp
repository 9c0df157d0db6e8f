/*
 * Keeps, for each identifier, the placement that an object last reported, and lets one node copy a
 * placement from another. RegisterInstance stores an entry and then raises an event. A following
 * node handles that event in UpdateFollowOtherElement, which writes the node's own screenPosition
 * or screenRectangle. FollowOtherElement itself copies nothing, so the first value arrives with
 * the next registration in the followed node.
 */
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"

#include <algorithm>

#include "engine/type/type_builder.h"
#include "framework/utilities/maths/rect_extensions.h"

namespace Brumbold::Ui {

void UiDataStorageNodeTransform::Describe(engine::TypeBuilder<UiDataStorageNodeTransform>& type) {
  using Node = UiDataStorageNodeTransform;
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(Node, screenRectangle, screenPosition, rotation, screenPositionWeight, scaleCamera,
                 scaleOffset, scaleMultiplier);
}
ENGINE_REGISTER_TYPE(UiDataStorageNodeTransform);

void UiDataStorageNodeTransform::RegisterInstance(const std::string& instanceIdentifier,
                                                  bool enabled, const glm::vec3& position,
                                                  const engine::Rectangle& rectangle,
                                                  float screenRotation) {
  if (instanceIdentifier.empty()) {
    return;
  }
  // A known identifier has its entry overwritten, so GetInstanceCount doesn't grow when the same
  // object registers in every frame.
  Instance* instance = instanceMap_.Find(instanceIdentifier);
  if (instance == nullptr) {
    instance = &instanceMap_.Add(instanceIdentifier, {});
  }
  *instance = {enabled, position, rectangle, screenRotation};
  // Must come after the entry is stored, because followers read it back through GetFirstInstance
  // or GetInstance while they handle the event.
  registerInstanceEvent_.Raise(instanceIdentifier, this);
}

// Raises no event, so a follower keeps the last value that it copied.
void UiDataStorageNodeTransform::UnregisterInstance(const std::string& instanceIdentifier) {
  instanceMap_.Remove(instanceIdentifier);
}

const UiDataStorageNodeTransform::Instance& UiDataStorageNodeTransform::GetFirstInstance() const {
  if (instanceMap_.IsEmpty()) {
    throw engine::InvalidOperationError("No object has been registered.");
  }
  return instanceMap_.begin()->second;
}

const UiDataStorageNodeTransform::Instance& UiDataStorageNodeTransform::GetInstance(
    const std::string& instanceIdentifier) const {
  const Instance* const instance = instanceMap_.Find(instanceIdentifier);
  if (instance == nullptr) {
    throw engine::KeyNotFoundError("No object is registered as \"" + instanceIdentifier + "\".");
  }
  return *instance;
}

// Leaves `instanceIdentifier` unchanged if no object is enabled.
bool UiDataStorageNodeTransform::TryGetEnabledInstance(std::string& instanceIdentifier) const {
  const auto found = std::find_if(instanceMap_.begin(), instanceMap_.end(),
                                  [](const auto& entry) { return entry.second.enabled; });
  if (found == instanceMap_.end()) {
    return false;
  }
  instanceIdentifier = found->first;
  return true;
}

bool UiDataStorageNodeTransform::HasEnabledInstance() const {
  std::string ignored;
  return TryGetEnabledInstance(ignored);
}

void UiDataStorageNodeTransform::FollowOtherElement(
    const engine::Ref<UiDataStorageNodeTransform>& follow, FollowMode mode,
    const glm::vec3& screenOffset, const std::string& id) {
  // Ends an earlier subscription first, so that the node follows one other node at a time.
  UnfollowOtherElement();
  followSubscription_ = follow->OnRegisterInstance().Subscribe(
      [this](const std::string& instanceIdentifier,
             const engine::Ref<UiDataStorageNodeTransform>& transform) {
        UpdateFollowOtherElement(instanceIdentifier, transform);
      });
  followTransform_ = follow;
  followMode_ = mode;
  followScreenOffset_ = screenOffset;
  followId_ = id;
}

void UiDataStorageNodeTransform::UnfollowOtherElement() {
  followSubscription_.End();
  followTransform_ = nullptr;
  followId_.clear();
}

void UiDataStorageNodeTransform::UpdateFollowOtherElement(
    const std::string& id, const engine::Ref<UiDataStorageNodeTransform>& transform) {
  if (!transform || transform != followTransform_) {
    throw engine::InvalidOperationError("Got and event from a transform that isn't being followed");
  }
  // With followId_ "b", a registration of "a" is ignored. With an empty followId_, each
  // registration gets past this check, but the value still comes from the first entry: if that is
  // "a", an event for "b" copies "a" again.
  if (!followId_.empty() && id != followId_) {
    return;
  }
  const Instance& instance =
      followId_.empty() ? transform->GetFirstInstance() : transform->GetInstance(id);
  switch (followMode_) {
    case FollowMode::Position:
      // The whole offset counts here, including z. The rectangle below only takes x and y: of an
      // offset (10, 5, 2), it gets (10, 5).
      screenPosition.SetValue(instance.position + followScreenOffset_);
      return;
    case FollowMode::Rectangle:
      screenRectangle.SetValue(
          RectExtensions::Offset(instance.rectangle, glm::vec2(followScreenOffset_)));
      return;
  }
  throw engine::ArgumentError("Cannot update transform in this mode: " +
                              engine::GetEnumerationName(followMode_));
}

// The callback from FollowOtherElement holds a plain `this`, so the subscription must not outlive
// this node.
void UiDataStorageNodeTransform::OnShutdown() {
  UnfollowOtherElement();
  registerInstanceEvent_.Clear();
  UiDataStorageNode::OnShutdown();
}

}  // namespace Brumbold::Ui
