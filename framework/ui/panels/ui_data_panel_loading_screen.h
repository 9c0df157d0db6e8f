#pragma once

#include "framework/ui/binding/layout/drawing_order_nodes.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"
#include "framework/ui/data/ui_data_storage_node_panel.h"

namespace Brumbold::Ui {

class UiDataPanelLoadingScreen final : public UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelLoadingScreen>& type);

  // Played forwards to show the screen, and backwards to hide it.
  engine::Ref<UiDataStorageNodeAnimate> mainLoadingTransition;
  engine::Ref<UiDataStorageNodeCanvas> canvas;
  engine::Ref<UiDataStorageNodeText> tipText;
};

}  // namespace Brumbold::Ui
