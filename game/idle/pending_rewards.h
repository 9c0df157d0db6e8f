#pragma once

#include "game/idle/scene_controllers.h"

namespace Game {

class EconomyHost;

// Rewards that the player has won but not used up yet, such as the remaining time of a boost. They
// are saved at once, so that they aren't lost when the game ends. Money is saved by the wallet
// instead.
class PendingRewards {
 public:
  explicit PendingRewards(EconomyHost& host) : host_(host) {}
  PendingRewards(const PendingRewards&) = delete;
  PendingRewards& operator=(const PendingRewards&) = delete;

  // How long the boost still lasts, in seconds of play. 0 if it isn't active.
  float GetBoostTimeLeft(RewardedVideoType type) const;
  void SetBoostTimeLeft(RewardedVideoType type, float seconds);

  // Whether the player gets an extra skill point for the next match that they finish.
  bool GetGiveExtraSkillPoint() const;
  void SetGiveExtraSkillPoint(bool give);

 private:
  EconomyHost& host_;
};

}  // namespace Game
