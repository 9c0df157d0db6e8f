#pragma once

#include "game/economy/offline_pay.h"

namespace Game {

class Campaign;
class EconomyHost;

// Knows since when the player has been away. The save document has it at any moment, as the game
// may end without a word: what is saved then counts up to there, and the absence from there on.
class Attendance {
 public:
  Attendance(EconomyHost& host, const OfflinePay& offlinePay, const Campaign& campaign)
      : host_(host), offlinePay_(offlinePay), campaign_(campaign) {}
  Attendance(const Attendance&) = delete;
  Attendance& operator=(const Attendance&) = delete;

  void Leave();
  // Each absence counts once.
  OfflinePay::Absence ComeBack();
  // For the first time, once the game is set up.
  bool HasComeOnline() const { return cameOnline_; }
  // The longest absence that is paid, in seconds.
  int GetOfflineMaximum() const;

  // Once a frame while the player is there. After each second this moment is noted as the last one.
  // When the device has slept since the last frame, the player has to come back.
  enum class Presence { There, Noted, WasAway };
  Presence Stay();

  // Of the last absence.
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
  // Seconds since the device booted.
  double lastNoted_ = 0;
};

}  // namespace Game
