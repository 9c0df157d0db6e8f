#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

// Which parts of a panel are drawn above which.
namespace Brumbold::Ui {

class UiDataStorageNodeCanvas final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeCanvas>& type);

  BooleanValue disabled;
  // Whether the order counts.
  BooleanValue enableSorting;
  IntegerValue sortOrder;
};

// For what the world's camera draws.
class UiDataStorageNodeSortingGroup final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeSortingGroup>& type);

  IntegerValue sortingOrder;
};

}  // namespace Brumbold::Ui
