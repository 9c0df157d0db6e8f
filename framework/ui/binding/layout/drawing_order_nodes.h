#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

// Data nodes through which the game controls what is drawn on top.
namespace Brumbold::Ui {

class UiDataStorageNodeCanvas final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeCanvas>& type);

  BooleanValue disabled;
  // Whether sortOrder is used.
  BooleanValue enableSorting;
  IntegerValue sortOrder;
};

// The drawing order of objects in the 3D world.
class UiDataStorageNodeSortingGroup final : public UiDataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeSortingGroup>& type);

  IntegerValue sortingOrder;
};

}  // namespace Brumbold::Ui
