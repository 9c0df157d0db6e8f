#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "game/rules/area_id.h"

namespace Game {
class IdleGame;
}

namespace Game::Soak {

// What somebody who plays does with money, skill points and cards: buys what pays back soonest,
// takes to new things, puts something aside for card packs, and saves when the next stadium is
// near.
class StadiumOwner {
 public:
  // Told of each purchase: what, and for how much.
  using OnBought = std::function<void(const std::string& what, double cost)>;

  StadiumOwner(const engine::Ref<IdleGame>& game, OnBought onBought);

  // One look at everything that is for sale.
  void Spend();
  // Spends the skill points.
  void TrainTeam();
  // Taps all vendors and stores.
  void CollectTakings();
  // A purchase that changed nothing, or a price that is none; empty when all is well.
  const std::string& GetComplaint() const { return complaint_; }

 private:
  struct Offer {
    AreaId area = noArea;
    // Empty for the area itself.
    std::string upgradeId;
    double cost = 0;
    // Seconds until it has earned its price.
    double payback = 0;
  };

  std::vector<Offer> FindOffers() const;
  // With what it adds to the money earned in a second.
  void Rate(Offer& offer, double gain, bool isNew, double earnings) const;
  // Money a second that each seat of the block brings.
  double GetSeatValue(AreaId stand, const std::string& block) const;
  double GetUpgradeGain(AreaId area, const std::string& upgradeId) const;
  double GetMissingForNextWorld() const;
  bool IsSavingForNextWorld() const;
  bool EnterNextWorld();
  bool BuyOne();
  void Buy(const Offer& offer);
  void BuyPacks();
  void Complain(const std::string& what);

  engine::Ref<IdleGame> game_;
  OnBought onBought_;
  // Put aside for packs.
  double purse_ = 0;
  std::string complaint_;
  engine::Subscription income_;
};

}  // namespace Game::Soak
