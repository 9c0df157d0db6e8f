/*
 * Describes the nodes that hold drawing-order values to the type system, each with its base type
 * and members.
 */
#include "framework/ui/binding/layout/drawing_order_nodes.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeCanvas::Describe(engine::TypeBuilder<UiDataStorageNodeCanvas>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeCanvas, disabled, enableSorting);
  // Written out instead of listed in ENGINE_MEMBERS, so that the former name can be attached for
  // data that still uses it.
  type.Member("sortOrder", &UiDataStorageNodeCanvas::sortOrder).FormerName("sortingOrder");
}

void UiDataStorageNodeSortingGroup::Describe(
    engine::TypeBuilder<UiDataStorageNodeSortingGroup>& type) {
  type.Base<UiDataStorageNode>();
  ENGINE_MEMBERS(UiDataStorageNodeSortingGroup, sortingOrder);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeCanvas);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSortingGroup);

}  // namespace Brumbold::Ui
