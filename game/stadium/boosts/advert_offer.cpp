#include "game/stadium/boosts/advert_offer.h"

#include "engine/base/random.h"
#include "engine/base/services.h"

namespace Game {

AdvertOffer::AdvertOffer(const MetaDataStorageRewardedVideo& row, std::string placement, float now)
    : AdsControllerOffer{row.type, row.multiplier},
      placementTag(std::move(placement)),
      lockout_(static_cast<float>(row.lockout)),
      nextOfferTime_(now + lockout_) {
  lastActiveTime = nextOfferTime_ - 1;
}

bool AdvertOffer::CanShow(float now) const {
  return nextOfferTime_ >= lastActiveTime && nextOfferTime_ <= now;
}

bool AdvertOffer::CanOffer(float now) const {
  return lastActiveTime >= nextOfferTime_ && now - lastActiveTime >= lockout_;
}

void AdvertOffer::GenerateOfferTime(float now) {
  constexpr float longestWait = 8;
  nextOfferTime_ = engine::GetService<engine::Random>().Range(now, now + longestWait);
}

}  // namespace Game
