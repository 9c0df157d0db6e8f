#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/utilities/social/social_manager.h"
#include "template/adverts/template_advert_manager.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/game/basic_template_game_manager.h"

namespace Template {

namespace {

constexpr std::string_view gdprAnalyticsKey = "GDPRAnalytics";
constexpr std::string_view gdprAgeKey = "GDPRAge";
constexpr std::string_view gdprAdsKey = "GDPRAds";
constexpr std::string_view gdprConfirmedKey = "GDPR";
constexpr std::string_view ccpaDoNotSellKey = "CCPADoNotSell";

}  // namespace

std::string BasicTemplateGameManager::GetConsentKey(std::string_view name) const {
  return GetGameManagerKey() + "_" + std::string(name);
}

void BasicTemplateGameManager::StoreChoice(std::string_view name, bool value) {
  GetSaveGameManager().SetBoolean(GetConsentKey(name), value);
  GetSaveGameManager().Save();
}

bool BasicTemplateGameManager::GetConsentDefault(std::string_view name) {
  return !GetSaveGameManager().HasKey(GetConsentKey(name)) && IsConsentAssumed();
}

bool BasicTemplateGameManager::HasAcceptedGdprAnalytics() {
  return ReadSavedBoolean(GetSaveGameManager(), GetConsentKey(gdprAnalyticsKey),
                          GetConsentDefault(gdprAnalyticsKey));
}
void BasicTemplateGameManager::SetAcceptedGdprAnalytics(bool accepted) {
  StoreChoice(gdprAnalyticsKey, accepted);
}
bool BasicTemplateGameManager::IsGdprAgeConfirmed() {
  return ReadSavedBoolean(GetSaveGameManager(), GetConsentKey(gdprAgeKey),
                          GetConsentDefault(gdprAgeKey));
}
void BasicTemplateGameManager::SetGdprAgeConfirmed(bool confirmed) {
  StoreChoice(gdprAgeKey, confirmed);
}
// Unlike the other privacy choices, this one is stored as a number.
bool BasicTemplateGameManager::HasAcceptedGdprAds() {
  return ReadSavedInt(GetSaveGameManager(), GetConsentKey(gdprAdsKey),
                      GetConsentDefault(gdprAdsKey) ? 1 : 0) != 0;
}
void BasicTemplateGameManager::SetAcceptedGdprAds(bool accepted) {
  GetSaveGameManager().SetInt(GetConsentKey(gdprAdsKey), accepted ? 1 : 0);
  GetSaveGameManager().Save();
}
bool BasicTemplateGameManager::HasCompletedGdpr() {
  return ReadSavedBoolean(GetSaveGameManager(), GetConsentKey(gdprConfirmedKey), false);
}
void BasicTemplateGameManager::SetCompletedGdpr(bool completed) {
  StoreChoice(gdprConfirmedKey, completed);
}
bool BasicTemplateGameManager::IsCcpaDoNotSell() {
  const std::string key = GetConsentKey(ccpaDoNotSellKey);
  // For this choice, true means refusal, so a damaged value counts as true.
  return ReadSavedBoolean(GetSaveGameManager(), key, GetSaveGameManager().HasKey(key));
}
void BasicTemplateGameManager::SetCcpaDoNotSell(bool doNotSell) {
  StoreChoice(ccpaDoNotSellKey, doNotSell);
}

void BasicTemplateGameManager::UpdateGdpr() {
  const bool applies = IsGdprApplicable();
  if (!applies || HasAcceptedGdprAnalytics()) {
    GetAnalyticsManager()->Activate();
  } else {
    GetAnalyticsManager()->Deactivate();
  }
  if (GetAdvertManager()->IsAvailable()) {
    // Where the GDPR does not apply, UpdateConsent ignores these answers and assumes consent.
    GetAdvertManager()->UpdateConsent(IsGdprAgeConfirmed(), HasAcceptedGdprAds());
  }
  GetSocialManager()->UpdateGdpr(!applies || HasAcceptedGdprAds());
}

void BasicTemplateGameManager::UpdateCcpa() {
  if (GetAdvertManager()->IsAvailable()) {
    GetAdvertManager()->UpdateCcpa(IsCcpaDoNotSell());
  }
  GetSocialManager()->UpdateCcpa(IsCcpaDoNotSell());
}

void BasicTemplateGameManager::ApplyStoredConsent() {
  loadingGdpr_ = false;
  if (!IsGdprApplicable()) {
    ApplyConsentWithoutGdpr();
    return;
  }
  identifierReady_ =
      GetAdvertManager()->RegisterIdentifierReadyAction([this] { OnAdvertIdentifierReady(); });
  if (HasCompletedGdpr()) {
    if (!HasAcceptedAllGdpr()) {
      StartRoutine(LoadGdprBanner(nullptr));
    }
    UpdateGdpr();
    return;
  }
  loadingGdpr_ = true;
  // If the panel cannot be loaded, the game starts without the player's consent to anything.
  LoadGdpr(
      GdprMode::BasicWelcome, [this] { loadingGdpr_ = false; }, [this] { loadingGdpr_ = false; });
}

void BasicTemplateGameManager::ApplyConsentWithoutGdpr() {
  const engine::Ref<TemplateAdvertManager> adverts = GetAdvertManager();
  identifierReady_ =
      adverts->RegisterIdentifierReadyAction([this] { OnIdentifierReadyWithoutGdpr(); });
  // If the callback has already run, it could not end this subscription, because identifierReady_
  // was not set yet. So end it here.
  if (adverts->IsIdentifierReady()) {
    identifierReady_.End();
  }
  if (IsCcpaApplicable() && IsCcpaDoNotSell()) {
    UpdateCcpa();
  }
  // Call UpdateGdpr here too, because it also activates analytics where the GDPR does not apply.
  UpdateGdpr();
}

// Players who forbid tracking on their device don't want personalised adverts either.
void BasicTemplateGameManager::OnAdvertIdentifierReady() {
  if (GetAdvertManager()->IsIdentifierSupported() && !GetAdvertManager()->IsTrackingEnabled()) {
    SetAcceptedGdprAds(false);
  }
}

void BasicTemplateGameManager::OnIdentifierReadyWithoutGdpr() {
  identifierReady_.End();
  if (!GetAdvertManager()->IsIdentifierSupported() || !GetAdvertManager()->IsTrackingEnabled()) {
    StartRoutine(LoadGdprBanner(nullptr));
  }
}

bool BasicTemplateGameManager::ShowGdprSettings(const Action& onComplete) {
  if (IsGdprApplicable()) {
    ShowGdpr(GdprMode::Settings, onComplete);
    return true;
  }
  if (IsCcpaApplicable()) {
    ShowCcpa(onComplete);
  }
  // The result only tells whether the GDPR applies, not whether a panel opens.
  return false;
}

void BasicTemplateGameManager::ShowGdpr(GdprMode mode, const Action& onComplete) {
  // Players who have not confirmed their age start on the first page.
  LoadGdpr(IsGdprAgeConfirmed() ? mode : GdprMode::BasicWelcome, onComplete);
}

void BasicTemplateGameManager::LoadGdpr(GdprMode mode, Action onComplete, Action onFailed) {
  // OpenConsent always calls one of these actions, so neither may be empty.
  if (!onComplete) {
    onComplete = [] {};
  }
  if (!onFailed) {
    onFailed = [] {};
  }
  panels_->OpenConsent(mode, std::move(onComplete), std::move(onFailed));
}

bool BasicTemplateGameManager::IsShowingGdpr() const {
  return panels_->IsConsentOpen();
}

engine::Routine BasicTemplateGameManager::LoadGdprBanner(Action onComplete) {
  co_await engine::EndOfFrame();
  if (onComplete) {
    onComplete();
  }
}

}  // namespace Template
