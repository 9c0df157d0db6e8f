/*
 * Runs the consent panel: it shows one page at a time, lets the player set the switches, and saves
 * the choices through the panel host. Setup stores the collaborators and then binds the controls,
 * whose callbacks move between pages with SetMode. The age is saved as soon as it is toggled, but
 * most other choices wait for OnClose. The advert manager reports the advertising identifier
 * separately, and each report refreshes the controls that depend on tracking. Closing switches to
 * the page None and calls onClosed once that transition has finished.
 */
#include "template/panels/gdpr_panel.h"

#include <utility>

#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/type/type_builder.h"
#include "framework/persistence/tables/localisation_string.h"
#include "framework/ui/binding/controls/ui_data_storage_node_switch.h"
#include "framework/ui/binding/controls/ui_data_storage_node_text_entry_button.h"
#include "framework/ui/binding/controls/ui_data_storage_node_url_button.h"
#include "framework/ui/binding/texts/ui_data_storage_node_text.h"
#include "framework/ui/data/selector_nodes.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"
#include "framework/utilities/device/device_settings.h"
#include "framework/utilities/device/email_helper.h"
#include "template/adverts/advert_manager.h"
#include "template/panels/panel_host.h"
#include "template/panels/web_view.h"

namespace Template {

ENGINE_REGISTER_TYPE(GdprPanel);

using Fade = Brumbold::Ui::UiDataStorageNodeAnimate::State;

// The panel keeps only a pointer to the game, which must therefore outlive it. onClosed must not
// be empty, because it is called without a check when the panel has closed.
void GdprPanel::Setup(IPanelHost& game, const engine::Ref<AdvertManager>& advertManager,
                      std::string dataProtectionEmail, GdprMode mode,
                      std::function<void()> onClosed) {
  panelData_ = GetPanelData<UiDataPanelGdpr>();
  game_ = &game;
  advertManager_ = advertManager;
  dataProtectionEmail_ = std::move(dataProtectionEmail);
  onClosed_ = std::move(onClosed);
  SetMode(mode);
  panelData_->fadeAnimate->SetAnimateState(Fade::Forward);
  BindButtons();
  BindSwitches();
  BindRequest();
  // This must come after BindSwitches. The identifier may be reported at once, and the refresh
  // then turns the ads switch off if tracking is not allowed. BindSwitches would overwrite that
  // with the saved choice.
  BindIdentifier();
}

GdprMode GdprPanel::GetMode() const {
  return panelData_->modeSelector->GetCurrentState();
}

// Ignored while the panel is closing, so that a late button press or identifier report can't bring
// a page back.
void GdprPanel::SetMode(GdprMode mode) {
  if (!closing_) {
    panelData_->modeSelector->SetCurrentState(mode);
  }
}

bool GdprPanel::HasAcceptedAll() const {
  return game_->HasAcceptedGdprAnalytics() && game_->HasAcceptedGdprAds();
}

void GdprPanel::BindButtons() {
  // Keeps each subscription in bindings_, which OnShutdown clears. The actions capture this panel,
  // so they must not stay subscribed after it has gone.
  const auto bind = [this](const auto& button, std::function<void()> action) {
    bindings_.push_back(button->PressedAction().Subscribe(std::move(action)));
  };
  bind(panelData_->acceptButton, [this] { OnClose(); });
  // Closing the panel saves the choices in the same way as accepting them.
  bind(panelData_->closeButton, [this] { OnClose(); });
  // Refusing leads to a page that asks for confirmation. On pages other than BasicWelcome, the
  // button does nothing.
  bind(panelData_->rejectButton, [this] {
    if (GetMode() == GdprMode::BasicWelcome) {
      SetMode(GdprMode::BasicConfirm);
    }
  });
  bind(panelData_->settingsButton, [this] {
    // If the player has just refused, and no earlier choice is saved, open the settings with both
    // switches turned off.
    if (GetMode() == GdprMode::BasicConfirm && !game_->HasCompletedGdpr()) {
      panelData_->analyticsSwitch->state.SetValue(false);
      panelData_->adsSwitch->state.SetValue(false);
    }
    SetMode(GdprMode::Settings);
  });
  bind(panelData_->informationButton, [this] { SetMode(GdprMode::Information); });
  bind(panelData_->backButton, [this] { OnBack(); });
  bind(panelData_->forgetButton, [this] { OnRequest(Request::Delete); });
  bind(panelData_->accessButton, [this] { OnRequest(Request::Access); });
  bind(panelData_->deviceSettingsButton, [] {
    Brumbold::DeviceSettings::OpenSettings(Brumbold::DeviceSettings::Category::Advertising);
  });
  for (const auto& button : {panelData_->policyButton, panelData_->partnerButton,
                             panelData_->iosResetButton, panelData_->androidResetButton}) {
    // The lambda holds its own copy of the button reference, because the loop variable is gone by
    // the time the player presses the button.
    bind(button, [this, button] { OnUrl(button->url, button->GetTitle()); });
  }
}

void GdprPanel::BindSwitches() {
  const UiDataPanelGdpr& data = *panelData_;
  // The switches get their saved values before the handlers are subscribed, so these first values
  // can't trigger OnAgeToggled or OnAdsToggled.
  data.ageSwitch->state.SetValue(game_->IsGdprAgeConfirmed());
  data.analyticsSwitch->state.SetValue(game_->HasAcceptedGdprAnalytics());
  data.adsSwitch->state.SetValue(game_->HasAcceptedGdprAds());
  // The switch means the opposite of the saved value: if "do not sell" is true, the switch is off.
  // OnClose inverts it back.
  data.ccpaAllowSaleSwitch->state.SetValue(!game_->IsCcpaDoNotSell());
  bindings_.push_back(data.ageSwitch->ToggledAction().Subscribe([this] { OnAgeToggled(); }));
  bindings_.push_back(data.adsSwitch->ToggledAction().Subscribe([this] { OnAdsToggled(); }));
  RefreshAcceptButton();
}

void GdprPanel::BindRequest() {
  bindings_.push_back(
      panelData_->nameButton->ChangedActionWithValue().Subscribe([this](const std::string& value) {
        name_ = value;
        RefreshSendButton();
      }));
  bindings_.push_back(
      panelData_->emailButton->ChangedActionWithValue().Subscribe([this](const std::string& value) {
        email_ = value;
        RefreshSendButton();
      }));
  bindings_.push_back(panelData_->sendButton->PressedAction().Subscribe([this] { OnSend(); }));
  RefreshSendButton();
}

void GdprPanel::BindIdentifier() {
  // Until the identifier is known, the controls that need it are empty or disabled.
  ClearAdvertIdentifier();
  // Runs the callback at once if the identifier is already known.
  bindings_.push_back(
      advertManager_->RegisterIdentifierReadyAction([this] { RefreshAdvertIdentifier(); }));
}

// Goes up one level: from Access to Information, and from there to the settings page for the law
// that applies. Other pages have no way back, so the call does nothing there.
void GdprPanel::OnBack() {
  if (GetMode() == GdprMode::Access) {
    SetMode(GdprMode::Information);
  } else if (GetMode() == GdprMode::Information) {
    SetMode(game_->IsGdprApplicable() ? GdprMode::Settings : GdprMode::CcpaSettings);
  }
}

// Both kinds of request share the Access page. Only the title differs, and request_ tells OnSend
// later which kind to send.
void GdprPanel::OnRequest(Request request) {
  request_ = request;
  SetMode(GdprMode::Access);
  panelData_->accessTitleText->text.SetValue(request == Request::Delete ? panelData_->deleteTitle
                                                                        : panelData_->accessTitle);
}

void GdprPanel::OnSend() {
  // The identifier is part of both the subject and the body, so no request is sent without it.
  if (!advertManager_->IsIdentifierReady()) {
    return;
  }
  const std::string mode = request_ == Request::Delete ? "Delete" : "Access";
  const std::string& identifier = advertManager_->GetIdentifier();
  // For a deletion and the identifier abc, the subject is "Delete my data [abc]".
  const std::string subject = mode + " my data [" + identifier + "]";
  const std::string body = "mode: " + mode + "\nname: " + name_ + "\nemail: " + email_ +
                           "\nadvertising_identifier: [" + identifier +
                           "]\nplatform: " + panelData_->deviceSelector->GetCurrentStateString() +
                           "\ngame: " + engine::GetService<engine::ApplicationFacts>().productName;
  Brumbold::Helper::EmailHelper::SendEmail(dataProtectionEmail_, subject, body);
  OnBack();
}

void GdprPanel::OnUrl(const std::string& url, const std::string& title) {
  const Brumbold::Localisation::LocalisationString close(GetManager()->GetLocalisationConverter(),
                                                         panelData_->webClose);
  WebView::OpenWebView(url, title, close.GetValue());
}

// Whether the ads switch can be pressed also depends on the age, so the tracking controls are
// refreshed too. This waits until the identifier is ready, because the refresh also shows it.
void GdprPanel::OnAgeToggled() {
  game_->SetGdprAgeConfirmed(panelData_->ageSwitch->state.GetValue());
  RefreshAcceptButton();
  if (advertManager_->IsIdentifierReady()) {
    RefreshAdvertIdentifier();
  }
}

void GdprPanel::OnAdsToggled() {
  const bool wasTurnedOn = panelData_->adsSwitch->state.GetValue();
  // Turning the switch off needs no help from the device, and OnClose saves it. This also covers
  // the case where RefreshAdvertIdentifier has turned it off.
  if (!wasTurnedOn) {
    return;
  }
  if (!advertManager_->IsIdentifierSupported()) {
    // The player stays in the game, so OnClose can save the choice.
    advertManager_->RequestTracking(nullptr);
  } else if (!advertManager_->IsTrackingEnabled()) {
    // The device forbids tracking. Only the player can change that, in the device's settings. Save
    // the choice before they leave the game.
    game_->SetAcceptedGdprAds(true);
    Brumbold::DeviceSettings::OpenSettings(Brumbold::DeviceSettings::Category::Advertising);
  }
}

// The player can't accept before confirming their age. This reads the saved value, so OnAgeToggled
// must save the new one first.
void GdprPanel::RefreshAcceptButton() {
  panelData_->acceptButton->pressEnabled.SetValue(game_->IsGdprAgeConfirmed());
}

// Needs both a valid email address and a name, so it runs again whenever either of them changes.
void GdprPanel::RefreshSendButton() {
  const bool isValid = Brumbold::Helper::EmailHelper::ValidateAddress(email_);
  panelData_->sendButton->pressEnabled.SetValue(isValid && !name_.empty());
}

// Besides removing the identifier, this turns off both explanations for missing tracking, because
// it is not known yet whether tracking is allowed.
void GdprPanel::ClearAdvertIdentifier() {
  panelData_->idfaText->text.Unset();
  panelData_->limitedSelector->SetCurrentBooleanState(false);
  panelData_->attSelector->SetCurrentBooleanState(false);
  panelData_->forgetButton->pressEnabled.SetValue(false);
  panelData_->accessButton->pressEnabled.SetValue(false);
}

// Shows the advertising identifier, and adapts all controls that depend on whether the player
// allows tracking.
void GdprPanel::RefreshAdvertIdentifier() {
  const UiDataPanelGdpr& data = *panelData_;
  const bool isTracking = advertManager_->IsTrackingEnabled();
  data.idfaText->text.SetValue(advertManager_->GetIdentifier());
  // These selectors show the player why tracking is off: they refused it when the device asked, or
  // the device's settings limit it.
  data.attSelector->SetCurrentBooleanState(!isTracking &&
                                           advertManager_->IsUsingTransparencyTracking());
  data.limitedSelector->SetCurrentBooleanState(!isTracking &&
                                               advertManager_->IsIdentifierSupported());
  if (isTracking) {
    // With tracking allowed, the state of the switch is left alone, so the player's choice
    // survives a refresh. It can be changed only if the age is confirmed and the GDPR applies.
    data.adsSwitch->pressEnabled.SetValue(game_->IsGdprAgeConfirmed() && game_->IsGdprApplicable());
  } else {
    data.adsSwitch->state.SetValue(false);
    // Keep the switch enabled, because OnAdsToggled then helps the player to allow tracking.
    data.adsSwitch->pressEnabled.SetValue(true);
  }
  // Without an advertising identifier, there is no data to request or delete.
  const bool canRequestData =
      isTracking || engine::GetService<engine::ApplicationFacts>().insideEditor;
  data.forgetButton->pressEnabled.SetValue(canRequestData);
  data.accessButton->pressEnabled.SetValue(canRequestData);
  // The Access page sends a request about the advertising identifier, so the player is taken back
  // to the page before it. This can happen if tracking was turned off while the game was paused.
  if (!isTracking && GetMode() == GdprMode::Access) {
    SetMode(GdprMode::Information);
  }
}

// Saves the choices and then either asks for confirmation or closes. For example, with analytics
// on and ads off, the first call on the Welcome page leads to Confirm. The next call finds the
// mode Confirm, saves again and closes.
void GdprPanel::OnClose() {
  if (closing_) {
    return;
  }
  const UiDataPanelGdpr& data = *panelData_;
  const bool isGdpr = game_->IsGdprApplicable();
  if (isGdpr) {
    // The choices must be saved before HasAcceptedAll is called below, because it reads the saved
    // values and not the switches.
    game_->SetAcceptedGdprAnalytics(data.analyticsSwitch->state.GetValue());
    game_->SetAcceptedGdprAds(data.adsSwitch->state.GetValue());
    game_->SetCompletedGdpr(true);
  } else if (game_->IsCcpaApplicable()) {
    game_->SetCcpaDoNotSell(!data.ccpaAllowSaleSwitch->state.GetValue());
    game_->UpdateCcpa();
  }
  // Also needed where the GDPR doesn't apply, because it activates analytics there.
  game_->UpdateGdpr();
  data.fadeAnimate->SetAnimateState(Fade::Backward);
  if (isGdpr && GetMode() == GdprMode::Welcome && !HasAcceptedAll()) {
    // Ask the player to confirm the refusal before the panel closes.
    SetMode(GdprMode::Confirm);
  } else {
    CloseAfterTransition();
  }
}

void GdprPanel::CloseAfterTransition() {
  const std::string none(engine::GetEnumerationName(GdprMode::None));
  // Subscribe before the mode changes, so that the end of the transition can't be missed. The
  // subscription is kept apart from bindings_ so that it can end on its own.
  transition_ = panelData_->modeSelector->StateCompleteAction().Subscribe(
      [this, none](const std::string& state) {
        // The selector reports states by name, and the end of a change to another page may still
        // arrive. Only None means that the panel has gone.
        if (state == none) {
          transition_.End();
          // Copy the callback, because it may destroy this panel.
          const std::function<void()> closed = onClosed_;
          closed();
        }
      });
  // SetMode does nothing once closing_ is true.
  SetMode(GdprMode::None);
  closing_ = true;
}

// The player may change the device's tracking settings while the game is paused, so what the panel
// shows could be out of date on return.
void GdprPanel::OnPause(bool paused) {
  Panel::OnPause(paused);
  if (paused) {
    // The advert manager reports the identifier again when the game resumes.
    ClearAdvertIdentifier();
  }
}

// The subscriptions end before the base class shuts down, so no callback can reach a panel that is
// already partly shut down.
void GdprPanel::OnShutdown() {
  transition_.End();
  bindings_.clear();
  Panel::OnShutdown();
}

}  // namespace Template
