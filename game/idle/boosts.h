#pragma once

namespace Game {

class IdleTemplateGameManager;
struct AdsControllerOffer;

// What power-ups do: while they run, earnings or the skill timer are multiplied, and the main
// screen tells of it.
class Boosts {
 public:
  explicit Boosts(IdleTemplateGameManager& game) : game_(game) {}
  Boosts(const Boosts&) = delete;
  Boosts& operator=(const Boosts&) = delete;

  // The amount is for offers that are paid at once; they need no end.
  void Start(const AdsControllerOffer& offer, double amount);
  void End(const AdsControllerOffer& offer);

  // Each is 1 while nothing runs.
  float GetStoresEarningsMultiplier() const { return storesEarningsMultiplier_; }
  void SetStoresEarningsMultiplier(float multiplier) { storesEarningsMultiplier_ = multiplier; }
  float GetMatchEarningsMultiplier() const { return matchEarningsMultiplier_; }
  float GetVendorEarningsMultiplier() const { return vendorEarningsMultiplier_; }
  // On top of the three others.
  float GetEarningsMultiplier() const { return earningsMultiplier_; }
  float GetSkillTimeMultiplier() const { return skillTimeMultiplier_; }
  void SetSkillTimeMultiplier(float multiplier) { skillTimeMultiplier_ = multiplier; }

 private:
  enum class Runs { No, Yes };
  void Set(const AdsControllerOffer& offer, float multiplier, Runs runs);

  IdleTemplateGameManager& game_;
  float storesEarningsMultiplier_ = 1;
  float matchEarningsMultiplier_ = 1;
  float vendorEarningsMultiplier_ = 1;
  float earningsMultiplier_ = 1;
  float skillTimeMultiplier_ = 1;
};

}  // namespace Game
