#pragma once

#include <unordered_set>
#include <vector>

#include "engine/scene/transform.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "framework/ui/data/ui_populator.h"
#include "framework/ui/scrolling/scroll_view_locator.h"

namespace Brumbold::Ui {

// Shows the data of a list element, which is stored in the nodes of a cell. Must be on the
// element's root object. Gives the cell's nodes to the populators inside the element. A scroll view
// can scroll to the element by the cell's customIdentifier.
class UiCellPopulator final : public UiPopulator, public IUiLocator {
 public:
  static void Describe(engine::TypeBuilder<UiCellPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return cellData_; }
  // Connects each populator in the element to the cell's clone of its node. If the cell has no
  // clone with the same identifier, the populator keeps its node.
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

  const std::string& GetId() const override { return cellData_->customIdentifier; }
  // The upper right corner, which a scroll view aligns with its own.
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
