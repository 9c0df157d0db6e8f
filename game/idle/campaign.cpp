/*
 * Keeps the campaign as one end time in the saved game, from which the remaining time and the
 * count are calculated with the clock on each call. The offline time is a separate saved number,
 * which doesn't shrink as the campaign runs down.
 */
#include "game/idle/campaign.h"

#include <algorithm>
#include <string_view>

#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"

namespace Game {

namespace {

constexpr std::string_view campaignEndTimeKey = "IdleGameManager_CampaignEndTime";
constexpr std::string_view campaignOfflineTimeKey = "IdleGameManager_CampaignOfflineTime";
constexpr int maximumCampaignTime = Campaign::maximumCampaignCount * Campaign::campaignDuration;

double GetCampaignNow() {
  return engine::GetService<engine::Clock>().GetUtcNow().ToUnixSeconds();
}

}  // namespace

double Campaign::GetCampaignEndTime() const {
  return ReadSavedDouble(host_.GetSaveGameManager(), campaignEndTimeKey, 0);
}

void Campaign::SetCampaignEndTime(double time) {
  host_.GetSaveGameManager().SetDouble(campaignEndTimeKey, time);
}

double Campaign::GetMaximumCampaignEndTime() const {
  return GetCampaignNow() + maximumCampaignTime;
}

void Campaign::ExtendCampaign() {
  // An expired campaign starts again from now, and a running one grows from its end. With 1800
  // seconds left, the new end is 5400 seconds away. With 12600 left, 16200 is cut to 14400.
  const double currentEnd = std::max(GetCampaignNow(), GetCampaignEndTime());
  SetCampaignEndTime(std::min(currentEnd + campaignDuration, GetMaximumCampaignEndTime()));
}

int Campaign::GetCampaignTimeRemaining() const {
  // Clamp the time, because the player may have set the clock back.
  return static_cast<int>(
      std::clamp<double>(GetCampaignEndTime() - GetCampaignNow(), 0, maximumCampaignTime));
}

// For example, 3601 seconds count as 2 campaigns, 3600 as 1 and 0 as none.
int Campaign::GetCampaignCount() const {
  // Round up, because the current campaign counts even if only a part of it is left.
  return (GetCampaignTimeRemaining() + campaignDuration - 1) / campaignDuration;
}

int Campaign::GetCampaignOfflineTime() const {
  return ReadSavedInt(host_.GetSaveGameManager(), campaignOfflineTimeKey, 0, 0,
                      maximumCampaignTime);
}

// Saves whole campaigns: 4000 seconds left become 7200.
void Campaign::UpdateCampaignOfflineTime() {
  host_.GetSaveGameManager().SetInt(campaignOfflineTimeKey, GetCampaignCount() * campaignDuration);
}

}  // namespace Game
