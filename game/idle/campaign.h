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

  // Times are in seconds since 1970.
  double GetCampaignEndTime() const;
  void SetCampaignEndTime(double time);
  double GetMaximumCampaignEndTime() const;
  void ExtendCampaign();

  int GetCampaignTimeRemaining() const;
  // How many one-hour campaigns are left, including the current one.
  int GetCampaignCount() const;
  bool IsCampaignBonusAvailable() const { return false; }

  // How many seconds longer the campaign lets the player earn money while they are away.
  // UpdateCampaignOfflineTime saves this number before they leave, because the campaign may be over
  // when they come back.
  int GetCampaignOfflineTime() const;
  void UpdateCampaignOfflineTime();

 private:
  EconomyHost& host_;
};

}  // namespace Game
