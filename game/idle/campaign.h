#pragma once

namespace Game {

class EconomyHost;

// The advertising campaign. The player can watch videos to extend it, each time by an hour, up to
// four hours. If the player leaves during the campaign, the game pays them for a longer absence.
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
  // How many hours of the campaign are left, rounded up.
  int GetCampaignCount() const;
  bool IsCampaignBonusAvailable() const { return false; }

  // By how many seconds the campaign extends the paid part of an absence. UpdateCampaignOfflineTime
  // saves this value while the player is there, because the campaign may end during the absence.
  int GetCampaignOfflineTime() const;
  void UpdateCampaignOfflineTime();

 private:
  EconomyHost& host_;
};

}  // namespace Game
