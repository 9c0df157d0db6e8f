#pragma once

#include <string>

#include "game/idle/scene_controllers.h"

namespace Game {

class GameScene;
class MatchHud;
class SkillPoints;
class StateChanges;
class Wallet;
class Worlds;

// What power-ups do: while they run, earnings or the skill timer are multiplied, and the main
// screen tells of it.
class Boosts {
 public:
  Boosts(Wallet& wallet, const Worlds& worlds, const SkillPoints& skillPoints,
         const GameScene& scene, MatchHud& hud, StateChanges& stateChanges)
      : wallet_(wallet),
        worlds_(worlds),
        skillPoints_(skillPoints),
        scene_(scene),
        hud_(hud),
        stateChanges_(stateChanges) {}
  Boosts(const Boosts&) = delete;
  Boosts& operator=(const Boosts&) = delete;

  // The amount is for offers that are paid at once; they need no end.
  void ActivateRVPowerup(const AdsControllerOffer& offer, double amount);
  void DectivateRVPowerup(const AdsControllerOffer& offer);
  // Whether there is any use in offering one now.
  bool GetIsRewardedVideoOfferApplicable(RewardedVideoType type) const;
  // What stands before the amount that one brings.
  std::string GetRVPrefix(RewardedVideoType type) const;

  // Each is 1 while nothing runs.
  float GetStoresEarningsMultiplier() const { return storesEarningsMultiplier_; }
  void SetStoresEarningsMultiplier(float multiplier) { storesEarningsMultiplier_ = multiplier; }
  float GetMatchEarningsMultiplier() const { return matchEarningsMultiplier_; }
  float GetVendorEarningsMultiplier() const { return vendorEarningsMultiplier_; }
  // On top of the three others.
  float GetEarningsMultiplier() const { return earningsMultiplier_; }
  // Each with the one on top: how many times a payment counts, where it is made and where it is
  // told.
  float GetStoresBoost() const { return storesEarningsMultiplier_ * earningsMultiplier_; }
  float GetMatchBoost() const { return matchEarningsMultiplier_ * earningsMultiplier_; }
  float GetVendorBoost() const { return vendorEarningsMultiplier_ * earningsMultiplier_; }
  float GetSkillTimeMultiplier() const { return skillTimeMultiplier_; }
  // Of the skill timer; other types have none.
  void SetRewardBuff(RewardedVideoType type, double value);

 private:
  enum class Runs { No, Yes };
  void Set(const AdsControllerOffer& offer, float multiplier, Runs runs);

  Wallet& wallet_;
  const Worlds& worlds_;
  const SkillPoints& skillPoints_;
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
