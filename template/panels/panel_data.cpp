/*
 * Describes the panel data classes to the engine's type system. Each Describe names
 * UiDataStorageNodePanel as the base and lists the fields of its class, and the macro after it
 * registers the class. The header only declares the node types, so the includes here bring in node
 * definitions.
 */
#include "template/panels/panel_data.h"

#include "engine/type/type_builder.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/controls/ui_data_storage_node_switch.h"
#include "framework/ui/binding/controls/ui_data_storage_node_text_entry_button.h"
#include "framework/ui/binding/controls/ui_data_storage_node_url_button.h"
#include "framework/ui/binding/layout/drawing_order_nodes.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"

namespace Template {

void UiDataPanelBusy::Describe(engine::TypeBuilder<UiDataPanelBusy>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  // Every field of the class is listed, here and in the other two classes. When you add a field to
  // the header, add it here too.
  ENGINE_MEMBERS(UiDataPanelBusy, rootCanvas, backgroundImage, messageText);
}
ENGINE_REGISTER_TYPE(UiDataPanelBusy);

void UiDataPanelOverlay::Describe(engine::TypeBuilder<UiDataPanelOverlay>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  // OverlayPanel uses all of these fields, so the list must stay in step with that class as well
  // as with the header.
  ENGINE_MEMBERS(UiDataPanelOverlay, bannerEnable, bannerBackgroundImage, debugBannerEnable,
                 messageEnable, messageTitleText, messageBodyText, messageButtonText,
                 messageButton);
}
ENGINE_REGISTER_TYPE(UiDataPanelOverlay);

void UiDataPanelGdpr::Describe(engine::TypeBuilder<UiDataPanelGdpr>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  // The last three entries are plain strings, not nodes. They have default values in the header.
  ENGINE_MEMBERS(UiDataPanelGdpr, modeSelector, fadeAnimate, acceptButton, rejectButton,
                 closeButton, settingsButton, ageSwitch, analyticsSwitch, adsSwitch,
                 informationButton, forgetButton, accessButton, backButton, accessTitleText,
                 nameButton, nameText, emailButton, emailText, sendButton, idfaText, policyButton,
                 partnerButton, iosResetButton, androidResetButton, limitedSelector, attSelector,
                 deviceSelector, deviceSettingsButton, ccpaAllowSaleSwitch, webClose, accessTitle,
                 deleteTitle);
}
ENGINE_REGISTER_TYPE(UiDataPanelGdpr);

}  // namespace Template
