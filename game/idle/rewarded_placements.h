#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/event.h"

namespace Template {
class BasicTemplateGameManager;
enum class AdvertServedReason;
}  // namespace Template

namespace Game {

class Campaign;
class DeferredCurrencyChange;
class EconomyHost;
class OfflinePay;
class Wallet;

// Rewards that the main screen offers for watching a video. Each reward has its own advert
// placement. Players who see no adverts get the rewards without a video.
class RewardedPlacements {
 public:
  static constexpr const char* offlineEarningsPlacement = "offline_earnings";
  static constexpr const char* campaignPlacement = "ad_campaign";
  static constexpr const char* spinPlacement = "spin_more_spins";
  static constexpr const char* spinMultiplierPlacement = "spin_multiplier";

  RewardedPlacements(Template::BasicTemplateGameManager& adverts, EconomyHost& host,
                     const OfflinePay& offlinePay, Wallet& wallet, Campaign& campaign)
      : adverts_(adverts),
        host_(host),
        offlinePay_(offlinePay),
        wallet_(wallet),
        campaign_(campaign) {}
  RewardedPlacements(const RewardedPlacements&) = delete;
  RewardedPlacements& operator=(const RewardedPlacements&) = delete;

  // Arguments: the placement, and whether its reward is available now.
  engine::Event<const std::string&, bool>& PlacementAvailabilityHasChanged() {
    return placementAvailabilityHasChanged_;
  }
  // The game manager calls this when videos become available or unavailable.
  void OnVideoRewardAvailabilityChange(bool available);

  // Each of these functions shows a video and calls back exactly once, perhaps before it returns.
  // OfflineRewardAdvert passes the reward to the callback, with a bonus if the player has watched
  // the video.
  using Reward = std::shared_ptr<DeferredCurrencyChange>;
  void OfflineRewardAdvert(const Reward& reward,
                           std::function<void(bool success, const Reward& reward)> onComplete);
  void CampaignAdvert(std::function<void(bool success)> onComplete);
  enum class SpinReward { ExtraSpin, Multiplier };
  void SpinAdvert(std::function<void()> onComplete, std::function<void()> onFailed,
                  SpinReward reward);

 private:
  void ShowPlacement(Template::AdvertServedReason reason, const std::string& placement,
                     std::function<void()> onComplete, std::function<void()> onFailed);

  Template::BasicTemplateGameManager& adverts_;
  EconomyHost& host_;
  const OfflinePay& offlinePay_;
  Wallet& wallet_;
  Campaign& campaign_;
  engine::EventSource<const std::string&, bool> placementAvailabilityHasChanged_;
};

}  // namespace Game
