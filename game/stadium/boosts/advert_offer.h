#pragma once

#include <optional>
#include <string>

#include "game/idle/scene_controllers.h"

namespace Game {

// Decides when one power-up may be offered next. All times are in seconds on the clock of
// AdsController.
//
// After an offer, the lockout must pass. Then a random moment within the next few seconds is
// chosen.
class AdvertOffer final : public AdsControllerOffer {
 public:
  AdvertOffer(const MetaDataStorageRewardedVideo& row, std::string placement, double now);

  // Whether the chosen moment has come.
  bool CanShow(double now) const;
  // Whether the lockout is over and no moment has been chosen yet.
  bool CanOffer(double now) const;
  void GenerateOfferTime(double now);
  // Starts the lockout at this time, which may be in the future. Discards the chosen moment, if
  // there is one.
  void SetLastActiveTime(double time);
  void Extend(float extraSeconds) { lastActiveTime_ += extraSeconds; }

  std::string placementTag;

 private:
  float lockout_;
  double lastActiveTime_;
  std::optional<double> nextOfferTime_;
};

}  // namespace Game
