#pragma once

namespace Game {

class EconomyHost;

// Videos that lengthen the absence for which the stadium pays, an hour each and four at most.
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
  // Hours, begun ones included.
  int GetCampaignCount() const;
  bool IsCampaignBonusAvailable() const { return false; }

  // What the campaign adds to a paid absence, as it was when the player left or came back last.
  int GetCampaignOfflineTime() const;
  void UpdateCampaignOfflineTime();

 private:
  EconomyHost& host_;
};

}  // namespace Game
