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
  type.Member("rootCanvas", &UiDataPanelBusy::rootCanvas);
  type.Member("backgroundImage", &UiDataPanelBusy::backgroundImage);
  type.Member("messageText", &UiDataPanelBusy::messageText);
}
ENGINE_REGISTER_TYPE(UiDataPanelBusy);

void UiDataPanelOverlay::Describe(engine::TypeBuilder<UiDataPanelOverlay>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  type.Member("bannerEnable", &UiDataPanelOverlay::bannerEnable);
  type.Member("bannerBackgroundImage", &UiDataPanelOverlay::bannerBackgroundImage);
  type.Member("debugBannerEnable", &UiDataPanelOverlay::debugBannerEnable);
  type.Member("messageEnable", &UiDataPanelOverlay::messageEnable);
  type.Member("messageTitleText", &UiDataPanelOverlay::messageTitleText);
  type.Member("messageBodyText", &UiDataPanelOverlay::messageBodyText);
  type.Member("messageButtonText", &UiDataPanelOverlay::messageButtonText);
  type.Member("messageButton", &UiDataPanelOverlay::messageButton);
}
ENGINE_REGISTER_TYPE(UiDataPanelOverlay);

void UiDataPanelGdpr::Describe(engine::TypeBuilder<UiDataPanelGdpr>& type) {
  type.Base<Brumbold::Ui::UiDataStorageNodePanel>();
  type.Member("modeSelector", &UiDataPanelGdpr::modeSelector);
  type.Member("fadeAnimate", &UiDataPanelGdpr::fadeAnimate);
  type.Member("acceptButton", &UiDataPanelGdpr::acceptButton);
  type.Member("rejectButton", &UiDataPanelGdpr::rejectButton);
  type.Member("closeButton", &UiDataPanelGdpr::closeButton);
  type.Member("settingsButton", &UiDataPanelGdpr::settingsButton);
  type.Member("ageSwitch", &UiDataPanelGdpr::ageSwitch);
  type.Member("analyticsSwitch", &UiDataPanelGdpr::analyticsSwitch);
  type.Member("adsSwitch", &UiDataPanelGdpr::adsSwitch);
  type.Member("informationButton", &UiDataPanelGdpr::informationButton);
  type.Member("forgetButton", &UiDataPanelGdpr::forgetButton);
  type.Member("accessButton", &UiDataPanelGdpr::accessButton);
  type.Member("backButton", &UiDataPanelGdpr::backButton);
  type.Member("accessTitleText", &UiDataPanelGdpr::accessTitleText);
  type.Member("nameButton", &UiDataPanelGdpr::nameButton);
  type.Member("nameText", &UiDataPanelGdpr::nameText);
  type.Member("emailButton", &UiDataPanelGdpr::emailButton);
  type.Member("emailText", &UiDataPanelGdpr::emailText);
  type.Member("sendButton", &UiDataPanelGdpr::sendButton);
  type.Member("idfaText", &UiDataPanelGdpr::idfaText);
  type.Member("policyButton", &UiDataPanelGdpr::policyButton);
  type.Member("partnerButton", &UiDataPanelGdpr::partnerButton);
  type.Member("iosResetButton", &UiDataPanelGdpr::iosResetButton);
  type.Member("androidResetButton", &UiDataPanelGdpr::androidResetButton);
  type.Member("limitedSelector", &UiDataPanelGdpr::limitedSelector);
  type.Member("attSelector", &UiDataPanelGdpr::attSelector);
  type.Member("deviceSelector", &UiDataPanelGdpr::deviceSelector);
  type.Member("deviceSettingsButton", &UiDataPanelGdpr::deviceSettingsButton);
  type.Member("ccpaAllowSaleSwitch", &UiDataPanelGdpr::ccpaAllowSaleSwitch);
  type.Member("webClose", &UiDataPanelGdpr::webClose);
  type.Member("accessTitle", &UiDataPanelGdpr::accessTitle);
  type.Member("deleteTitle", &UiDataPanelGdpr::deleteTitle);
}
ENGINE_REGISTER_TYPE(UiDataPanelGdpr);

}  // namespace Template
