#pragma once

#include <string>

#include "game/idle/scene_controllers.h"

namespace Game {

// When one power-up may next be offered. All times are seconds of the scheduler's own clock.
//
// Between two offers lies the lockout, then a random moment of the next seconds is drawn.
class AdvertOffer final : public AdsControllerOffer {
 public:
  AdvertOffer(const MetaDataStorageRewardedVideo& row, std::string placement, double now);

  // The drawn moment has come.
  bool CanShow(double now) const;
  // The lockout is over, and no moment has been drawn since.
  bool CanOffer(double now) const;
  void GenerateOfferTime(double now);
  void SetOfferTime(double time);

  std::string placementTag;
  // Until then it was offered or in effect; the lockout counts from there.
  double lastActiveTime;

 private:
  float lockout_;
  double nextOfferTime_;
};

}  // namespace Game
