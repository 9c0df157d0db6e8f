#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "framework/ui/panels/ui_manager.h"
#include "template/panels/panel_data.h"

namespace Template {

class IPanelHost;

// Lies above the game. Shows the background of the banner advert, and messages that the player
// confirms.
class OverlayPanel final : public Brumbold::Ui::UiManager::Panel {
 public:
  using Action = std::function<void()>;

  using Panel::Panel;
  void Setup(IPanelHost& game);

  void SetBannerVisible(bool visible);
  void SetDebugBannerVisible(bool visible);
  void SetBannerBackgroundVisible(bool visible);
  // Without a colour, the background gets the colour from the data files.
  void SetBannerBackgroundColour(const std::optional<engine::Colour>& colour);

  // `title` and `button` can be translation keys. `body` is shown unchanged. onComplete runs when
  // the message closes. If a message is already open, the new one replaces it, and runs both
  // callbacks when it closes.
  void ShowMessage(const std::string& title, const std::string& body, const std::string& button,
                   Action onComplete = nullptr);
  void HideMessage();

  void OnShutdown() override;

 private:
  engine::Ref<UiDataPanelOverlay> panelData_;
  engine::Subscription bannerVisibility_;
  engine::Subscription buttonPress_;
  std::vector<Action> messageHasClosed_;
};

}  // namespace Template
