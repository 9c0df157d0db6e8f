#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "framework/persistence/values/version_number.h"
#include "template/panels/busy_panel.h"
#include "template/panels/changelog.h"
#include "template/panels/game_panels.h"
#include "template/panels/gdpr_panel.h"
#include "template/panels/overlay_panel.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Template {

// The panels of a game manager. Until the scene's assets are loaded, messages, the changelog and
// the banner background are not available.
class TemplatePanels final : public IGamePanels {
 public:
  static constexpr std::string_view changelogVersionNumberKey =
      "BasicTemplateGameManager_ChangelogVersionNumber";

  struct Managers {
    engine::Ref<Brumbold::Ui::UiManager> ui;
    engine::Ref<GdprPanel::AdvertManager> adverts;
    engine::Ref<Brumbold::SaveGameManager> saves;
  };

  // `game` must outlive the panels.
  TemplatePanels(IPanelHost& game, Managers managers, std::string dataProtectionEmail);

  void Load(const AssetHandle& parentHandle) override;

  BusyBlocker SetBusy(Cover cover, const std::string& message) override {
    return busyCover_->SetBusy(cover, message);
  }
  bool IsBusy() const override { return busyCover_->IsBusy(); }

  void ShowMessage(const std::string& title, const std::string& body, const std::string& button,
                   std::function<void()> onComplete = nullptr) override {
    GetOverlay().ShowMessage(title, body, button, std::move(onComplete));
  }
  void HideMessage() override { GetOverlay().HideMessage(); }
  void SetBannerBackgroundVisible(bool visible) override {
    GetOverlay().SetBannerBackgroundVisible(visible);
  }
  void SetBannerBackgroundColour(const std::optional<engine::Colour>& colour) override {
    GetOverlay().SetBannerBackgroundColour(colour);
  }

  // The latest version whose changes the player has seen. 0 if there is none.
  Brumbold::VersionNumber GetChangelogVersionNumber() const;
  bool IsChangelogAvailable() const override { return !FormatChangelog().empty(); }
  void ShowChangelog(std::function<void()> onComplete) override;
  void SkipChangelog() override;

  void OpenConsent(GdprMode mode, std::function<void()> onOpened,
                   std::function<void()> onFailed) override;
  bool IsConsentOpen() const override { return !gdprPanel_.expired(); }

 private:
  OverlayPanel& GetOverlay() const;
  std::string FormatChangelog() const;
  void SetupConsent(const std::shared_ptr<GdprPanel>& panel, GdprMode mode);
  void CloseConsent();

  IPanelHost& game_;
  Managers managers_;
  std::string dataProtectionEmail_;
  // overlayPanel_ and gdprPanel_ are weak pointers, because the UI manager owns the panels and
  // destroys them with their scenes.
  std::shared_ptr<BusyCover> busyCover_ = std::make_shared<BusyCover>();
  std::weak_ptr<OverlayPanel> overlayPanel_;
  std::weak_ptr<GdprPanel> gdprPanel_;
  engine::Ref<MetaDataStorageChangelog> changelog_;
  // Tells the callbacks of pending loads whether this object still exists.
  std::shared_ptr<char> alive_ = std::make_shared<char>();
};

}  // namespace Template
