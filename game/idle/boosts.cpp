/*
 * Turns a video offer into a changed multiplier and tells the screen about it. Activating and
 * deactivating both go through Set, which requests a refresh and then writes either the offer's
 * multiplier or 1. Gold is different: it goes to the wallet at once and changes no multiplier.
 */
#include "game/idle/boosts.h"

#include <cmath>

#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/idle/game_scene.h"
#include "game/idle/match_hud.h"
#include "game/idle/state_changes.h"

namespace Game {

void Boosts::ActivateRVPowerup(const AdsControllerOffer& offer, double amount) {
  // Only gold uses the amount, and it loses its fraction: 12.9 pays 12.
  if (offer.type == RewardedVideoType::GoldReward) {
    wallet_.AwardCurrency(std::trunc(amount), "RV", "investor");
  }
  Set(offer, offer.multiplier, Active::Yes);
}

void Boosts::DectivateRVPowerup(const AdsControllerOffer& offer) {
  Set(offer, 1, Active::No);
}

std::string Boosts::GetRVPrefix(RewardedVideoType type) const {
  return type == RewardedVideoType::GoldReward ? worlds_.GetWorldCurrencyPrefix(worlds_.GetWorld())
                                               : std::string();
}

void Boosts::SetRewardBuff(RewardedVideoType type, double value) {
  if (type == RewardedVideoType::SkillPointBoost) {
    skillTimeMultiplier_ = static_cast<float>(value);
  }
}

void Boosts::Set(const AdsControllerOffer& offer, float multiplier, Active active) {
  stateChanges_.RequestRefresh();
  const bool isActive = active == Active::Yes;
  switch (offer.type) {
    case RewardedVideoType::EarningsBoostStack:
      // The multiplier is replaced, not multiplied. Activating a double boost twice still gives 2,
      // not 4.
      earningsMultiplier_ = multiplier;
      hud_.ShowDoubleEarnings(isActive);
      break;
    case RewardedVideoType::EarningsBoostVendors:
      vendorEarningsMultiplier_ = multiplier;
      // Without a buildings controller, the new multiplier still applies, and only this call is
      // skipped.
      if (scene_.GetBuildingsController()) {
        scene_.GetBuildingsController()->SetConcessionADBoost(isActive);
      }
      break;
    case RewardedVideoType::EarningsBoostMatch:
      matchEarningsMultiplier_ = multiplier;
      hud_.ShowDoubleMatchEarnings(isActive);
      break;
    case RewardedVideoType::SkillPointBoost:
      SetRewardBuff(offer.type, multiplier);
      hud_.ShowDoubleSkillSpeed(isActive);
      break;
    case RewardedVideoType::GoldReward:
    case RewardedVideoType::Undefined:
      // These have no lasting effect.
      break;
  }
}

}  // namespace Game
