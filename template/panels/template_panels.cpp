/*
 * Loads the overlay, the busy cover and the changelog, and opens the consent panel on request.
 * Loads can finish late, so callbacks that use this object first check a weak copy of alive_. The
 * changelog text is formatted from the saved and the running version, and showing or skipping it
 * saves the running version.
 */
#include "template/panels/template_panels.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "framework/persistence/save/save_game_manager.h"

namespace Template {

namespace {

// A version that cannot be parsed counts as zero, so callers need not handle a missing one.
Brumbold::VersionNumber GetRunningVersion() {
  return Brumbold::VersionNumber::TryParse(engine::GetService<engine::ApplicationFacts>().version)
      .value_or(Brumbold::VersionNumber::Zero());
}

}  // namespace

TemplatePanels::TemplatePanels(IPanelHost& game, Managers managers, std::string dataProtectionEmail)
    : game_(game),
      managers_(std::move(managers)),
      dataProtectionEmail_(std::move(dataProtectionEmail)) {
}

void TemplatePanels::Load(const AssetHandle& parentHandle) {
  // This object may be destroyed before the panels have loaded.
  const std::weak_ptr<char> alive = alive_;
  // This callback shares ownership of the cover and doesn't use `this`, so it needs no check of
  // alive_.
  managers_.ui->Load<BusyPanel>(
      "uiscene_busy",
      [cover = busyCover_](const std::shared_ptr<BusyPanel>& panel) { cover->SetPanel(panel); },
      parentHandle);
  managers_.ui->Load<OverlayPanel>(
      "uiscene_overlay",
      [this, alive](const std::shared_ptr<OverlayPanel>& panel) {
        if (!alive.expired()) {
          // Call Setup before storing the panel, so that GetOverlay cannot return a panel without
          // its data.
          panel->Setup(game_);
          overlayPanel_ = panel;
        }
      },
      parentHandle);
  managers_.ui->GetAssetManager()->LoadAsset<MetaDataStorageChangelog>(
      "metadata_changelog",
      [this, alive](const engine::Ref<MetaDataStorageChangelog>& changelog) {
        if (!alive.expired()) {
          changelog_ = changelog;
        }
      },
      parentHandle);
}

// Use the reference at once and don't keep it, because the UI manager owns the panel and may
// destroy it.
OverlayPanel& TemplatePanels::GetOverlay() const {
  const std::shared_ptr<OverlayPanel> panel = overlayPanel_.lock();
  if (panel == nullptr) {
    throw engine::InvalidOperationError("The overlay panel is not open.");
  }
  return *panel;
}

Brumbold::VersionNumber TemplatePanels::GetChangelogVersionNumber() const {
  return managers_.saves->GetVersionNumber(changelogVersionNumberKey);
}

void TemplatePanels::SkipChangelog() {
  managers_.saves->SetVersionNumber(changelogVersionNumberKey, GetRunningVersion());
}

// Empty until the changelog has loaded. IsChangelogAvailable is then false, and ShowChangelog
// completes at once.
std::string TemplatePanels::FormatChangelog() const {
  return changelog_ ? changelog_->Format(GetChangelogVersionNumber(), GetRunningVersion(),
                                         managers_.ui->GetLocalisationConverter())
                    : std::string();
}

void TemplatePanels::ShowChangelog(std::function<void()> onComplete) {
  const auto complete = [this, onComplete = std::move(onComplete)] {
    // Don't show the changes up to this version again.
    SkipChangelog();
    if (onComplete) {
      onComplete();
    }
  };
  // Format the text before `complete` saves the running version. With 1.2 saved and 1.4 running,
  // the text is made from 1.2 and 1.4, and 1.4 is saved when the message closes.
  const std::string text = FormatChangelog();
  if (text.empty()) {
    complete();
  } else {
    GetOverlay().ShowMessage("loc_changelog_title", text, "loc_changelog_button", complete);
  }
}

// Both callbacks must be set, because they are called without a check. Neither runs if this object
// is destroyed first.
void TemplatePanels::OpenConsent(GdprMode mode, std::function<void()> onOpened,
                                 std::function<void()> onFailed) {
  // This object may be destroyed before the panel has loaded.
  const std::weak_ptr<char> alive = alive_;
  // Shared by the two callbacks below. It stays false if the load fails or SetupConsent throws,
  // and onFailed runs then.
  const auto opened = std::make_shared<bool>(false);
  managers_.ui->Load<GdprPanel>(
      "uiscene_gdpr",
      [this, alive, opened, mode](const std::shared_ptr<GdprPanel>& panel) {
        if (!alive.expired()) {
          SetupConsent(panel, mode);
          *opened = true;
        }
      },
      nullptr,
      // Runs whether the load succeeds or fails.
      [alive, opened, onOpened = std::move(onOpened), onFailed = std::move(onFailed)] {
        if (alive.expired()) {
          return;
        }
        if (*opened) {
          onOpened();
        } else {
          onFailed();
        }
      });
}

void TemplatePanels::SetupConsent(const std::shared_ptr<GdprPanel>& panel, GdprMode mode) {
  try {
    panel->Setup(game_, managers_.adverts, dataProtectionEmail_, mode, [this] { CloseConsent(); });
  } catch (...) {
    // Close the panel, because the player cannot close it without Setup, and the game would wait
    // forever.
    panel->Close();
    throw;
  }
  // Stored only after Setup has succeeded. From here on, IsConsentOpen returns true.
  gdprPanel_ = panel;
}

void TemplatePanels::CloseConsent() {
  const std::shared_ptr<GdprPanel> panel = gdprPanel_.lock();
  // Reset before closing, so IsConsentOpen is already false during Close and a repeated call does
  // nothing. The local pointer keeps the panel alive meanwhile.
  gdprPanel_.reset();
  if (panel != nullptr) {
    panel->Close();
  }
}

}  // namespace Template
