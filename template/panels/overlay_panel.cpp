/*
 * Drives the overlay by writing values into the nodes of its panel data. Setup copies the host's
 * current banner state into them, then subscribes to later changes and to the message button.
 * Callbacks given to ShowMessage collect in messageHasClosed_ until HideMessage runs them. Setup
 * must come first, because the methods that show or hide something use panelData_ without a check.
 */
#include "template/panels/overlay_panel.h"

#include <utility>

#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/binding/ui_data_storage_node_enable.h"
#include "template/panels/panel_host.h"

namespace Template {

void OverlayPanel::Setup(IPanelHost& game) {
  panelData_ = GetPanelData<UiDataPanelOverlay>();
  SetBannerVisible(game.IsBannerVisible());
  SetDebugBannerVisible(game.IsShowingSimulatedAdverts());
  SetBannerBackgroundVisible(false);
  bannerVisibility_ = game.BannerVisibilityHasChanged().Subscribe(
      [this](bool visible) { SetBannerVisible(visible); });
  buttonPress_ = panelData_->messageButton->PressedAction().Subscribe([this] { HideMessage(); });
}

void OverlayPanel::SetBannerVisible(bool visible) {
  panelData_->bannerEnable->enabledSelf.SetValue(visible);
}

void OverlayPanel::SetDebugBannerVisible(bool visible) {
  panelData_->debugBannerEnable->enabledSelf.SetValue(visible);
}

void OverlayPanel::SetBannerBackgroundVisible(bool visible) {
  panelData_->bannerBackgroundImage->disabled.SetValue(!visible);
}

void OverlayPanel::SetBannerBackgroundColour(const std::optional<engine::Colour>& colour) {
  if (colour) {
    panelData_->bannerBackgroundImage->colour.SetValue(*colour);
  } else {
    panelData_->bannerBackgroundImage->colour.Unset();
  }
}

void OverlayPanel::ShowMessage(const std::string& title, const std::string& body,
                               const std::string& button, Action onComplete) {
  panelData_->messageEnable->enabledSelf.SetValue(true);
  panelData_->messageTitleText->text.SetValue(title);
  panelData_->messageBodyText->text.SetValue(body);
  panelData_->messageButtonText->text.SetValue(button);
  // An empty callback is not stored, because calling an empty std::function in HideMessage would
  // throw. If A and then B are stored before the message closes, closing it runs A, then B.
  if (onComplete) {
    messageHasClosed_.push_back(std::move(onComplete));
  }
}

void OverlayPanel::HideMessage() {
  panelData_->messageEnable->enabledSelf.SetValue(false);
  // Empty the list first, because a callback may show another message, whose own callback must not
  // run yet.
  const std::vector<Action> actions = std::exchange(messageHasClosed_, {});
  for (const Action& action : actions) {
    action();
  }
}

void OverlayPanel::OnShutdown() {
  // Both handlers capture `this`, so end the subscriptions before the panel goes away.
  bannerVisibility_.End();
  buttonPress_.End();
  Panel::OnShutdown();
}

}  // namespace Template
