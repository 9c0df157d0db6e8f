#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "framework/ui/panels/ui_manager.h"
#include "template/panels/panel_data.h"

namespace Template {

class IPanelGame;

// Lies over the game: the ground below the banner advert, and messages that the player confirms.
class OverlayPanel final : public Brumbold::Ui::UiManager::Panel {
 public:
  using Action = std::function<void()>;

  using Panel::Panel;
  void Setup(IPanelGame& game);

  void SetBannerVisible(bool visible);
  void SetDebugBannerVisible(bool visible);
  void SetBannerBackgroundVisible(bool visible);
  // The authored one without a colour.
  void SetBannerBackgroundColour(const std::optional<engine::Colour>& colour);

  // Title and button are texts or the keys of texts, the body is shown as it is. The action runs
  // when the message closes; a further message leaves it waiting.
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
