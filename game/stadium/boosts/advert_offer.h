#pragma once

#include <optional>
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
  // Until then it is offered or in effect, or another one was. The lockout counts from there, and a
  // moment that was drawn before is void.
  void SetLastActiveTime(double time);
  void Extend(float extraSeconds) { lastActiveTime_ += extraSeconds; }

  std::string placementTag;

 private:
  float lockout_;
  double lastActiveTime_;
  std::optional<double> nextOfferTime_;
};

}  // namespace Game
