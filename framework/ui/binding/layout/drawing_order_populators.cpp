/*
 * Applies drawing-order values from data nodes to canvases and sorting groups. Setup binds each
 * value and reads the component's current setting, and Refresh writes the bound values back to the
 * component. The canvas populator also registers its values for observation.
 */
#include "framework/ui/binding/layout/drawing_order_populators.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiCanvasPopulator::Describe(engine::TypeBuilder<UiCanvasPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeCanvas>>();
  type.Member("canvasData", &UiCanvasPopulator::node_);
  ENGINE_MEMBERS(UiCanvasPopulator, canvas_);
}

void UiSortingGroupPopulator::Describe(engine::TypeBuilder<UiSortingGroupPopulator>& type) {
  type.Base<BoundPopulator<UiDataStorageNodeSortingGroup>>();
  ENGINE_MEMBERS(UiSortingGroupPopulator, sortingGroup_);
  type.Member("sortingGroupData", &UiSortingGroupPopulator::node_);
}

ENGINE_REGISTER_TYPE(UiCanvasPopulator);
ENGINE_REGISTER_TYPE(UiSortingGroupPopulator);

bool UiCanvasPopulator::Setup() {
  if (!node_ || !canvas_) {
    return false;
  }
  // The node stores the opposite of what the canvas reports. An enabled canvas gives false here,
  // and Refresh negates the value again, so false leads to SetActive(true).
  disabled_ = BooleanValue(node_, node_->disabled, !canvas_->IsEnabled());
  overrideSorting_ = BooleanValue(node_, node_->enableSorting, canvas_->OverridesSorting());
  sortOrder_ = IntegerValue(node_, node_->sortOrder, canvas_->GetSortingOrder());
  return true;
}

void UiCanvasPopulator::Refresh() {
  if (canvas_) {
    canvas_->GetSceneObject()->SetActive(!disabled_.GetValue());
    canvas_->SetOverridesSorting(overrideSorting_.GetValue());
    canvas_->SetSortingOrder(sortOrder_.GetValue());
  }
}

// Covers the same three values that Refresh reads. If Refresh starts to use another one, register
// it here too.
void UiCanvasPopulator::RegisterObservers() {
  RegisterForObservation(disabled_);
  RegisterForObservation(overrideSorting_);
  RegisterForObservation(sortOrder_);
}

bool UiSortingGroupPopulator::Setup() {
  if (!node_ || !sortingGroup_) {
    return false;
  }
  // Read the group's own order before Refresh replaces it.
  sortingOrder_ = IntegerValue(node_, node_->sortingOrder, sortingGroup_->sortingOrder);
  return true;
}

void UiSortingGroupPopulator::Refresh() {
  if (sortingGroup_) {
    sortingGroup_->sortingOrder = sortingOrder_.GetValue();
  }
}

}  // namespace Brumbold::Ui
