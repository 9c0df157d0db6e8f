/*
 * Defines the data objects that link panel code to the user interface. A panel fetches its object
 * with GetPanelData, as OverlayPanel::Setup does, then sets values on the nodes or subscribes to
 * their actions. Each class also has a static Describe, which lists its fields for the type
 * system.
 */
#pragma once

#include <string>

#include "framework/ui/data/ui_data_storage_node_panel.h"
#include "template/panels/template_selectors.h"

namespace Brumbold::Ui {
// Declarations are enough for the Ref fields below. Code that uses the members of a node must
// include the header of that node, as overlay_panel.cpp does.
class UiDataStorageNodeAnimate;
class UiDataStorageNodeButton;
class UiDataStorageNodeCanvas;
class UiDataStorageNodeEnable;
class UiDataStorageNodeImage;
class UiDataStorageNodeRawText;
class UiDataStorageNodeSelectorDevice;
class UiDataStorageNodeSelectorToggle;
class UiDataStorageNodeSwitch;
class UiDataStorageNodeText;
class UiDataStorageNodeTextEntryButton;
class UiDataStorageNodeUrlButton;
}  // namespace Brumbold::Ui

// Each class below holds the data nodes through which the code controls one panel.
namespace Template {

// Has no button or switch, so the player cannot act through these nodes.
class UiDataPanelBusy final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelBusy>& type);

  engine::Ref<Brumbold::Ui::UiDataStorageNodeCanvas> rootCanvas;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeImage> backgroundImage;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> messageText;
};

class UiDataPanelOverlay final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelOverlay>& type);

  engine::Ref<Brumbold::Ui::UiDataStorageNodeEnable> bannerEnable;
  // Shown and hidden through `disabled`, the opposite sense to the Enable nodes:
  // SetBannerBackgroundVisible(true) writes false. A colour that is set stays until Unset is
  // called.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeImage> bannerBackgroundImage;
  // Set separately from bannerEnable: Setup takes this one from IsShowingSimulatedAdverts, and
  // changes in banner visibility don't touch it.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeEnable> debugBannerEnable;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeEnable> messageEnable;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> messageTitleText;
  // Raw text, unlike the title and the button, because the body is shown unchanged. The changelog
  // arrives here already formatted.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> messageBodyText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> messageButtonText;
  // A press calls HideMessage, which closes the message and runs the waiting callbacks.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> messageButton;
};

// Mixes nodes that the player operates, nodes that display something, and plain strings.
class UiDataPanelGdpr final : public Brumbold::Ui::UiDataStorageNodePanel {
 public:
  static void Describe(engine::TypeBuilder<UiDataPanelGdpr>& type);

  engine::Ref<UiDataStorageNodeSelectorGdprMode> modeSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeAnimate> fadeAnimate;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> acceptButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> rejectButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> closeButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> settingsButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSwitch> ageSwitch;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSwitch> analyticsSwitch;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSwitch> adsSwitch;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> informationButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> forgetButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> accessButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> backButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeText> accessTitleText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTextEntryButton> nameButton;
  // Raw text, like messageBodyText, so a value is not treated as a translation key. The same holds
  // for emailText and idfaText.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> nameText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeTextEntryButton> emailButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> emailText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> sendButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeRawText> idfaText;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeUrlButton> policyButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeUrlButton> partnerButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeUrlButton> iosResetButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeUrlButton> androidResetButton;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> limitedSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorToggle> attSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSelectorDevice> deviceSelector;
  engine::Ref<Brumbold::Ui::UiDataStorageNodeButton> deviceSettingsButton;
  // Named for allowing the sale, while IPanelHost keeps the opposite choice, SetCcpaDoNotSell.
  // Code that links the two has to invert the value.
  engine::Ref<Brumbold::Ui::UiDataStorageNodeSwitch> ccpaAllowSaleSwitch;
  // Translation keys.
  std::string webClose = "Close";
  std::string accessTitle = "Access my data";
  std::string deleteTitle = "Delete my data";
};

}  // namespace Template
