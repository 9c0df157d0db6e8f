#pragma once

#include <unordered_set>
#include <vector>

#include "engine/scene/transform.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "framework/ui/data/ui_populator.h"
#include "framework/ui/scrolling/scroll_view_locator.h"

namespace Brumbold::Ui {

// Stands on the root of a list's element and binds what is inside to the components of its cell.
// The element can be scrolled to by the identifier that its cell was given.
class UiCellPopulator final : public UiPopulator, public IUiLocator {
 public:
  static void Describe(engine::TypeBuilder<UiCellPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return cellData_; }
  // Each populator inside goes on to the component that has the identifier of its present node; one
  // without such a component keeps its node.
  void Register(const engine::Ref<UiDataStorageNode>& node) override;

  const std::string& GetId() const override { return cellData_->customIdentifier; }
  // The upper right corner, which a scroll view brings to its own.
  glm::vec2 GetPosition() const override;
  bool IsActive() const override { return IsActiveAndEnabled(); }

  // Forgets populators that are about to be destroyed.
  void Dereference(const std::unordered_set<engine::Ref<UiPopulator>>& populatorSet);

 protected:
  bool Setup() override { return static_cast<bool>(cellData_); }
  void Refresh() override {}

 private:
  engine::Ref<UiDataStorageNodeCell> cellData_;
  std::vector<engine::Ref<UiPopulator>> cellElementList_;
};

}  // namespace Brumbold::Ui
