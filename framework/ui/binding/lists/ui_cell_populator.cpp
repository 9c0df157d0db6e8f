/*
 * Switches the UI components of a list element over to the nodes of its cell, and gives scroll
 * views a corner of the element to scroll to.
 */
#include "framework/ui/binding/lists/ui_cell_populator.h"

#include "engine/type/type_builder.h"
#include "engine/ui/rect_transform.h"

namespace Brumbold::Ui {

void UiCellPopulator::Describe(engine::TypeBuilder<UiCellPopulator>& type) {
  type.Base<UiPopulator>();
  type.Base<IUiLocator>();
  ENGINE_MEMBERS(UiCellPopulator, cellData_, cellElementList_);
}
ENGINE_REGISTER_TYPE(UiCellPopulator);

void UiCellPopulator::Register(const engine::Ref<UiDataStorageNode>& node) {
  cellData_ = CastNode<UiDataStorageNodeCell>(node);
  for (const engine::Ref<UiPopulator>& populator : cellElementList_) {
    // The populator's present node is the search key, so it has to be read before Register
    // replaces it.
    if (const engine::Ref<UiDataStorageNode> cellNode = cellData_->FindNode(populator->GetNode())) {
      populator->Register(cellNode);
    }
  }
}

glm::vec2 UiCellPopulator::GetPosition() const {
  const glm::vec2 position(GetTransform()->GetLocalPosition());
  const auto element = GetTransform().As<engine::RectTransform>();
  // For example, a local position (100, -50) and a rectangle maximum (40, 15) give (140, -35).
  // Without a RectTransform, the local position is returned as it is.
  return element ? position + element->GetRectangle().Max() : position;
}

void UiCellPopulator::Dereference(
    const std::unordered_set<engine::Ref<UiPopulator>>& populatorSet) {
  std::erase_if(cellElementList_, [&populatorSet](const engine::Ref<UiPopulator>& populator) {
    return populatorSet.contains(populator);
  });
}

}  // namespace Brumbold::Ui
