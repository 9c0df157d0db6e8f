#pragma once

#include <unordered_set>
#include <vector>

#include "engine/scene/transform.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "framework/ui/data/ui_populator.h"
#include "framework/ui/scrolling/scroll_view_locator.h"

namespace Brumbold::Ui {

// Connects a list element to its data. The data is in a cell: a group of data nodes that were
// cloned for this element. The other UI components inside the element get their nodes from the
// cell. Must be on the element's root object.
//
// A scroll view can scroll to the element by the cell's customIdentifier.
class UiCellPopulator final : public UiPopulator, public IUiLocator {
 public:
  static void Describe(engine::TypeBuilder<UiCellPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return cellData_; }
  // Connects the UI components inside the element to the cell's nodes. Each component gets the node
  // with the same identifier as its old node. If there is none, it keeps its old node.
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

  const std::string& GetId() const override { return cellData_->customIdentifier; }
  // Returns the element's upper right corner. To show the element, a scroll view aligns this corner
  // with its own upper right corner.
  glm::vec2 GetPosition() const override;
  bool IsActive() const override { return IsActiveAndEnabled(); }

  // Drops the references to populators that are about to be destroyed.
  void Dereference(const std::unordered_set<engine::Ref<UiPopulator>>& populatorSet);

 protected:
  bool Setup() override { return static_cast<bool>(cellData_); }
  void Refresh() override {}

 private:
  engine::Ref<UiDataStorageNodeCell> cellData_;
  std::vector<engine::Ref<UiPopulator>> cellElementList_;
};

}  // namespace Brumbold::Ui
