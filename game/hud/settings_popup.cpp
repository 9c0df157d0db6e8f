/*
 * Connects the settings menu of the main screen to the game's settings, web pages, support mail
 * and languages. The constructor does all the wiring once: it chooses the visible entries, sets
 * the switches and adds the button handlers, and from then on the code reacts to presses and
 * callbacks. The callbacks for privacy and notifications can arrive late, so they carry their own
 * references to the nodes and the manager and test them before use. A switch first stores its new
 * value and then displays what it reads back. Support opens a web page if there is one and
 * otherwise a mail, and mail links on that page end in the same mail code.
 */
#include "game/hud/settings_popup.h"

#include <string_view>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/text/text.h"
#include "framework/ui/binding/controls/ui_data_storage_node_button.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/data/ui_data_storage_node_cell.h"
#include "framework/utilities/device/email_helper.h"
#include "game/hud/main_menu_panel.h"
#include "game/idle/hud.h"
#include "game/idle/idle_game_manager.h"
#include "game/idle/settings.h"
#include "game/nodes/idle_version_text.h"
#include "game/nodes/main_menu_nodes.h"
#include "template/adverts/template_advert_manager.h"
#include "template/configuration/runtime_configuration.h"
#include "template/configuration/template_data_manager.h"
#include "template/panels/template_ui_manager.h"
#include "template/panels/web_view.h"

namespace Game {

using Template::WebView;

namespace {

constexpr std::string_view mailScheme = "mailto:";

}  // namespace

// Call each setup method only once for the same nodes. A second handler on a switch would toggle
// it twice per press, so that it would seem not to react.
SettingsPopup::SettingsPopup(MainMenuPanel& panel) : panel_(panel) {
  SetupEntries();
  SetupPrivacy();
  panel_.GetData()->settingsButton->PressedAction().Add([this] { Open(); });
  SetupSwitches();
  SetupNotifications();
  SetupLinks();
  SetupLanguages();
}

void SettingsPopup::Open() {
  IdleGameManager& game = panel_.GetGameManager();
  // A press is ignored while the HUD doesn't accept taps.
  if (game.hud->CanTapHUD()) {
    panel_.SetCurrentMenuState(MenuState::Settings);
    // Refreshed at each opening, because notifications can also be enabled elsewhere, for example
    // through the request that follows an offline reward.
    panel_.GetData()->notificationsEnabledSelector->SetCurrentBooleanState(
        game.AreNotificationsEnabled());
  }
}

void SettingsPopup::SetupEntries() {
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  IdleGameManager& game = panel_.GetGameManager();
  const Template::RuntimeConfiguration& links = *game.GetRuntimeConfiguration();

  // The calls for this selector add up, because several entries are visible at the same time.
  // Haptic and language have no condition, while the others depend on the device or the
  // configuration.
  data.settingSelector->SetState(SettingsLayout::Haptic);
  data.settingSelector->SetState(SettingsLayout::Language);
  data.settingSelector->SetState(SettingsLayout::Sound, game.SupportsSound());
  data.socialMediaSelector->SetState(SocialMediaSettingsLayout::Facebook,
                                     !links.facebookUrl.empty());
  data.socialMediaSelector->SetState(SocialMediaSettingsLayout::Twitter, !links.twitterUrl.empty());
  data.socialMediaSelector->SetState(SocialMediaSettingsLayout::Instagram,
                                     !links.instagramUrl.empty());
  // Must follow the three calls above, because the group is shown if at least one of them has
  // switched a link on. With only an Instagram link the group appears, and with none it is left
  // out.
  data.settingSelector->SetState(SettingsLayout::SocialMedia,
                                 !data.socialMediaSelector->IsStateEmpty());
  // Discord has an entry of its own, so it doesn't count towards the social media group.
  data.settingSelector->SetState(SettingsLayout::Discord, !links.discordUrl.empty());
}

void SettingsPopup::SetupPrivacy() {
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  IdleGameManager& game = panel_.GetGameManager();
  data.gdprButton->PressedAction().Add([this] {
    panel_.GetGameManager().ShowGdprSettings(nullptr);
    panel_.SetCurrentMenuState(MenuState::None);
  });
  // Only show the entry where a privacy law applies.
  const auto showPrivacy = [nodes = panel_.GetData(),
                            manager = engine::Ref<IdleGameManager>(&game)] {
    // The screen may have been destroyed by the time the advert manager is ready.
    if (nodes && manager) {
      // Both laws share one entry, so either of them is enough to show it.
      nodes->settingSelector->SetState(SettingsLayout::Gdpr,
                                       manager->IsGdprApplicable() || manager->IsCcpaApplicable());
    }
  };
  // Gives a first answer at once, so that the entry doesn't have to wait for the advert manager.
  showPrivacy();
  // Call showPrivacy again when the advert manager is ready, because it may know better which law
  // applies.
  game.GetAdvertManager()->RegisterActivatedAction(showPrivacy);
}

void SettingsPopup::SetupSwitches() {
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  const Settings& current = *panel_.GetGameManager().settings;

  data.soundEnabledSelector->SetCurrentBooleanState(current.IsSoundEnabled());
  data.soundButton->PressedAction().Add([this] {
    Settings& settings = *panel_.GetGameManager().settings;
    settings.SetSoundEnabled(!settings.IsSoundEnabled());
    // Reads the setting back instead of reusing the requested value, so the switch can't differ
    // from what is stored.
    panel_.GetData()->soundEnabledSelector->SetCurrentBooleanState(settings.IsSoundEnabled());
  });
  data.hapticEnabledSelector->SetCurrentBooleanState(current.IsHapticEnabled());
  data.hapticButton->PressedAction().Add([this] {
    Settings& settings = *panel_.GetGameManager().settings;
    settings.SetHapticEnabled(!settings.IsHapticEnabled());
    panel_.GetData()->hapticEnabledSelector->SetCurrentBooleanState(settings.IsHapticEnabled());
  });
}

void SettingsPopup::SetupNotifications() {
  IdleGameManager& game = panel_.GetGameManager();
  // Captures the nodes and the manager but not `this`, so the callback doesn't depend on the popup
  // still existing.
  game.WhenNotificationManagerInitialised([nodes = panel_.GetData(),
                                           manager = engine::Ref<IdleGameManager>(&game)] {
    // The screen may have been destroyed by the time the notification manager is ready.
    if (!nodes || !manager) {
      return;
    }
    nodes->showNotificationsSelector->SetCurrentBooleanState(true);
    nodes->notificationsEnabledSelector->SetCurrentBooleanState(manager->AreNotificationsEnabled());
    // The handler is added only now, so that a press can't reach the notification manager before
    // it is initialised.
    nodes->notificationsButton->PressedAction().Add([nodes, manager] {
      manager->SetNotificationsEnabled(!manager->AreNotificationsEnabled());
      // Shows what the manager reports after the request, and doesn't assume that the request has
      // taken effect.
      nodes->notificationsEnabledSelector->SetCurrentBooleanState(
          manager->AreNotificationsEnabled());
    });
  });
}

void SettingsPopup::SetupLinks() {
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  const Template::RuntimeConfiguration& links = *panel_.GetGameManager().GetRuntimeConfiguration();
  const auto openLinkOnPress = [this](const auto& button, const std::string& url) {
    // Copies `url`, because the handler runs long after the reference passed to this helper has
    // gone.
    button->PressedAction().Add([this, url] {
      OpenLink(url);
      panel_.SetCurrentMenuState(MenuState::None);
    });
  };
  // Empty links get a handler too. Their buttons are kept out of reach by SetupEntries(), which
  // tests the same links, so a new link needs a change in both places.
  openLinkOnPress(data.discordButton, links.discordUrl);
  openLinkOnPress(data.facebookButton, links.facebookUrl);
  openLinkOnPress(data.twitterButton, links.twitterUrl);
  openLinkOnPress(data.instagramButton, links.instagramUrl);
  data.supportButton->PressedAction().Add([this] { OpenSupport(); });
}

// Looks the text up each time a page opens, so it follows a language that the player has chosen in
// the meantime.
std::string SettingsPopup::GetPageCloseText() const {
  return panel_.GetGameManager().Localise("advert_close", "template");
}

void SettingsPopup::OpenLink(const std::string& url) {
  WebView::OpenWebView(url, engine::GetService<engine::ApplicationFacts>().productName,
                       GetPageCloseText());
}

// Decides at each press. The support page takes precedence over the e-mail address, and if neither
// is configured, the press does nothing.
void SettingsPopup::OpenSupport() {
  const Template::RuntimeConfiguration& links = *panel_.GetGameManager().GetRuntimeConfiguration();
  if (!links.supportUrl.empty()) {
    OpenSupportPage(links.supportUrl);
  } else if (!links.supportEmail.empty()) {
    SendSupportEmail(links.supportEmail);
  }
}

void SettingsPopup::OpenSupportPage(const std::string& url) {
  // MailLinks::Intercept belongs with the handler below, which passes the page's mail links on to
  // SendSupportEmail().
  const engine::Ref<WebView> page = WebView::OpenWebView(
      url, engine::GetService<engine::ApplicationFacts>().productName, GetPageCloseText(),
      WebView::TitleBar::Show, WebView::Orientation::Unspecified, WebView::MailLinks::Intercept);
  // This handler needn't be removed, because the web page closes before this popup is destroyed.
  page->MailToHasOpened().Add([this](const std::string& link) {
    // The size check rejects a link that consists of the scheme alone and names no address.
    if (link.starts_with(mailScheme) && link.size() > mailScheme.size()) {
      // Only use the link's e-mail address. The link may also contain a message, and the player
      // might send it without having read it.
      const std::string_view target = std::string_view(link).substr(mailScheme.size());
      // For "mailto:NAME?body=TEXT", `target` is "NAME?body=TEXT" and the question mark is at 4,
      // which leaves "NAME". Without a question mark, find() returns npos and substr() keeps the
      // whole text.
      SendSupportEmail(std::string(target.substr(0, target.find('?'))));
    }
  });
}

void SettingsPopup::SendSupportEmail(const std::string& address) const {
  IdleGameManager& game = panel_.GetGameManager();
  // Also show the e-mail address on the screen, because not every device has a mail program.
  game.GetPanels().ShowMessage(
      "loc_idle_settings_support",
      engine::Replace(game.Localise("settings_mail", "idle"), "{0}", address),
      "loc_idle_understood");
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  // The subject reads "Support for PRODUCT on DEVICE (VERSION)". Device and version are taken from
  // nodes of the screen, so a change to what these nodes display also changes the subject.
  Brumbold::Helper::EmailHelper::SendEmail(
      address,
      "Support for " + engine::GetService<engine::ApplicationFacts>().productName + " on " +
          data.deviceSelector->GetCurrentStateString() + " (" +
          data.versionText->GetAssignedText() + ")",
      {});
}

void SettingsPopup::SetupLanguages() {
  const UiDataPanelIdleMainMenu& data = *panel_.GetData();
  IdleGameManager& game = panel_.GetGameManager();
  data.languageButton->PressedAction().Add(
      [this] { panel_.SetCurrentMenuState(MenuState::Language); });

  const engine::Ref<Template::TemplateDataManager> texts = game.GetDataManager();
  // Each supported language gets its own cell, cloned once when the popup is created.
  for (const std::string& code : texts->GetSupportedLanguages()) {
    const auto cell = game.GetUiManager()->CloneListElement<Brumbold::Ui::UiDataStorageNodeCell>(
        panel_, *data.languageList, code);
    const auto name = texts->GetLanguageNameMap().find(code);
    // A language without an entry in the name map is listed under its code, so it can still be
    // chosen.
    cell->FindNode(data.languageCellText)
        ->text.SetValue(name != texts->GetLanguageNameMap().end() ? name->second : code);
    // Captures a copy of `code`, because the loop's reference is gone by the time the player
    // presses the button.
    cell->FindNode(data.languageCellButton)->PressedAction().Add([this, code] {
      panel_.GetGameManager().settings->SetLanguage(code);
      panel_.SetCurrentMenuState(MenuState::None);
    });
  }
}

}  // namespace Game
