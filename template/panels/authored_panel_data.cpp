#include "template/panels/authored_panel_data.h"

#include "engine/type/type_builder.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/controls/ui_data_storage_node_input.h"
#include "framework/ui/binding/controls/ui_data_storage_node_slider.h"
#include "framework/ui/binding/layout/drawing_order_nodes.h"
#include "framework/ui/binding/layout/layout_nodes.h"
#include "framework/ui/binding/layout/ui_data_storage_node_canvas_group.h"
#include "framework/ui/binding/layout/ui_data_storage_node_transform.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image_url.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_video_player.h"
#include "framework/ui/binding/texts/ui_data_storage_node_number_text.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "framework/ui/data/ui_data_storage_node_list.h"

namespace Template {

void UiDataPanelGdprBanner::Describe(engine::TypeBuilder<UiDataPanelGdprBanner>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  type.Member("rootCanvas", &UiDataPanelGdprBanner::rootCanvas);
  type.Member("closeButton", &UiDataPanelGdprBanner::closeButton);
  type.Member("settingsButton", &UiDataPanelGdprBanner::settingsButton);
}
ENGINE_REGISTER_TYPE(UiDataPanelGdprBanner);

void UiDataPanelInGame::Describe(engine::TypeBuilder<UiDataPanelInGame>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  type.Member("bannerSelector", &UiDataPanelInGame::bannerSelector);
}
ENGINE_REGISTER_TYPE(UiDataPanelInGame);

void UiDataPanelBonus::Describe(engine::TypeBuilder<UiDataPanelBonus>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  type.Member("rootCanvas", &UiDataPanelBonus::rootCanvas);
  type.Member("bonusAnimate", &UiDataPanelBonus::bonusAnimate);
  type.Member("closeButton", &UiDataPanelBonus::closeButton);
  type.Member("proceedButton", &UiDataPanelBonus::proceedButton);
}
ENGINE_REGISTER_TYPE(UiDataPanelBonus);

void UiDataPanelCrossPromotion::Describe(engine::TypeBuilder<UiDataPanelCrossPromotion>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  type.Member("canvasGroup", &UiDataPanelCrossPromotion::canvasGroup);
  type.Member("transform", &UiDataPanelCrossPromotion::transform);
  type.Member("videoPlayer", &UiDataPanelCrossPromotion::videoPlayer);
  type.Member("button", &UiDataPanelCrossPromotion::button);
}
ENGINE_REGISTER_TYPE(UiDataPanelCrossPromotion);

void UiDataPanelDebugMenu::Describe(engine::TypeBuilder<UiDataPanelDebugMenu>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  type.Member("modeSelector", &UiDataPanelDebugMenu::modeSelector);
  type.Member("debugButtonCell", &UiDataPanelDebugMenu::debugButtonCell);
  type.Member("debugButtonList", &UiDataPanelDebugMenu::debugButtonList);
  type.Member("debugButton", &UiDataPanelDebugMenu::debugButton);
  type.Member("debugButtonText", &UiDataPanelDebugMenu::debugButtonText);
  type.Member("debugFPSText", &UiDataPanelDebugMenu::debugFPSText);
  type.Member("debugTestText", &UiDataPanelDebugMenu::debugTestText);
  type.Member("debugInfoText", &UiDataPanelDebugMenu::debugInfoText);
  type.Member("debugCloseButton", &UiDataPanelDebugMenu::debugCloseButton);
  type.Member("debugInputToggle", &UiDataPanelDebugMenu::debugInputToggle);
  type.Member("debugInput", &UiDataPanelDebugMenu::debugInput);
  type.Member("debugInputText", &UiDataPanelDebugMenu::debugInputText);
  type.Member("debugInputCancelButton", &UiDataPanelDebugMenu::debugInputCancelButton);
  type.Member("debugInputAcceptButton", &UiDataPanelDebugMenu::debugInputAcceptButton);
  type.Member("debugSliderToggle", &UiDataPanelDebugMenu::debugSliderToggle);
  type.Member("debugInputSlider", &UiDataPanelDebugMenu::debugInputSlider);
  type.Member("debugSliderMin", &UiDataPanelDebugMenu::debugSliderMin);
  type.Member("debugSliderMax", &UiDataPanelDebugMenu::debugSliderMax);
  type.Member("debugSliderProgress", &UiDataPanelDebugMenu::debugSliderProgress);
  type.Member("debugSliderCancelButton", &UiDataPanelDebugMenu::debugSliderCancelButton);
  type.Member("debugSliderAcceptButton", &UiDataPanelDebugMenu::debugSliderAcceptButton);
}
ENGINE_REGISTER_TYPE(UiDataPanelDebugMenu);

void UiDataPanelStreak::Describe(engine::TypeBuilder<UiDataPanelStreak>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  type.Member("backButton", &UiDataPanelStreak::backButton);
  type.Member("streakButton", &UiDataPanelStreak::streakButton);
  type.Member("uploadButton", &UiDataPanelStreak::uploadButton);
  type.Member("gamesSectionTransform", &UiDataPanelStreak::gamesSectionTransform);
  type.Member("aspectRatioFitter", &UiDataPanelStreak::aspectRatioFitter);
  type.Member("pageList", &UiDataPanelStreak::pageList);
  type.Member("gridList", &UiDataPanelStreak::gridList);
  type.Member("gameCell", &UiDataPanelStreak::gameCell);
  type.Member("streakDayCount", &UiDataPanelStreak::streakDayCount);
  type.Member("streakDaysText", &UiDataPanelStreak::streakDaysText);
  type.Member("gameIcon", &UiDataPanelStreak::gameIcon);
  type.Member("gameHighScore", &UiDataPanelStreak::gameHighScore);
  type.Member("gameButton", &UiDataPanelStreak::gameButton);
  type.Member("gamePlayedToggle", &UiDataPanelStreak::gamePlayedToggle);
}
ENGINE_REGISTER_TYPE(UiDataPanelStreak);

void UiDataPanelTips::Describe(engine::TypeBuilder<UiDataPanelTips>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  type.Member("rootCanvas", &UiDataPanelTips::rootCanvas);
  type.Member("rootCanvasGroup", &UiDataPanelTips::rootCanvasGroup);
  type.Member("tapButton", &UiDataPanelTips::tapButton);
  type.Member("titleText", &UiDataPanelTips::titleText);
  type.Member("bodyText", &UiDataPanelTips::bodyText);
  type.Member("pageNumber", &UiDataPanelTips::pageNumber);
  type.Member("pageCount", &UiDataPanelTips::pageCount);
  type.Member("titleSelector", &UiDataPanelTips::titleSelector);
  type.Member("pageSelector", &UiDataPanelTips::pageSelector);
}
ENGINE_REGISTER_TYPE(UiDataPanelTips);

}  // namespace Template
