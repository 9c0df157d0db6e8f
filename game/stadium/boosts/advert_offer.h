#pragma once

#include <optional>
#include <string>

#include "game/idle/scene_controllers.h"

namespace Game {

// Decides when one power-up may be offered next. All times are in seconds on the clock of
// AdsController.
//
// After an offer comes the lockout, a time without offers of this power-up. The next offer then
// follows at a random moment within a few seconds.
class AdvertOffer final : public AdsControllerOffer {
 public:
  AdvertOffer(const MetaDataStorageRewardedVideo& row, std::string placement, double now);

  // Whether the time for the next offer has come.
  bool CanShow(double now) const;
  // Whether to call GenerateOfferTime now, which chooses the time for the next offer. CanShow
  // returns true once that time has come.
  bool CanOffer(double now) const;
  void GenerateOfferTime(double now);
  void SetOfferTime(double time) { nextOfferTime_ = time; }
  // Postpones the next offer: the minimum time between two offers begins again at `time`, which may
  // be in the future.
  void SetLastActiveTime(double time);
  void Extend(float extraSeconds) { lastActiveTime_ += extraSeconds; }

  std::string placementTag;

 private:
  float lockout_;
  double lastActiveTime_;
  std::optional<double> nextOfferTime_;
};

}  // namespace Game
