#pragma once

#include <functional>
#include <string>
#include <vector>

#include "framework/kernel/debug_log_type.h"
#include "framework/ui/panels/ui_manager.h"
#include "template/panels/panel_data.h"

namespace Brumbold::Utilities::Adverts {
class AdvertManager;
}

namespace Template {

class IPanelHost;

// Asks the player for consent, and shows which data the game has about them. The choices take
// effect when the panel closes.
class GdprPanel final : public Brumbold::Ui::UiManager::Panel, public Brumbold::IDebugLogType {
 public:
  ENGINE_BASES(GdprPanel, Brumbold::IDebugLogType);

  using AdvertManager = Brumbold::Utilities::Adverts::AdvertManager;

  using Panel::Panel;

  // Requests for the player's data are sent to dataProtectionEmail.
  void Setup(IPanelHost& game, const engine::Ref<AdvertManager>& advertManager,
             std::string dataProtectionEmail, GdprMode mode, std::function<void()> onClosed);

  void OnPause(bool paused) override;
  void OnShutdown() override;

 private:
  enum class Request { Access, Delete };

  void BindButtons();
  void BindSwitches();
  void BindRequest();
  void BindIdentifier();

  GdprMode GetMode() const;
  void SetMode(GdprMode mode);
  bool HasAcceptedAll() const;

  void OnClose();
  void OnBack();
  void OnRequest(Request request);
  void OnSend();
  void OnAgeToggled();
  void OnAdsToggled();
  void OnUrl(const std::string& url, const std::string& title);

  void RefreshAcceptButton();
  void RefreshSendButton();
  void ClearAdvertIdentifier();
  void RefreshAdvertIdentifier();
  // Lets the last page slide out, then closes the panel.
  void CloseAfterTransition();

  engine::Ref<UiDataPanelGdpr> panelData_;
  IPanelHost* game_ = nullptr;
  engine::Ref<AdvertManager> advertManager_;
  std::string dataProtectionEmail_;
  std::function<void()> onClosed_;

  // The name and email address that the player has entered, and what they want to request.
  std::string name_;
  std::string email_;
  Request request_ = Request::Access;

  std::vector<engine::Subscription> bindings_;
  engine::Subscription transition_;
  // Whether the last page is sliding out. During this time, taps don't change the page.
  bool closing_ = false;
};

}  // namespace Template
