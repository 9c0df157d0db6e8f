#pragma once

#include "engine/type/enumeration.h"

namespace Brumbold::Utilities::Adverts {

// The types of adverts for the advert service. Analytics::AdvertType has the same names, but other
// numbers, so convert by name.
enum class AdType { Interstitial = 0, OfferWall = 1, VideoReward = 2, Banner = 3 };
ENGINE_ENUMERATION(AdType, Interstitial, OfferWall, VideoReward, Banner);

}  // namespace Brumbold::Utilities::Adverts
