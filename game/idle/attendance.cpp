/*
 * Measures an absence as the gap between the last moment written to the saved game and the present
 * one. Stay runs in each frame and refreshes the saved moment through Leave about once a second.
 * ComeBack reads that moment, takes a new one and hands both to OfflinePay.
 */
#include "game/idle/attendance.h"

#include <limits>
#include <string_view>

#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/time/steady_time.h"
#include "game/economy/economy_host.h"
#include "game/economy/saved_values.h"
#include "game/idle/campaign.h"

namespace Game {

namespace {

constexpr std::string_view offlineRealTimeKey = "IdleGameManager_OfflineRealTime";
constexpr std::string_view formerOfflineTimeKey = "IdleGameManager_OfflineTime";
constexpr std::string_view offlineUptimeKey = "IdleGameManager_OfflineUptime";
constexpr std::string_view offlineBootKey = "IdleGameManager_OfflineBoot";

// In seconds.
constexpr double noteInterval = 1;
// A longer gap between two saves counts as sleep, not as a slow frame.
constexpr double longestFrame = 60;

}  // namespace

OfflinePay::Moment Attendance::GetNow() {
  const engine::Clock& clock = engine::GetService<engine::Clock>();
  return {clock.GetUtcNow().ToUnixSeconds(), Brumbold::SteadyTime::Now(),
          clock.GetBootIdentifier()};
}

void Attendance::Leave() {
  const OfflinePay::Moment now = GetNow();
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  saves.SetDouble(offlineRealTimeKey, now.realTime);
  saves.SetDouble(offlineUptimeKey, now.uptime);
  saves.SetString(offlineBootKey, now.boot);
  lastNoted_ = now.uptime;
}

OfflinePay::Absence Attendance::ComeBack() {
  // Read the saved moment before Leave overwrites it. Otherwise the absence would start and end at
  // the same time.
  left_ = ReadLeftMoment();
  returned_ = GetNow();
  Leave();
  cameOnline_ = true;
  return OfflinePay::MeasureAbsence(left_, returned_, GetOfflineMaximum());
}

int Attendance::GetOfflineMaximum() const {
  return offlinePay_.GetMaximumOfflineTime() + campaign_.GetCampaignOfflineTime();
}

Attendance::Presence Attendance::Stay() {
  // A gap of 0.5 seconds saves nothing, and one of 1 to 60 seconds saves. At 61 seconds, nothing
  // is saved, so that ComeBack still finds the old moment.
  const double away = Brumbold::SteadyTime::Now() - lastNoted_;
  if (away > longestFrame) {
    return Presence::WasAway;
  }
  if (away < noteInterval) {
    return Presence::There;
  }
  Leave();
  return Presence::Noted;
}

OfflinePay::Moment Attendance::ReadLeftMoment() const {
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  const OfflinePay::Moment now = GetNow();
  // The former key holds whole seconds. Without it, the current time is the fallback.
  const double realTime =
      saves.HasKey(formerOfflineTimeKey)
          ? ReadSavedInt(saves, formerOfflineTimeKey, 0, 0, std::numeric_limits<int>::max())
          : now.realTime;
  return {ReadSavedDouble(saves, offlineRealTimeKey, realTime),
          ReadSavedDouble(saves, offlineUptimeKey, now.uptime),
          ReadSavedString(saves, offlineBootKey)};
}

}  // namespace Game
