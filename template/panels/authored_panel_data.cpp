/*
 * Describes the data classes of the optional panels to the engine's type system. Each Describe
 * method names the base class and lists the fields from the header, and the registration below it
 * adds the class. There is no other logic here: working with the nodes is left to the panel
 * classes. When a field is added, renamed or removed in the header, the matching list must change
 * too.
 */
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
  // The class comes first, followed by its fields. The other lists in this file have the same
  // form.
  ENGINE_MEMBERS(UiDataPanelGdprBanner, rootCanvas, closeButton, settingsButton);
}
ENGINE_REGISTER_TYPE(UiDataPanelGdprBanner);

void UiDataPanelInGame::Describe(engine::TypeBuilder<UiDataPanelInGame>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  ENGINE_MEMBERS(UiDataPanelInGame, bannerSelector);
}
ENGINE_REGISTER_TYPE(UiDataPanelInGame);

void UiDataPanelBonus::Describe(engine::TypeBuilder<UiDataPanelBonus>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  ENGINE_MEMBERS(UiDataPanelBonus, rootCanvas, bonusAnimate, closeButton, proceedButton);
}
ENGINE_REGISTER_TYPE(UiDataPanelBonus);

void UiDataPanelCrossPromotion::Describe(engine::TypeBuilder<UiDataPanelCrossPromotion>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  ENGINE_MEMBERS(UiDataPanelCrossPromotion, canvasGroup, transform, videoPlayer, button);
}
ENGINE_REGISTER_TYPE(UiDataPanelCrossPromotion);

void UiDataPanelDebugMenu::Describe(engine::TypeBuilder<UiDataPanelDebugMenu>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  // All 21 fields are listed, in the order of the header: first the mode, the button list and the
  // texts, then the input group, then the slider group. Keeping this order makes a forgotten field
  // easy to spot.
  ENGINE_MEMBERS(UiDataPanelDebugMenu, modeSelector, debugButtonCell, debugButtonList, debugButton,
                 debugButtonText, debugFPSText, debugTestText, debugInfoText, debugCloseButton,
                 debugInputToggle, debugInput, debugInputText, debugInputCancelButton,
                 debugInputAcceptButton, debugSliderToggle, debugInputSlider, debugSliderMin,
                 debugSliderMax, debugSliderProgress, debugSliderCancelButton,
                 debugSliderAcceptButton);
}
ENGINE_REGISTER_TYPE(UiDataPanelDebugMenu);

void UiDataPanelStreak::Describe(engine::TypeBuilder<UiDataPanelStreak>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  // The list holds all 14 fields of the class, again in the order of the header.
  ENGINE_MEMBERS(UiDataPanelStreak, backButton, streakButton, uploadButton, gamesSectionTransform,
                 aspectRatioFitter, pageList, gridList, gameCell, streakDayCount, streakDaysText,
                 gameIcon, gameHighScore, gameButton, gamePlayedToggle);
}
ENGINE_REGISTER_TYPE(UiDataPanelStreak);

void UiDataPanelTips::Describe(engine::TypeBuilder<UiDataPanelTips>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  // The list holds all nine fields. The two selectors come last, although one of them belongs by
  // name to the title.
  ENGINE_MEMBERS(UiDataPanelTips, rootCanvas, rootCanvasGroup, tapButton, titleText, bodyText,
                 pageNumber, pageCount, titleSelector, pageSelector);
}
ENGINE_REGISTER_TYPE(UiDataPanelTips);

}  // namespace Template
