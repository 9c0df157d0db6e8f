#include "framework/ui/binding/layout/drawing_order_nodes.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataStorageNodeCanvas::Describe(engine::TypeBuilder<UiDataStorageNodeCanvas>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("disabled", &UiDataStorageNodeCanvas::disabled);
  type.Member("enableSorting", &UiDataStorageNodeCanvas::enableSorting);
  type.Member("sortOrder", &UiDataStorageNodeCanvas::sortOrder).FormerName("sortingOrder");
}

void UiDataStorageNodeSortingGroup::Describe(
    engine::TypeBuilder<UiDataStorageNodeSortingGroup>& type) {
  type.Base<UiDataStorageNode>();
  type.Member("sortingOrder", &UiDataStorageNodeSortingGroup::sortingOrder);
}

ENGINE_REGISTER_TYPE(UiDataStorageNodeCanvas);
ENGINE_REGISTER_TYPE(UiDataStorageNodeSortingGroup);

}  // namespace Brumbold::Ui
