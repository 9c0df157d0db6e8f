#pragma once

#include "game/economy/offline_pay.h"

namespace Game {

class Campaign;
class EconomyHost;

// Knows how long the player has been away. The save document always contains a recent moment of
// play, because the game may be killed at any time. The absence then counts from that moment.
class Attendance {
 public:
  Attendance(EconomyHost& host, const OfflinePay& offlinePay, const Campaign& campaign)
      : host_(host), offlinePay_(offlinePay), campaign_(campaign) {}
  Attendance(const Attendance&) = delete;
  Attendance& operator=(const Attendance&) = delete;

  void Leave();
  // Ends the absence and returns its length. Each absence counts only once.
  OfflinePay::Absence ComeBack();
  // Whether ComeBack has been called. The first call comes when the game is set up.
  bool HasComeOnline() const { return cameOnline_; }
  // The longest absence that is paid, in seconds.
  int GetOfflineMaximum() const;

  // To be called in each frame while the player is there. Saves the current moment once a second,
  // and then returns Noted. WasAway means that the device has slept since the last frame, so that
  // ComeBack must be called.
  enum class Presence { There, Noted, WasAway };
  Presence Stay();

  // The start and the end of the last absence.
  const OfflinePay::Moment& GetLeftMoment() const { return left_; }
  const OfflinePay::Moment& GetReturnedMoment() const { return returned_; }
  static OfflinePay::Moment GetNow();

 private:
  OfflinePay::Moment ReadLeftMoment() const;

  EconomyHost& host_;
  const OfflinePay& offlinePay_;
  const Campaign& campaign_;
  bool cameOnline_ = false;
  OfflinePay::Moment left_;
  OfflinePay::Moment returned_;
  // When the current moment was last saved, in seconds since the device was started.
  double lastNoted_ = 0;
};

}  // namespace Game
