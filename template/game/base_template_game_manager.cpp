/*
 * Forwards requests for managers, player data and restarts to the scene's initialiser, so those
 * getters work only once the initialiser has created the object in question. Advert decisions
 * combine purchases, experiment values and the player's current segment, and are worked out anew
 * at each call. Timers live entirely in the save game as pairs of start times, with no running
 * state in memory. A timer goes from StartTimer, through optional shifts by AddSecondsToTimer and
 * reads by GetRemainingTime, to ClearTimer, which must come before the same key can be started
 * again.
 */
#include "template/game/base_template_game_manager.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/application_facts.h"
#include "engine/type/type_builder.h"
#include "framework/base/locale.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/time/steady_time.h"
#include "framework/ui/widgets/ui_sound_manager.h"
#include "framework/utilities/device/application_info.h"
#include "framework/utilities/social/social_manager.h"
#include "template/adverts/template_advert_manager.h"
#include "template/analytics/template_analytics_manager.h"
#include "template/configuration/runtime_configuration.h"
#include "template/configuration/template_configuration.h"
#include "template/configuration/template_data_manager.h"
#include "template/experiments/template_experiment_manager.h"
#include "template/game/base_template_initialiser.h"
#include "template/panels/template_ui_manager.h"
#include "template/store/template_iap_manager.h"

namespace Template {

namespace {

// Each timer is saved as two start times: one of the steady clock, and one of the date.
std::string GetUptimeKey(const std::string& timer) {
  // The suffixes are part of the saved data. If they changed, timers in existing saved games would
  // no longer be found.
  return timer + "_uptime";
}
std::string GetNowKey(const std::string& timer) {
  return timer + "_now";
}

}  // namespace

void BaseTemplateGameManager::Describe(engine::TypeBuilder<BaseTemplateGameManager>& type) {
  type.Base<NotifyingGameManager>();
}

engine::Ref<BaseTemplateInitialiser> BaseTemplateGameManager::GetTemplateInitialiser() const {
  return GetInitialiser().As<BaseTemplateInitialiser>();
}

// Fetches the configuration at the first call and keeps it. While the fetch yields nothing, the
// next call tries again. The returned reference points to the member, so it must not outlive this
// manager.
const engine::Ref<TemplateConfiguration>& BaseTemplateGameManager::GetTemplateConfiguration() {
  if (!cachedTemplateConfiguration_) {
    cachedTemplateConfiguration_ = TemplateConfiguration::GetInstance();
  }
  return cachedTemplateConfiguration_;
}

engine::Ref<RuntimeConfiguration> BaseTemplateGameManager::GetRuntimeConfiguration() const {
  return GetTemplateInitialiser()->GetRuntimeConfiguration();
}
engine::Ref<TemplateAnalyticsManager> BaseTemplateGameManager::GetAnalyticsManager() const {
  return GetTemplateInitialiser()->GetAnalyticsManager();
}
engine::Ref<TemplateAdvertManager> BaseTemplateGameManager::GetAdvertManager() const {
  return GetTemplateInitialiser()->GetAdvertManager();
}
engine::Ref<TemplateDataManager> BaseTemplateGameManager::GetDataManager() const {
  return GetTemplateInitialiser()->GetDataManager();
}
engine::Ref<TemplateIapManager> BaseTemplateGameManager::GetIapManager() const {
  return GetTemplateInitialiser()->GetIapManager();
}
engine::Ref<TemplateUiManager> BaseTemplateGameManager::GetUiManager() const {
  return GetTemplateInitialiser()->GetUiManager();
}
engine::Ref<BaseTemplateExperimentManager> BaseTemplateGameManager::GetExperimentManager() const {
  return GetTemplateInitialiser()->GetBaseExperimentManager();
}
engine::Ref<GameExperimentManager> BaseTemplateGameManager::GetGameExperimentManager() const {
  return GetInitialiser()->GetManager<GameExperimentManager>();
}
engine::Ref<Brumbold::SocialManager> BaseTemplateGameManager::GetSocialManager() const {
  return GetInitialiser()->GetManager<Brumbold::SocialManager>();
}
engine::Ref<Brumbold::Ui::UiSoundManager> BaseTemplateGameManager::GetUiSoundManager() const {
  return GetInitialiser()->GetManager<Brumbold::Ui::UiSoundManager>();
}
// Dereferences without a check, so the initialiser's OnInitialise must have acquired the save
// manager first. The timer methods below depend on this too.
Brumbold::SaveGameManager& BaseTemplateGameManager::GetSaveGameManager() {
  return *GetTemplateInitialiser()->GetSaveGameManager();
}
// The data manager is itself the converter, so it must exist before texts are converted.
const Brumbold::Localisation::ILocalisationConverter&
BaseTemplateGameManager::GetLocalisationConverter() {
  return *GetDataManager();
}
// Although const, the first call that finds a device ID also writes it to the save game.
std::string BaseTemplateGameManager::GetPlayerId() const {
  return GetTemplateInitialiser()->GetPlayerId();
}
// Includes the day offset from the debug menu. For example, at local second 129600 with an offset
// of 2, the result is (1 + 2) * 86400 = 259200.
double BaseTemplateGameManager::GetLocalDayEpochSeconds() const {
  return GetTemplateInitialiser()->GetLocalDayEpochSeconds();
}

bool BaseTemplateGameManager::AreAdvertsSupported() const {
  return GetAdvertManager()->IsAvailable();
}
bool BaseTemplateGameManager::IsNoAdsMode() const {
  return GetIapManager()->IsNoAdsPurchased();
}
bool BaseTemplateGameManager::IsNoInterstitialsMode() const {
  return GetIapManager()->IsNoInterstitialsMode();
}
bool BaseTemplateGameManager::IsNoBannersMode() const {
  return GetIapManager()->IsNoBannersMode();
}

// The answer can change when the advert service is activated, so callers should ask again instead
// of keeping it.
bool BaseTemplateGameManager::IsGdprApplicable() const {
  const engine::Ref<TemplateAdvertManager> adverts = GetAdvertManager();
  // The advert service only knows whether the law applies when it has been activated. Until then,
  // the player's region decides.
  return adverts->IsAvailable() &&
         (adverts->IsActivated() ? adverts->IsGdprApplicable() : Brumbold::Locale::IsGdprRegion());
}

bool BaseTemplateGameManager::IsCcpaApplicable() const {
  const engine::Ref<TemplateAdvertManager> adverts = GetAdvertManager();
  // As in IsGdprApplicable, the player's region decides at first.
  return adverts->IsAvailable() &&
         (adverts->IsActivated() ? adverts->IsCcpaApplicable() : Brumbold::Locale::IsCcpaRegion());
}

bool BaseTemplateGameManager::AreAdvertsDisabled() const {
  return GetExperimentManager()->advertsDisabled->GetValue();
}
// The purchase check is virtual, so a derived class can change this result by overriding
// IsNoBannersMode. The segment comes last because finding it means searching the segment table,
// which is skipped if an earlier check fails.
bool BaseTemplateGameManager::AreBannersEnabled() const {
  const auto experiments = GetExperimentManager();
  return !IsNoBannersMode() && experiments->bannersEnabled->GetValue() &&
         !IsInSegment(*experiments->bannersDisabledSegment);
}
bool BaseTemplateGameManager::AreInterstitialsEnabled() const {
  const auto experiments = GetExperimentManager();
  return !IsNoInterstitialsMode() && experiments->interstitialsEnabled->GetValue() &&
         !IsInSegment(*experiments->interstitialsDisabledSegment);
}
// Purchases are not considered here, so a player who has paid to remove other adverts can still
// get rewarded videos.
bool BaseTemplateGameManager::AreRewardedVideosEnabled() const {
  const auto experiments = GetExperimentManager();
  return experiments->rewardedVideosEnabled->GetValue() &&
         !IsInSegment(*experiments->rewardedVideoDisabledSegment);
}

// The segment depends on the day since the first launch, purchases and watched videos, so the
// result can change within a session.
bool BaseTemplateGameManager::IsInSegment(const Variable<std::string>& segments) const {
  return segments.Compare(GetTemplateInitialiser()->GetSegment());
}

// Returns before the restart is done. Further calls while a restart is running have no effect.
void BaseTemplateGameManager::RestartTemplate() {
  GetTemplateInitialiser()->Restart();
}

std::string BaseTemplateGameManager::GetDebugInfoText() const {
  return GetTemplateInitialiser()->GetSegment() + "/v" +
         engine::GetService<engine::ApplicationFacts>().version +
         Brumbold::ApplicationInfo::GetBuildNumberSuffix();
}

void BaseTemplateGameManager::StartTimer(const std::string& key) {
  if (HasTimer(key)) {
    throw engine::InvalidOperationError("Timer " + key + " already exists");
  }
  // The date is written last. HasTimer looks only at that key, so the timer counts as existing
  // only when both parts are stored.
  GetSaveGameManager().SetDouble(GetUptimeKey(key), Brumbold::SteadyTime::Now());
  GetSaveGameManager().SetDouble(GetNowKey(key), GetRealEpochSeconds());
}

// Moves the start later, which gives more time; negative seconds take time away. With a start at
// 100, a duration of 60 and the clock at 130, 30 seconds are left. Adding 20 moves the start to
// 120 and leaves 50. Both parts must move equally, or the remaining time would jump when
// GetRemainingTime switches from one clock to the other.
void BaseTemplateGameManager::AddSecondsToTimer(const std::string& key, double seconds) {
  Brumbold::SaveGameManager& saves = GetSaveGameManager();
  for (const std::string& part : {GetUptimeKey(key), GetNowKey(key)}) {
    saves.SetDouble(part, ReadSavedDouble(saves, part, 0) + seconds);
  }
}

// Tells whether the timer is stored, not whether it is still running. A timer whose time is up
// stays until ClearTimer.
bool BaseTemplateGameManager::HasTimer(const std::string& key) {
  return GetSaveGameManager().HasKey(GetNowKey(key));
}

void BaseTemplateGameManager::ClearTimer(const std::string& key) {
  GetSaveGameManager().DeleteKey(GetUptimeKey(key));
  GetSaveGameManager().DeleteKey(GetNowKey(key));
}

// Check HasTimer first, because a missing timer reads as started at 0 on both clocks.
double BaseTemplateGameManager::GetRemainingTime(const std::string& key, double duration) {
  Brumbold::SaveGameManager& saves = GetSaveGameManager();
  double elapsed = Brumbold::SteadyTime::Now() - ReadSavedDouble(saves, GetUptimeKey(key), 0);
  // If the elapsed time is not positive, the device has been rebooted, which resets the steady
  // clock. Use the date instead. Don't simplify this to "elapsed <= 0", which would be false for
  // NaN.
  if (!(elapsed > 0)) {
    elapsed = GetRealEpochSeconds() - ReadSavedDouble(saves, GetNowKey(key), 0);
  }
  // Only the lower end is limited: a duration of 60 with 75 elapsed gives 0, not -15. If
  // AddSecondsToTimer has moved the start 20 seconds into the future, elapsed is -20 and the
  // result is 80, more than the duration.
  return std::max(duration - elapsed, 0.0);
}

}  // namespace Template
