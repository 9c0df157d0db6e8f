#pragma once

#include <vector>

#include "engine/text/date_time.h"
#include "game/rules/tuning_rewards.h"

namespace Game {

class EconomyHost;
class TuningTables;

// Counts the player's sessions, and the free spins of the prize wheel that are left today. A day
// begins at midnight in local time.
class Sessions {
 public:
  Sessions(EconomyHost& host, const TuningTables& tables) : host_(host), tables_(tables) {}
  Sessions(const Sessions&) = delete;
  Sessions& operator=(const Sessions&) = delete;

  // Days since 1970.
  int GetCurrentDay() const;
  int GetFirstLaunchDay() const;
  void SetFirstLaunchDay(int day);

  // The day of the last session, the number of sessions on that day, and the number of all
  // sessions.
  int GetSessionDay() const;
  void SetSessionDay(int day);
  int GetDailySessionCount() const;
  void SetDailySessionCount(int count);
  int GetTotalSessionCount() const;
  void SetTotalSessionCount(int count);
  // The start of the first session on the day that GetSessionDay returns, in seconds since 1970.
  // Returns the current time if no session has been counted yet.
  double GetDailyLaunchTime() const;
  void SetDailyLaunchTime(double seconds);
  // To be called when the player comes back. Only an absence that is longer than the timeout begins
  // a new session.
  void CountSession(int secondsAway, int sessionTimeout);

  // The prize wheel's free spins that are left today. On the first call of a new day, gives the
  // player that day's spins. Always 0 for players who have paid to see no adverts, because they can
  // spin as often as they like.
  int GetDailySpinCount();
  void SetDailySpinCount(int count);
  // The day on which the player last got free spins.
  int GetSpinDay() const;
  void SetSpinDay(int day);
  // The segments of the prize wheel.
  std::vector<engine::Ref<MetaDataStorageIdleSpin>> GetSpinList() const;

  bool IsFirstBoot() const;
  // The local time of the game's first start. If none is saved, GetFirstBootDate returns the
  // earliest possible date. SetFirstBootDate also saves the game.
  engine::DateTime GetFirstBootDate() const;
  void SetFirstBootDate(engine::DateTime date);
  // Whole days since the first boot. 0 on the first day.
  int GetDaysSinceFirstBoot() const;

 private:
  void RenewSpinsOnNewDay();

  EconomyHost& host_;
  const TuningTables& tables_;
};

}  // namespace Game
