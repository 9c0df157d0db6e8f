#include "framework/ui/panels/ui_data_panel_loading_screen.h"

#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

void UiDataPanelLoadingScreen::Describe(engine::TypeBuilder<UiDataPanelLoadingScreen>& type) {
  type.Base<UiDataStorageNodePanel>();
  type.Member("mainLoadingTransition", &UiDataPanelLoadingScreen::mainLoadingTransition);
  type.Member("canvas", &UiDataPanelLoadingScreen::canvas);
  type.Member("tipText", &UiDataPanelLoadingScreen::tipText);
}
ENGINE_REGISTER_TYPE(UiDataPanelLoadingScreen);

}  // namespace Brumbold::Ui
