#pragma once

#include "game/idle/scene_controllers.h"

namespace Game {

class EconomyHost;

// What the player has won and gets later or bit by bit. It is written down when it is won, so that
// it outlives the run of the game. Money that waits is deferred in the wallet.
class OpenRewards {
 public:
  explicit OpenRewards(EconomyHost& host) : host_(host) {}
  OpenRewards(const OpenRewards&) = delete;
  OpenRewards& operator=(const OpenRewards&) = delete;

  // How long a boost still lasts, in seconds of play. 0 when none runs.
  float GetBoostTimeLeft(RewardedVideoType type) const;
  void SetBoostTimeLeft(RewardedVideoType type, float seconds);

  // The next match ends with a skill point more.
  bool GetGiveExtraSkillPoint() const;
  void SetGiveExtraSkillPoint(bool give);

 private:
  EconomyHost& host_;
};

}  // namespace Game
