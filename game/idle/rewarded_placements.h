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

// Rewards of the main screen for which a video is watched, each at a placement of its own. Players
// without adverts get them without a video.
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

  // One of them becomes available, or all cease to be.
  engine::Event<const std::string&, bool>& PlacementAvailabilityHasChanged() {
    return placementAvailabilityHasChanged_;
  }
  // To be told by the game manager when there are videos, or none any more.
  void OnVideoRewardAvailabilityChange(bool available);
  // 0 while the player can have the reward, and when nobody knows.
  int GetMinutesToVideo(const std::string& placement) const;

  // The answer comes once, perhaps from inside the call: the reward with what the video has added.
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
