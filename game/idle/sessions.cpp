/*
 * Keeps session counters, day markers and remaining spins in the saved game, with no copy held in
 * memory. A daily count belongs to a saved day, and it starts afresh when that day differs from
 * the current local day. CountSession makes this check for sessions when it is called, while spins
 * are renewed only when GetDailySpinCount asks for them.
 */
#include "game/idle/sessions.h"

#include <algorithm>
#include <string>

#include "engine/base/services.h"
#include "engine/platform/clock.h"
#include "engine/text/numbers.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/tuning_tables.h"

namespace Game {

using Brumbold::maxSavedCount;

namespace {

constexpr std::string_view firstLaunchDayKey = "IdleGameManager_FirstLaunchDay";
constexpr std::string_view sessionDayKey = "IdleGameManager_SessionDay";
constexpr std::string_view dailySessionCountKey = "IdleGameManager_DailySessionCount";
constexpr std::string_view totalSessionCountKey = "IdleGameManager_TotalSessionCount";
constexpr std::string_view dailyLaunchTimeKey = "IdleGameManager_DailyLaunchTime";
constexpr std::string_view spinDayKey = "IdleGameManager_SpinDay";
constexpr std::string_view dailySpinCountKey = "IdleGameManager_DailySpinCount";
constexpr std::string_view firstBootKey = "FirstBootKey";

engine::DateTime GetLocalNow() {
  return engine::GetService<engine::Clock>().GetLocalNow();
}

double GetRealNow() {
  return engine::GetService<engine::Clock>().GetUtcNow().ToUnixSeconds();
}

}  // namespace

int Sessions::GetCurrentDay() const {
  return (GetLocalNow() - engine::DateTime::UnixEpoch()).GetDays();
}

// Falls back to today without saving it, so a player with no saved day counts as having launched
// today.
int Sessions::GetFirstLaunchDay() const {
  return ReadSavedInt(host_.GetSaveGameManager(), firstLaunchDayKey, GetCurrentDay(), 0,
                      maxSavedCount);
}

void Sessions::SetFirstLaunchDay(int day) {
  host_.GetSaveGameManager().SetInt(firstLaunchDayKey, day);
}

int Sessions::GetSessionDay() const {
  return ReadSavedInt(host_.GetSaveGameManager(), sessionDayKey, 0, 0, maxSavedCount);
}

void Sessions::SetSessionDay(int day) {
  host_.GetSaveGameManager().SetInt(sessionDayKey, day);
}

int Sessions::GetDailySessionCount() const {
  return ReadSavedInt(host_.GetSaveGameManager(), dailySessionCountKey, 0, 0, maxSavedCount);
}

void Sessions::SetDailySessionCount(int count) {
  host_.GetSaveGameManager().SetInt(dailySessionCountKey, count);
}

int Sessions::GetTotalSessionCount() const {
  return ReadSavedInt(host_.GetSaveGameManager(), totalSessionCountKey, 0, 0, maxSavedCount);
}

void Sessions::SetTotalSessionCount(int count) {
  host_.GetSaveGameManager().SetInt(totalSessionCountKey, count);
}

double Sessions::GetDailyLaunchTime() const {
  return ReadSavedDouble(host_.GetSaveGameManager(), dailyLaunchTimeKey, GetRealNow());
}

void Sessions::SetDailyLaunchTime(double seconds) {
  host_.GetSaveGameManager().SetDouble(dailyLaunchTimeKey, seconds);
}

// An absence equal to the timeout continues the session: with a timeout of 300, 300 seconds change
// nothing and 301 count a new session.
void Sessions::CountSession(int secondsAway, int sessionTimeout) {
  // After a short absence, the player continues the same session.
  if (secondsAway <= sessionTimeout) {
    return;
  }
  SetTotalSessionCount(GetTotalSessionCount() + 1);
  const int today = GetCurrentDay();
  // The saved day falls back to 0, so the first counted session takes the other branch. So does a
  // session after the clock was set back to an earlier day.
  if (today == GetSessionDay()) {
    SetDailySessionCount(GetDailySessionCount() + 1);
  } else {
    // Save the day along with the count. Otherwise, the next session today would restart the count
    // at 1.
    SetSessionDay(today);
    SetDailySessionCount(1);
    SetDailyLaunchTime(GetRealNow());
  }
}

// If the first launch day isn't saved either, this returns today. Nothing is renewed then, and
// GetDailySpinCount falls back to the full spinsPerDay.
int Sessions::GetSpinDay() const {
  return ReadSavedInt(host_.GetSaveGameManager(), spinDayKey, GetFirstLaunchDay(), 0,
                      maxSavedCount);
}

void Sessions::SetSpinDay(int day) {
  host_.GetSaveGameManager().SetInt(spinDayKey, day);
}

int Sessions::GetDailySpinCount() {
  // Returns how many spins the player has left today.
  // Players who have paid to see no adverts can spin as often as they like, so nothing is counted.
  if (host_.IsNoAdsMode()) {
    return 0;
  }
  // Must come before the read, which would otherwise return what was left on an earlier day.
  RenewSpinsOnNewDay();
  return ReadSavedInt(host_.GetSaveGameManager(), dailySpinCountKey,
                      tables_.GetGlobals()->spinsPerDay, 0, maxSavedCount);
}

void Sessions::RenewSpinsOnNewDay() {
  const int today = GetCurrentDay();
  if (today != GetSpinDay()) {
    SetSpinDay(today);
    // Replaces the count, so unused spins don't add up: 2 left over and 3 per day give 3, not 5.
    SetDailySpinCount(tables_.GetGlobals()->spinsPerDay);
  }
}

// Leaves the spin day alone. If that isn't today, the next renewal overwrites this count, so call
// GetDailySpinCount first.
void Sessions::SetDailySpinCount(int count) {
  host_.GetSaveGameManager().SetInt(dailySpinCountKey, count);
}

std::vector<engine::Ref<MetaDataStorageIdleSpin>> Sessions::GetSpinList() const {
  return host_.GetMetaDataStorage()->GetDataStorage<MetaDataStorageIdleSpin>();
}

bool Sessions::IsFirstBoot() const {
  return !host_.GetSaveGameManager().HasKey(firstBootKey);
}

engine::DateTime Sessions::GetFirstBootDate() const {
  const std::string stored = ReadSavedString(host_.GetSaveGameManager(), firstBootKey);
  const std::int64_t ticks = engine::TryParseInteger<std::int64_t>(stored).value_or(0);
  // Clamp the date, because the player may have set the clock back.
  const std::int64_t now = GetLocalNow().GetTicks();
  return engine::DateTime(std::clamp<std::int64_t>(ticks, 0, now), engine::DateTime::Kind::Local);
}

void Sessions::SetFirstBootDate(engine::DateTime date) {
  Brumbold::SaveGameManager& saves = host_.GetSaveGameManager();
  saves.SetString(firstBootKey, std::to_string(date.GetTicks()));
  saves.Save();
}

// Counts elapsed days, not midnights: two hours after a first boot at 23:00, this is still 0,
// although GetCurrentDay has moved on.
int Sessions::GetDaysSinceFirstBoot() const {
  return (GetLocalNow() - GetFirstBootDate()).GetDays();
}

}  // namespace Game
