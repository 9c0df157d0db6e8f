#include <algorithm>
#include <limits>

#include "engine/base/errors.h"
#include "framework/kernel/initialiser.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/persistence/values/json_dot_net_helper.h"
#include "template/adverts/advert_manager.h"
#include "template/configuration/template_initialiser.h"

namespace Brumbold::Utilities::Adverts {

namespace {

constexpr double secondsInHour = 3600;

// Limits the value to the range of std::int32_t, because the numbers in a damaged saved game can be
// too large.
std::int32_t ClampToInt(std::int64_t value) {
  return static_cast<std::int32_t>(std::clamp<std::int64_t>(
      value, std::numeric_limits<std::int32_t>::min(), std::numeric_limits<std::int32_t>::max()));
}

}  // namespace

void TrackingWindow::Describe(engine::TypeBuilder<TrackingWindow>& type) {
  type.Member("EpochHour", &TrackingWindow::epochHour);
  type.Member("RewardedCount", &TrackingWindow::rewardedCount);
}

const engine::Ref<SaveGameManager>& AdvertManager::GetSaveGameManager() {
  // While the game restarts, there is no ITemplateInitialiser. Use the last save manager, which
  // still exists.
  const auto initialiser = GetInitialiser().As<Template::ITemplateInitialiser>();
  if (const auto saves = initialiser ? initialiser->GetSaveGameManager() : nullptr) {
    saves_ = saves;
  }
  return saves_;
}

std::int32_t AdvertManager::GetEpochHour(double epochSeconds) {
  // Limit the result, because the number of hours can be too large for an integer.
  constexpr double limit = std::numeric_limits<std::int32_t>::max();
  return static_cast<std::int32_t>(std::clamp(epochSeconds / secondsInHour, -limit, limit));
}

std::int32_t AdvertManager::GetEpochHour() const {
  return GetEpochHour(GetRealEpochSeconds());
}

double AdvertManager::GetVideoRewardCompleteTime() {
  return ReadSavedDouble(*GetSaveGameManager(), rewardedVideoCompleteKey, 0);
}

void AdvertManager::SetVideoRewardCompleteTime(double epochSeconds) {
  GetSaveGameManager()->SetDouble(rewardedVideoCompleteKey, epochSeconds);
}

double AdvertManager::GetTimeSinceVideoRewardComplete() {
  return GetRealEpochSeconds() - GetVideoRewardCompleteTime();
}

std::vector<TrackingWindow>& AdvertManager::LoadTrackingWindowList() {
  if (!trackingWindowList_) {
    // If the saved list is damaged, start with an empty one.
    trackingWindowList_ = ReadOrDefault(std::vector<TrackingWindow>(), [this] {
      return JsonDotNetHelper::DeserialiseObject<std::vector<TrackingWindow>>(
          GetSaveGameManager()->GetString(trackingWindowListKey, "[]"), PrivateVariables::Exclude,
          JsonTypeHandling::Auto);
    });
  }
  return *trackingWindowList_;
}

const std::vector<TrackingWindow>& AdvertManager::GetTrackingWindowList() {
  return LoadTrackingWindowList();
}

TrackingWindow& AdvertManager::GetCurrentTrackingWindow() {
  std::vector<TrackingWindow>& windows = LoadTrackingWindowList();
  const std::int32_t hour = GetEpochHour();
  if (windows.empty() || windows.front().epochHour != hour) {
    windows.insert(windows.begin(), TrackingWindow{.epochHour = hour});
  }
  return windows.front();
}

void AdvertManager::StoreTrackingWindowList() {
  // Reads the saved game only at the first call. Later, it returns the list that callers have
  // changed.
  std::vector<TrackingWindow>& windows = LoadTrackingWindowList();
  // Remove entries that are a week old, so that the list stays short.
  const std::int32_t lastExpiredHour = GetEpochHour() - hoursInWeek;
  std::erase_if(windows, [lastExpiredHour](const TrackingWindow& window) {
    return window.epochHour <= lastExpiredHour;
  });
  GetSaveGameManager()->SetString(
      trackingWindowListKey, JsonDotNetHelper::SerialiseObject(windows, PrivateVariables::Exclude,
                                                               JsonTypeHandling::Auto));
}

void AdvertManager::CountRewardedVideo() {
  SetVideoRewardCompleteTime(GetRealEpochSeconds());
  TrackDebugAdvert(AdType::VideoReward);
}

void AdvertManager::TrackDebugAdvert(AdType type) {
  if (type == AdType::VideoReward) {
    TrackingWindow& window = GetCurrentTrackingWindow();
    window.rewardedCount = ClampToInt(std::int64_t{window.rewardedCount} + 1);
    StoreTrackingWindowList();
  }
}

std::map<int, int> AdvertManager::GetDailyVideoRewardCount() {
  const std::int64_t currentHour = GetEpochHour();
  std::map<int, int> countsByDaysAgo;
  for (const TrackingWindow& window : GetTrackingWindowList()) {
    const int daysAgo = ClampToInt((currentHour - window.epochHour) / hoursInDay);
    int& count = countsByDaysAgo[daysAgo];
    count = ClampToInt(std::int64_t{count} + window.rewardedCount);
  }
  return countsByDaysAgo;
}

int AdvertManager::GetVideoRewardCount(double startTime, double endTime) {
  const std::int32_t firstHour = GetEpochHour(startTime);
  const std::int32_t lastHour = GetEpochHour(endTime);
  std::int64_t count = 0;
  for (const TrackingWindow& window : GetTrackingWindowList()) {
    if (window.epochHour >= firstHour && window.epochHour <= lastHour) {
      count += window.rewardedCount;
    }
  }
  return ClampToInt(count);
}

}  // namespace Brumbold::Utilities::Adverts
