#include "game/idle/boosts.h"

#include <cmath>

#include "game/economy/wallet.h"
#include "game/idle/idle_template_game_manager.h"
#include "game/idle/match_hud.h"
#include "game/idle/state_changes.h"

namespace Game {

void Boosts::Start(const AdsControllerOffer& offer, double amount) {
  if (offer.type == RewardedVideoType::GoldReward) {
    game_.wallet->AwardCurrency(std::trunc(amount), "RV", "investor");
  }
  Set(offer, offer.multiplier, Runs::Yes);
}

void Boosts::End(const AdsControllerOffer& offer) {
  Set(offer, 1, Runs::No);
}

void Boosts::Set(const AdsControllerOffer& offer, float multiplier, Runs runs) {
  game_.stateChanges->Mark();
  const bool isRunning = runs == Runs::Yes;
  switch (offer.type) {
    case RewardedVideoType::EarningsBoostStack:
      earningsMultiplier_ = multiplier;
      game_.matchHud->ShowDoubleEarnings(isRunning);
      break;
    case RewardedVideoType::EarningsBoostVendors:
      vendorEarningsMultiplier_ = multiplier;
      if (game_.GetBuildingsController()) {
        game_.GetBuildingsController()->SetConcessionADBoost(isRunning);
      }
      break;
    case RewardedVideoType::EarningsBoostMatch:
      matchEarningsMultiplier_ = multiplier;
      game_.matchHud->ShowDoubleMatchEarnings(isRunning);
      break;
    case RewardedVideoType::SkillPointBoost:
      skillTimeMultiplier_ = multiplier;
      game_.matchHud->ShowDoubleSkillSpeed(isRunning);
      break;
    case RewardedVideoType::GoldReward:
    case RewardedVideoType::Undefined:
      break;
  }
}

}  // namespace Game
