/*
 * Registers the loading screen's data node and its three members with the engine's type system, on
 * top of UiDataStorageNodePanel.
 */
#include "framework/ui/panels/ui_data_panel_loading_screen.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataPanelLoadingScreen::Describe(engine::TypeBuilder<UiDataPanelLoadingScreen>& type) {
  type.Base<UiDataStorageNodePanel>();
  ENGINE_MEMBERS(UiDataPanelLoadingScreen, mainLoadingTransition, canvas, tipText);
}
ENGINE_REGISTER_TYPE(UiDataPanelLoadingScreen);

}  // namespace Brumbold::Ui
