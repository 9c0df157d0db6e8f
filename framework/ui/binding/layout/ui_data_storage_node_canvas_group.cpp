/*
 * Turns the input module's taps into events that tell whether a tap was inside a canvas group. The
 * nodes don't examine the scene themselves: they pass each tap to their populators and raise the
 * public events once an answer arrives. Both nodes listen from OnInitialise until OnShutdown.
 */
#include "framework/ui/binding/layout/ui_data_storage_node_canvas_group.h"

#include "engine/type/type_builder.h"
#include "framework/ui/data/ui_manager_services.h"

namespace Brumbold::Ui {

void UiDataStorageNodeCanvasGroup::Describe(
    engine::TypeBuilder<UiDataStorageNodeCanvasGroup>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeCanvasGroup, alpha, alphaChangeDuration, interactable,
                 blocksRaycasts, ignoreParentGroups);
}

void UiDataStorageNodeCombinedCanvasGroup::Describe(
    engine::TypeBuilder<UiDataStorageNodeCombinedCanvasGroup>& type) {
  type.Base<UiDataStorageNode>();
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeCanvasGroup);
ENGINE_REGISTER_TYPE(UiDataStorageNodeCombinedCanvasGroup);

bool UiDataStorageNodeCanvasGroup::CheckValidUiTapOnChild(
    const TouchedObjectInfo& touchedObjectInfo) const {
  bool isOnChild = false;
  // Several populators may answer, and one hit is enough. The callback writes to a local variable,
  // so this relies on all answers arriving during Raise.
  processValidUiTapAction_.Raise(touchedObjectInfo,
                                 [&isOnChild](bool isInside) { isOnChild |= isInside; });
  return isOnChild;
}

void UiDataStorageNodeCanvasGroup::OnInitialise(const engine::Ref<UiDataStorageNode>& original) {
  UiDataStorageNode::OnInitialise(original);
  validTapSubscription_ = GetManager()->GetInputModule()->ValidTapOnUiObjectEvent().Subscribe(
      [this](const TouchedObjectInfo& info) { OnValidUiTap(info); });
}

void UiDataStorageNodeCanvasGroup::OnShutdown() {
  // The handler captures this node, so the subscription must not outlive it.
  validTapSubscription_.End();
  UiDataStorageNode::OnShutdown();
}

void UiDataStorageNodeCanvasGroup::OnValidUiTap(const TouchedObjectInfo& touchedObjectInfo) const {
  // Without listeners, the populators needn't search the hierarchy. Otherwise, the event is raised
  // once for each populator that answers, whereas CheckValidUiTapOnChild merges the answers into
  // one.
  if (validUiTapAction_.HasHandlers()) {
    processValidUiTapAction_.Raise(touchedObjectInfo, [this, &touchedObjectInfo](bool isInside) {
      validUiTapAction_.Raise(isInside, touchedObjectInfo);
    });
  }
}

// Called by the populator in response to validTapOnUiObjectEventForPopulator_. Exactly one of the
// two events is raised per call, and neither if no populator answers the tap.
void UiDataStorageNodeCombinedCanvasGroup::OnValidUiTap(bool hasTouchedCurrentGroup) const {
  if (hasTouchedCurrentGroup) {
    onCanvasGroupCombinedClicked_.Raise();
  } else {
    onOutsideCanvasGroupClicked_.Raise();
  }
}

void UiDataStorageNodeCombinedCanvasGroup::OnInitialise(
    const engine::Ref<UiDataStorageNode>& original) {
  UiDataStorageNode::OnInitialise(original);
  validTapSubscription_ = GetManager()->GetInputModule()->ValidTapOnUiObjectEvent().Subscribe(
      [this](const TouchedObjectInfo& info) { validTapOnUiObjectEventForPopulator_.Raise(info); });
}

void UiDataStorageNodeCombinedCanvasGroup::OnShutdown() {
  validTapSubscription_.End();
  UiDataStorageNode::OnShutdown();
}

}  // namespace Brumbold::Ui
