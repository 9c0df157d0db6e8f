#pragma once

#include <vector>

#include "engine/ui/canvas_group.h"
#include "framework/ui/binding/bound_populator.h"
#include "framework/ui/binding/layout/ui_data_storage_node_canvas_group.h"

namespace Brumbold::Ui {

// Fades a canvas group, and tells the data node whether a tap hit this component's object or one of
// its descendants.
class UiCanvasGroupPopulator final : public BoundPopulator<UiDataStorageNodeCanvasGroup> {
 public:
  static void Describe(engine::TypeBuilder<UiCanvasGroupPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  using TouchedObjectInfo = UiDataStorageNodeCanvasGroup::TouchedObjectInfo;

  float GetNextAlpha() const;
  bool IsTapInside(const TouchedObjectInfo& touchedObjectInfo) const;

  engine::Ref<engine::CanvasGroup> canvasGroup_;
  // Whether a tap on one of the object's descendants also counts as a tap on the object itself and
  // on its ancestors.
  bool allowTouchTraverse_ = true;
  FloatValue alphaValue_;
  FloatValue alphaChangeDurationValue_;
  BooleanValue interactableValue_;
  BooleanValue blocksRaycastsValue_;
  BooleanValue ignoreParentGroupsValue_;
};

class UiCanvasGroupCombinedPopulator final
    : public BoundPopulator<UiDataStorageNodeCombinedCanvasGroup> {
 public:
  static void Describe(engine::TypeBuilder<UiCanvasGroupCombinedPopulator>& type);

 protected:
  bool Setup() override;
  void Refresh() override {}

 private:
  bool IsInsideAnyGroup(const engine::Ref<engine::SceneObject>& object) const;

  std::vector<engine::Ref<engine::CanvasGroup>> combinedCanvasGroup_;
};

}  // namespace Brumbold::Ui
