/*
 * Trades a watched video for a reward, and gives the reward without a video when the game runs
 * without adverts. The offline, campaign and spin methods wrap what they grant in a success
 * callback and pass it to ShowPlacement, which turns a cancelled, failed or refused video into one
 * failure callback. ShowVideoReward then plays the advert through the base class or, in no-ads
 * mode, completes on the next frame. Availability travels the other way, from the advert manager
 * to an event raised for each placement.
 */
#include <utility>

#include "engine/text/numbers.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/save_game_manager.h"
#include "game/economy/deferred_change.h"
#include "game/economy/offline_pay.h"
#include "game/economy/wallet.h"
#include "game/idle/campaign.h"
#include "game/idle/idle_template_game_manager.h"
#include "game/nodes/main_menu_nodes.h"
#include "template/adverts/template_advert_manager.h"

// The part of the game manager that trades rewards for videos.
namespace Game {

using Template::AdvertServedReason;

bool IdleTemplateGameManager::CanShowVideoReward(const std::string& placement) const {
  return IsNoAdsMode() || BasicTemplateGameManager::CanShowVideoReward(placement);
}

bool IdleTemplateGameManager::ShowVideoReward(AdvertServedReason reason, Action onComplete,
                                              Action onCancelled, FailedAction onFailed,
                                              const std::string& placement) {
  if (IsNoAdsMode()) {
    // onComplete runs a frame later, when this method has already returned true. The cancel and
    // failure callbacks play no part on this path.
    StartRoutine(RunWithNextFrame(std::move(onComplete)));
    return true;
  }
  return BasicTemplateGameManager::ShowVideoReward(
      reason, std::move(onComplete), std::move(onCancelled), std::move(onFailed), placement);
}

engine::Routine IdleTemplateGameManager::RunWithNextFrame(Action action) {
  co_await engine::NextFrame();
  // An empty action is allowed and does nothing.
  if (action) {
    action();
  }
}

void IdleTemplateGameManager::OnAdvertManagerAdvertAvailable(AdType type, bool available) {
  // Without adverts, rewards never become unavailable.
  BasicTemplateGameManager::OnAdvertManagerAdvertAvailable(
      type, available || (type == AdType::VideoReward && IsNoAdsMode()));
}

void IdleTemplateGameManager::OnVideoRewardAvailabilityChange(bool available) {
  for (const char* placement :
       {offlineEarningsPlacement, campaignPlacement, spinPlacement, spinMultiplierPlacement}) {
    // The callback below captures its own copy of this string, so the name is still valid if it
    // runs after the loop has moved on.
    const std::string name = placement;
    if (!available) {
      // Some need no advert for the reward.
      placementAvailabilityHasChanged_.Raise(name, CanShowVideoReward(name));
    } else if (!IsAdvertCapped(AdType::VideoReward, name, [this, name] {
                 // Asked again here, because the advert that led to this call may be gone by the
                 // time the callback runs.
                 if (HasAdvert(AdType::VideoReward)) {
                   placementAvailabilityHasChanged_.Raise(name, true);
                 }
               })) {
      placementAvailabilityHasChanged_.Raise(name, true);
    }
  }
}

void IdleTemplateGameManager::ShowPlacement(AdvertServedReason reason, const std::string& placement,
                                            Action onComplete, Action onFailed) {
  // A return of false means the request was refused, so the failure is reported below. onFailed is
  // called without a test and must not be empty.
  if (!ShowVideoReward(
          reason, std::move(onComplete), onFailed, [onFailed](const std::string&) { onFailed(); },
          placement)) {
    onFailed();
  }
}

void IdleTemplateGameManager::OfflineRewardAdvert(
    const OfflineReward& reward,
    std::function<void(bool success, const OfflineReward& reward)> onComplete) {
  ShowPlacement(
      AdvertServedReason::Offline, offlineEarningsPlacement,
      [this, reward, onComplete] {
        const double multiplier = offlinePay->GetOfflineAdvertMultiplier();
        // The bonus holds only what the multiplier adds to the original amount: 100 with a
        // multiplier of 3 gives 300 - 100 = 200.
        const double amount = reward->GetAmount() * multiplier - reward->GetAmount();
        const auto bonus = std::make_shared<DeferredCurrencyChange>(reward, amount);
        SaveProgress();
        wallet->LogCurrencySource("OfflineBonus", engine::FormatShortest(multiplier), amount);
        onComplete(true, bonus);
      },
      [reward, onComplete] { onComplete(false, reward); });
}

void IdleTemplateGameManager::CampaignAdvert(std::function<void(bool success)> onComplete) {
  ShowPlacement(
      AdvertServedReason::Campaign, campaignPlacement,
      [this, onComplete] {
        campaign->ExtendCampaign();
        campaign->UpdateCampaignOfflineTime();
        // Saving comes last, so the extended campaign and its offline time are written together.
        SaveProgress();
        onComplete(true);
      },
      [onComplete] { onComplete(false); });
}

void IdleTemplateGameManager::SpinAdvert(Action onComplete, Action onFailed, SpinReward reward) {
  // ShowPlacement calls its failure action untested, so an empty one is replaced by an action that
  // does nothing.
  ShowPlacement(AdvertServedReason::Spin,
                reward == SpinReward::Multiplier ? spinMultiplierPlacement : spinPlacement,
                std::move(onComplete), onFailed ? std::move(onFailed) : Action([] {}));
}

bool IdleTemplateGameManager::ShowCampaign() {
  return mainScreen_ != nullptr && mainScreen_->ShowCampaign();
}

}  // namespace Game
