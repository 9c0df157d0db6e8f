#include "game/idle/absence_tracker.h"

#include <algorithm>
#include <string_view>

#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "framework/time/steady_time.h"
#include "game/economy/economy_host.h"
#include "game/idle/campaign.h"

namespace Game {

namespace {

constexpr std::string_view offlineRealTimeKey = "IdleGameManager_OfflineRealTime";
// Older versions of the game saved the time under this key, in whole seconds.
constexpr std::string_view legacyOfflineTimeKey = "IdleGameManager_OfflineTime";
constexpr std::string_view offlineUptimeKey = "IdleGameManager_OfflineUptime";
constexpr std::string_view offlineBootKey = "IdleGameManager_OfflineBoot";

// How often the current time is saved, in seconds.
constexpr double saveInterval = 1;
// If the last save is more than this many seconds ago, the device must have been asleep.
constexpr double sleepThreshold = 60;

}  // namespace

OfflinePay::Moment AbsenceTracker::GetNow() {
  const engine::Clock& clock = engine::GetService<engine::Clock>();
  return {clock.GetUtcNow().ToUnixSeconds(), Brumbold::SteadyTime::Now(),
          clock.GetBootIdentifier()};
}

void AbsenceTracker::SaveLastSeen() {
  const OfflinePay::Moment now = GetNow();
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  saves.SetDouble(offlineRealTimeKey, now.realTime);
  saves.SetDouble(offlineUptimeKey, now.uptime);
  saves.SetString(offlineBootKey, now.boot);
  lastSaveTime_ = now.uptime;
}

OfflinePay::Absence AbsenceTracker::EndAbsence() {
  absenceStart_ = ReadLastSeen();
  absenceEnd_ = GetNow();
  SaveLastSeen();
  cameOnline_ = true;
  return OfflinePay::MeasureAbsence(absenceStart_, absenceEnd_, GetOfflineMaximum());
}

int AbsenceTracker::GetOfflineMaximum() const {
  return offlinePay_.GetMaximumOfflineTime() + campaign_.GetCampaignOfflineTime();
}

AbsenceTracker::UpdateResult AbsenceTracker::Update() {
  const double timeSinceSave = Brumbold::SteadyTime::Now() - lastSaveTime_;
  // While the game is running, the time is saved once a second. After a much longer gap, the device
  // must have been asleep.
  if (timeSinceSave > sleepThreshold) {
    return UpdateResult::WasAway;
  }
  if (timeSinceSave < saveInterval) {
    return UpdateResult::NothingSaved;
  }
  SaveLastSeen();
  return UpdateResult::Saved;
}

OfflinePay::Moment AbsenceTracker::ReadLastSeen() const {
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  // If no time is saved, the absence begins now, so the player gets nothing for it.
  const OfflinePay::Moment now = GetNow();
  double defaultRealTime = now.realTime;
  // The last save may come from an older version of the game, which used a different key.
  if (saves.HasKey(legacyOfflineTimeKey)) {
    defaultRealTime = std::max(ReadSavedInt(saves, legacyOfflineTimeKey), 0);
  }
  return {.realTime = ReadSavedDouble(saves, offlineRealTimeKey, defaultRealTime),
          .uptime = ReadSavedDouble(saves, offlineUptimeKey, now.uptime),
          .boot = ReadSavedString(saves, offlineBootKey)};
}

}  // namespace Game
