#pragma once

namespace Game {

class EconomyHost;

// The advertising campaign, which the player runs by watching videos. Each video extends the time
// for which they are paid while away by an hour, up to four hours.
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

  // How many seconds the campaign adds to the paid time of an absence. UpdateCampaignOfflineTime
  // saves this value while the player is there, so that the campaign doesn't run out during the
  // absence.
  int GetCampaignOfflineTime() const;
  void UpdateCampaignOfflineTime();

 private:
  EconomyHost& host_;
};

}  // namespace Game
