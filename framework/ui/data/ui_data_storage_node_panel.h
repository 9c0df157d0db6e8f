#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// The root of a panel's nodes: its members refer to all that the panel's code works with.
class UiDataStorageNodePanel : public UiDataStorageNode {
 public:
  ENGINE_BASES(UiDataStorageNodePanel, UiDataStorageNode);

 protected:
  UiDataStorageNodePanel() = default;
};

}  // namespace Brumbold::Ui
