#pragma once

#include "engine/type/enumeration.h"

namespace Brumbold::Utilities::Adverts {

// The kinds of adverts as the advert service counts them. Analytics has the same names with other
// numbers: convert by name.
enum class AdType { Interstitial = 0, OfferWall = 1, VideoReward = 2, Banner = 3 };
ENGINE_ENUMERATION(AdType, Interstitial, OfferWall, VideoReward, Banner);

}  // namespace Brumbold::Utilities::Adverts
