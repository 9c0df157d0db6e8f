#pragma once

#include <string_view>
#include <vector>

#include "engine/text/date_time.h"
#include "game/rules/tuning_rewards.h"

namespace Game {

class EconomyHost;
class TuningTables;

// The player's days and visits, and what comes once a day. Days begin at midnight of the player's
// own time.
class Sessions {
 public:
  Sessions(EconomyHost& host, const TuningTables& tables) : host_(host), tables_(tables) {}
  Sessions(const Sessions&) = delete;
  Sessions& operator=(const Sessions&) = delete;

  // Days since 1970.
  int GetCurrentDay() const;
  int GetFirstLaunchDay() const;
  void SetFirstLaunchDay(int day);

  // The day of the last visit, and how many there were on it and altogether.
  int GetSessionDay() const;
  void SetSessionDay(int day);
  int GetDailySessionCount() const;
  void SetDailySessionCount(int count);
  int GetTotalSessionCount() const;
  void SetTotalSessionCount(int count);
  // When the first visit of the session day began, in seconds since 1970.
  double GetDailyLaunchTime() const;
  void SetDailyLaunchTime(double seconds);
  // The player was away for this time; a short absence begins no new visit.
  void CountSession(int secondsAway, int sessionTimeout);

  // Free spins that are left today. None for players without adverts, who spin as they like.
  int GetDailySpinCount();
  void SetDailySpinCount(int count);
  // The day for which there were free spins last.
  int GetSpinDay() const;
  void SetSpinDay(int day);
  // The segments of the wheel.
  std::vector<engine::Ref<MetaDataStorageIdleSpin>> GetSpinList() const;

  bool IsFirstBoot() const;
  // Local time; the calendar's first day until it is set. Setting it saves the game.
  engine::DateTime GetFirstBootDate() const;
  void SetFirstBootDate(engine::DateTime date);
  // Whole days since then, 0 on the first one.
  int GetDaysSinceFirstBoot() const;

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
};

}  // namespace Game
