#include "framework/ui/binding/controls/ui_button_draggable_populator.h"

#include <utility>

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

ENGINE_REGISTER_TYPE(UiButtonDraggablePopulator);

void UiButtonDraggablePopulator::Refresh() {
  UiButtonPopulator::Refresh();
  // Drop the drag even if the button is disabled, so that it isn't reported later.
  std::optional<engine::PointerEventData> drag = std::exchange(dragData_, {});
  const auto node = node_.As<UiDataStorageNodeDraggableButton>();
  if (drag && node && IsInteractable()) {
    node->OnDrag(&*drag);
  }
}

}  // namespace Brumbold::Ui
