#pragma once

#include "game/economy/offline_pay.h"

namespace Game {

class Campaign;
class EconomyHost;

// Knows how long the player has been away. The save document always contains a recent moment of
// play, because the game may be killed at any time. The absence then counts from that moment.
class AbsenceTracker {
 public:
  AbsenceTracker(EconomyHost& host, const OfflinePay& offlinePay, const Campaign& campaign)
      : host_(host), offlinePay_(offlinePay), campaign_(campaign) {}
  AbsenceTracker(const AbsenceTracker&) = delete;
  AbsenceTracker& operator=(const AbsenceTracker&) = delete;

  void SaveLastSeen();
  // Ends the absence and returns its length. Each absence counts only once.
  OfflinePay::Absence EndAbsence();
  // Whether EndAbsence has been called. The first call comes when the game is set up.
  bool HasComeOnline() const { return cameOnline_; }
  // The longest absence that is paid, in seconds.
  int GetOfflineMaximum() const;

  // To be called in each frame while the player is there. Saves the current moment once a second,
  // and then returns Saved. WasAway means that the device has slept since the last frame, so that
  // EndAbsence must be called.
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
  // When the current moment was last saved, in seconds since the device was started.
  double lastSaved_ = 0;
};

}  // namespace Game
