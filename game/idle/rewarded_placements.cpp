/*
 * Connects each advert placement with its reward. The public functions choose a placement and pass
 * their callbacks to ShowPlacement, which reduces the possible endings of a video to completed or
 * failed. Rewards are granted and saved in the completion callback, before the caller is told.
 * Separately, changes in the supply of videos are turned into one event per placement. The
 * callbacks keep `this`, so this object must outlive a running video.
 */
#include "game/idle/rewarded_placements.h"

#include <utility>

#include "engine/text/numbers.h"
#include "game/economy/deferred_change.h"
#include "game/economy/economy_host.h"
#include "game/economy/offline_pay.h"
#include "game/economy/wallet.h"
#include "game/idle/campaign.h"
#include "template/game/basic_template_game_manager.h"

namespace Game {

using Template::AdvertServedReason;
using AdType = Template::BasicTemplateGameManager::AdType;

void RewardedPlacements::OnVideoRewardAvailabilityChange(bool available) {
  for (const char* placement :
       {offlineEarningsPlacement, campaignPlacement, spinPlacement, spinMultiplierPlacement}) {
    // A copy that the callback below can keep after the loop has moved on.
    const std::string name = placement;
    if (!available) {
      // The reward may still be available, because some players get it without a video.
      placementAvailabilityHasChanged_.Raise(name, adverts_.CanShowVideoReward(name));
      continue;
    }
    // If the player has watched too many videos, IsAdvertCapped calls onUncapped as soon as they
    // may watch the next one.
    const auto onUncapped = [this, name] {
      // Videos may have run out again by the time the cap ends, so this is checked anew.
      if (adverts_.HasAdvert(AdType::VideoReward)) {
        placementAvailabilityHasChanged_.Raise(name, true);
      }
    };
    // While the placement is capped, no event is raised for it here.
    if (!adverts_.IsAdvertCapped(AdType::VideoReward, name, onUncapped)) {
      placementAvailabilityHasChanged_.Raise(name, true);
    }
  }
}

void RewardedPlacements::ShowPlacement(AdvertServedReason reason, const std::string& placement,
                                       std::function<void()> onComplete,
                                       std::function<void()> onFailed) {
  // A video that the player cancels counts as failed, too.
  const std::function<void()>& onCancelled = onFailed;
  const auto onError = [onFailed](const std::string& /*message*/) { onFailed(); };
  const bool isShowing =
      adverts_.ShowVideoReward(reason, std::move(onComplete), onCancelled, onError, placement);
  // Nothing was shown, so the caller is told here. Calling back exactly once relies on
  // ShowVideoReward not having called a callback itself when it returns false.
  if (!isShowing) {
    onFailed();
  }
}

void RewardedPlacements::OfflineRewardAdvert(
    const Reward& reward, std::function<void(bool success, const Reward& reward)> onComplete) {
  ShowPlacement(
      AdvertServedReason::Offline, offlineEarningsPlacement,
      [this, reward, onComplete] {
        const double multiplier = offlinePay_.GetOfflineAdvertMultiplier();
        // Only the part beyond the original reward: an amount of 100 with a multiplier of 3 gives
        // a bonus of 200.
        const double bonusAmount = reward->GetAmount() * multiplier - reward->GetAmount();
        // The bonus is linked to the reward, so that the player collects both at once.
        const auto bonus = std::make_shared<DeferredCurrencyChange>(reward, bonusAmount);
        host_.SaveProgress();
        wallet_.LogCurrencySource("OfflineBonus", engine::FormatShortest(multiplier), bonusAmount);
        onComplete(true, bonus);
      },
      [reward, onComplete] { onComplete(false, reward); });
}

void RewardedPlacements::CampaignAdvert(std::function<void(bool success)> onComplete) {
  ShowPlacement(
      AdvertServedReason::Campaign, campaignPlacement,
      [this, onComplete] {
        campaign_.ExtendCampaign();
        campaign_.UpdateCampaignOfflineTime();
        // Saved after both changes to the campaign, so that the saved game contains them together.
        host_.SaveProgress();
        onComplete(true);
      },
      [onComplete] { onComplete(false); });
}

void RewardedPlacements::SpinAdvert(std::function<void()> onComplete,
                                    std::function<void()> onFailed, SpinReward reward) {
  // ShowPlacement calls `onFailed` without checking it, and calling an empty std::function throws.
  // An empty one is therefore replaced by a function that does nothing.
  ShowPlacement(
      AdvertServedReason::Spin,
      reward == SpinReward::Multiplier ? spinMultiplierPlacement : spinPlacement,
      std::move(onComplete), onFailed ? std::move(onFailed) : [] {});
}

}  // namespace Game
