/*
 * Applies the values of a data node to a canvas group, and works out whether a tap landed inside
 * one group or inside any of several. The nodes receive the taps and ask through events; the
 * populators answer by walking up the scene hierarchy from the tapped object. The single group
 * answers through a callback and respects allowTouchTraverse_, while the combined one calls its
 * node directly and ignores that flag.
 */
#include "framework/ui/binding/layout/ui_canvas_group_populator.h"

#include <algorithm>

#include "engine/maths/interpolation.h"
#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

namespace {

// Both populators use this, so they agree on which object a tap belongs to. The result may be
// null, which both treat as a tap outside.
engine::Ref<engine::SceneObject> GetTappedObject(
    const StandaloneInputModuleExtended::TouchedObjectInfo& info) {
  return info.IsPressable() ? info.relatedPressableObject : info.touchedObject;
}

// The ancestor itself counts as within. The walk ends with null above the topmost object, so a
// null object or one from another branch gives false.
bool IsWithin(engine::Ref<engine::SceneObject> object,
              const engine::Ref<engine::SceneObject>& ancestor) {
  while (object && !(object == ancestor)) {
    object = object->GetParent();
  }
  return static_cast<bool>(object);
}

}  // namespace

void UiCanvasGroupPopulator::Describe(engine::TypeBuilder<UiCanvasGroupPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeCanvasGroup>>();
  type.Member("canvasGroupData", &UiCanvasGroupPopulator::node_);
  ENGINE_MEMBERS(UiCanvasGroupPopulator, allowTouchTraverse_, canvasGroup_);
}

void UiCanvasGroupCombinedPopulator::Describe(
    engine::TypeBuilder<UiCanvasGroupCombinedPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeCombinedCanvasGroup>>();
  type.Member("canvasGroupCombinedData", &UiCanvasGroupCombinedPopulator::node_);
  ENGINE_MEMBERS(UiCanvasGroupCombinedPopulator, combinedCanvasGroup_);
}

ENGINE_REGISTER_TYPE(UiCanvasGroupPopulator);
ENGINE_REGISTER_TYPE(UiCanvasGroupCombinedPopulator);

bool UiCanvasGroupPopulator::Setup() {
  if (!node_ || !canvasGroup_) {
    return false;
  }
  alphaValue_ = FloatValue(node_, node_->alpha, canvasGroup_->GetAlpha());
  // The default duration of 0 makes the alpha change at once unless the node asks for a fade.
  alphaChangeDurationValue_ = FloatValue(node_, node_->alphaChangeDuration, 0);
  interactableValue_ = BooleanValue(node_, node_->interactable, canvasGroup_->IsInteractable());
  blocksRaycastsValue_ = BooleanValue(node_, node_->blocksRaycasts, canvasGroup_->BlocksRaycasts());
  ignoreParentGroupsValue_ =
      BooleanValue(node_, node_->ignoreParentGroups, canvasGroup_->IgnoresParentGroups());
  AddSubscription(node_->ProcessValidUiTapAction().Subscribe(
      [this](const TouchedObjectInfo& info,
             const UiDataStorageNodeCanvasGroup::TapResultCallback& answer) {
        // Answer before this handler returns. The node's callbacks hold references to its local
        // variables and parameters, which are gone afterwards.
        answer(IsTapInside(info));
      }));
  return true;
}

void UiCanvasGroupPopulator::Refresh() {
  if (canvasGroup_) {
    canvasGroup_->SetAlpha(GetNextAlpha());
    canvasGroup_->SetInteractable(interactableValue_.GetValue());
    canvasGroup_->SetBlocksRaycasts(blocksRaycastsValue_.GetValue());
    canvasGroup_->SetIgnoresParentGroups(ignoreParentGroupsValue_.GetValue());
  }
}

float UiCanvasGroupPopulator::GetNextAlpha() const {
  const float target = alphaValue_.GetValue();
  const float duration = alphaChangeDurationValue_.GetValue();
  // This also prevents a division by 0 below.
  if (duration <= 0) {
    return target;
  }
  // The step is the part of the full range from 0 to 1 that fits in this frame. With a frame of
  // 0.02 s and a duration of 0.5 s, it is 0.04, so a fade from 1 to 0 takes 25 frames and one from
  // 0.5 to 0 about half as many. The fade starts from the group's current alpha, so a target that
  // changes halfway causes no jump.
  const float step = node_->GetManager()->GetDeltaTime() / duration;
  return engine::MoveTowards(canvasGroup_->GetAlpha(), target, step);
}

bool UiCanvasGroupPopulator::IsTapInside(const TouchedObjectInfo& touchedObjectInfo) const {
  const engine::Ref<engine::SceneObject> tapped = GetTappedObject(touchedObjectInfo);
  if (!tapped) {
    return false;
  }
  // A tap directly on this object counts even if allowTouchTraverse_ is false, because the flag is
  // only checked on ancestors of the tapped object.
  if (tapped == GetSceneObject()) {
    return true;
  }
  for (engine::Ref<engine::SceneObject> ancestor = tapped->GetParent(); ancestor;
       ancestor = ancestor->GetParent()) {
    // A group without allowTouchTraverse_ ignores taps on its descendants, and also hides them from
    // the groups above it.
    const auto group = ancestor->GetComponent<UiCanvasGroupPopulator>();
    // Check this before comparing with the own object, so that a group's own flag can reject its
    // descendants too. Suppose group A contains group B, which contains a button, and only B lacks
    // the flag. A tap on the button is outside both groups, but a tap on B itself is inside both.
    if (group && !group->allowTouchTraverse_) {
      return false;
    }
    if (ancestor == GetSceneObject()) {
      return true;
    }
  }
  return false;
}

bool UiCanvasGroupCombinedPopulator::Setup() {
  if (!node_ || combinedCanvasGroup_.empty()) {
    return false;
  }
  AddSubscription(node_->ValidTapOnUiObjectEventForPopulator().Subscribe(
      [this](const UiDataStorageNodeCombinedCanvasGroup::TouchedObjectInfo& info) {
        // Gives one answer for all groups together. With one answer per group, a tap inside one of
        // them would also be reported as outside the others.
        node_->OnValidUiTap(IsInsideAnyGroup(GetTappedObject(info)));
      }));
  return true;
}

bool UiCanvasGroupCombinedPopulator::IsInsideAnyGroup(
    const engine::Ref<engine::SceneObject>& object) const {
  return std::any_of(combinedCanvasGroup_.begin(), combinedCanvasGroup_.end(),
                     [&object](const engine::Ref<engine::CanvasGroup>& group) {
                       // Empty entries in the list are skipped.
                       return group && IsWithin(object, group->GetSceneObject());
                     });
}

}  // namespace Brumbold::Ui
