/*
 * Switches between two states: while nextOfferTime_ is empty, the lockout runs, and once it is
 * set, CanShow waits for that time.
 */
#include "game/stadium/boosts/advert_offer.h"

#include "engine/base/random.h"
#include "engine/base/services.h"

namespace Game {

// The first offer has no random delay. lockout_ must stay declared before nextOfferTime_, whose
// initial value reads it.
AdvertOffer::AdvertOffer(const MetaDataStorageRewardedVideo& row, std::string placement, double now)
    : AdsControllerOffer{row.type, row.multiplier},
      placementTag(std::move(placement)),
      lockout_(static_cast<float>(row.lockout)),
      lastActiveTime_(now),
      nextOfferTime_(now + lockout_) {
}

void AdvertOffer::SetLastActiveTime(double time) {
  lastActiveTime_ = time;
  // Otherwise, CanShow could stay true, and the new lockout would have no effect.
  nextOfferTime_.reset();
}

bool AdvertOffer::CanShow(double now) const {
  return nextOfferTime_ && *nextOfferTime_ <= now;
}

bool AdvertOffer::CanOffer(double now) const {
  return !nextOfferTime_ && now - lastActiveTime_ >= lockout_;
}

void AdvertOffer::GenerateOfferTime(double now) {
  constexpr float maxWait = 8;
  SetOfferTime(now + engine::GetService<engine::Random>().Range(0.0f, maxWait));
}

}  // namespace Game
