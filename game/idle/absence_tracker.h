#pragma once

#include "game/economy/offline_pay.h"

namespace Game {

class Campaign;
class EconomyHost;

// Measures how long the player has been away. While the game is running, it updates the current
// time in the saved game once a second. If the game is killed, the absence counts from the last
// time that the saved game was written to the disk.
class AbsenceTracker {
 public:
  AbsenceTracker(EconomyHost& host, const OfflinePay& offlinePay, const Campaign& campaign)
      : host_(host), offlinePay_(offlinePay), campaign_(campaign) {}
  AbsenceTracker(const AbsenceTracker&) = delete;
  AbsenceTracker& operator=(const AbsenceTracker&) = delete;

  void SaveLastSeen();
  // Ends the absence and returns its length. Calling this again doesn't count the same time twice.
  OfflinePay::Absence EndAbsence();
  // Whether EndAbsence has been called. The first call comes when the game is set up.
  bool HasComeOnline() const { return cameOnline_; }
  // The longest absence that the player is paid for, in seconds.
  int GetOfflineMaximum() const;

  // Call Update in each frame while the game is running. It saves the current time once a second.
  // If it returns WasAway, the device has slept, and you must call EndAbsence.
  enum class UpdateResult { NothingSaved, Saved, WasAway };
  UpdateResult Update();

  // The start and the end of the last absence.
  const OfflinePay::Moment& GetAbsenceStart() const { return absenceStart_; }
  const OfflinePay::Moment& GetAbsenceEnd() const { return absenceEnd_; }
  static OfflinePay::Moment GetNow();

 private:
  OfflinePay::Moment ReadLastSeen() const;

  EconomyHost& host_;
  const OfflinePay& offlinePay_;
  const Campaign& campaign_;
  bool cameOnline_ = false;
  OfflinePay::Moment absenceStart_;
  OfflinePay::Moment absenceEnd_;
  // When SaveLastSeen was last called, in seconds since the device booted.
  double lastSaveTime_ = 0;
};

}  // namespace Game
