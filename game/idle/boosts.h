#pragma once

#include <string>

#include "game/idle/scene_controllers.h"

namespace Game {

class GameScene;
class MatchHud;
class StateChanges;
class Wallet;
class Worlds;

// The effects of power-ups that the player gets for watching videos. An active power-up multiplies
// earnings or speeds up the skill timer, and the main screen shows it.
class Boosts {
 public:
  Boosts(Wallet& wallet, const Worlds& worlds, const GameScene& scene, MatchHud& hud,
         StateChanges& stateChanges)
      : wallet_(wallet), worlds_(worlds), scene_(scene), hud_(hud), stateChanges_(stateChanges) {}
  Boosts(const Boosts&) = delete;
  Boosts& operator=(const Boosts&) = delete;

  // Start and end the effect of a power-up. Power-ups that give the player money pay it at once, so
  // they needn't be deactivated.
  void ActivateRVPowerup(const AdsControllerOffer& offer, double amount);
  void DectivateRVPowerup(const AdsControllerOffer& offer);
  // The text in front of the offer's amount: the currency's prefix for money, otherwise nothing.
  std::string GetRVPrefix(RewardedVideoType type) const;

  // All multipliers are 1 while no power-up is active.
  float GetStoresEarningsMultiplier() const { return storesEarningsMultiplier_; }
  void SetStoresEarningsMultiplier(float multiplier) { storesEarningsMultiplier_ = multiplier; }
  float GetMatchEarningsMultiplier() const { return matchEarningsMultiplier_; }
  float GetVendorEarningsMultiplier() const { return vendorEarningsMultiplier_; }
  // An additional multiplier for all earnings.
  float GetEarningsMultiplier() const { return earningsMultiplier_; }
  // Each of these is the multiplier for one kind of earnings times the multiplier for all earnings.
  // Use these functions both to calculate earnings and to show them.
  float GetStoresBoost() const { return storesEarningsMultiplier_ * earningsMultiplier_; }
  float GetMatchBoost() const { return matchEarningsMultiplier_ * earningsMultiplier_; }
  float GetVendorBoost() const { return vendorEarningsMultiplier_ * earningsMultiplier_; }
  float GetSkillTimeMultiplier() const { return skillTimeMultiplier_; }
  // Sets the multiplier of the skill timer if `type` is the power-up that speeds up this timer.
  // Ignores all other types.
  void SetRewardBuff(RewardedVideoType type, double value);

 private:
  enum class Active { No, Yes };
  void Set(const AdsControllerOffer& offer, float multiplier, Active active);

  Wallet& wallet_;
  const Worlds& worlds_;
  const GameScene& scene_;
  MatchHud& hud_;
  StateChanges& stateChanges_;
  float storesEarningsMultiplier_ = 1;
  float matchEarningsMultiplier_ = 1;
  float vendorEarningsMultiplier_ = 1;
  float earningsMultiplier_ = 1;
  float skillTimeMultiplier_ = 1;
};

}  // namespace Game
