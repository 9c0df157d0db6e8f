#pragma once

#include "framework/ui/data/ui_data_storage_node.h"

namespace Brumbold::Ui {

// The root node of a panel. Its members refer to the nodes that the panel's code uses.
class UiDataStorageNodePanel : public UiDataStorageNode {
 public:
  ENGINE_BASES(UiDataStorageNodePanel, UiDataStorageNode);

 protected:
  UiDataStorageNodePanel() = default;
};

}  // namespace Brumbold::Ui
