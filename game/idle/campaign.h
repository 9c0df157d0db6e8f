#pragma once

namespace Game {

class EconomyHost;

// Videos that extend the time for which the player is paid while they are away: by an hour each,
// and by four hours at most.
class Campaign {
 public:
  static constexpr int campaignDuration = 3600;
  static constexpr int maximumCampaignCount = 4;

  explicit Campaign(EconomyHost& host) : host_(host) {}
  Campaign(const Campaign&) = delete;
  Campaign& operator=(const Campaign&) = delete;

  // In seconds since 1970.
  double GetCampaignEndTime() const;
  void SetCampaignEndTime(double time);
  double GetMaximumCampaignEndTime() const;
  void ExtendCampaign();

  int GetCampaignTimeRemaining() const;
  // The remaining time in hours, rounded up.
  int GetCampaignCount() const;
  bool IsCampaignBonusAvailable() const { return false; }

  // The seconds that the campaign adds to the paid time of an absence. UpdateCampaignOfflineTime
  // saves them while the player is there, so that they don't run out during the absence.
  int GetCampaignOfflineTime() const;
  void UpdateCampaignOfflineTime();

 private:
  EconomyHost& host_;
};

}  // namespace Game
