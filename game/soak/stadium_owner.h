#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "game/rules/area_id.h"
#include "game/rules/enums.h"

namespace Game {
class IdleGame;
class MetaDataStorageIdleAreasController;
}  // namespace Game

namespace Game::Soak {

// Spends money, skill points and cards like a typical player: buys what pays for itself soonest,
// but prefers new things.
class StadiumOwner {
 public:
  struct Purchase {
    // Such as "Area_Store_W1", "Area_Stand_S stand_seats_a1 2" (with the level) or "Rare pack".
    std::string name;
    double cost = 0;
    // Whether this is a higher level of an upgrade that the player already had.
    bool isFurtherLevel = false;
  };
  // Called for each purchase.
  using OnBought = std::function<void(const Purchase& purchase)>;

  StadiumOwner(const engine::Ref<IdleGame>& game, OnBought onBought);

  // Spends the skill points, then buys what is worth its price.
  void Spend();
  // Spends the skill points.
  void TrainTeam();
  // Whether there is enough money for anything that is for sale in BUILD.
  bool CanAffordSomething() const;
  // Taps all vendors and stores.
  void CollectTakings();
  // Describes the first purchase that was free or had no effect. Empty if there was none.
  const std::string& GetProblem() const { return problem_; }

 private:
  struct Offer {
    AreaId area = noArea;
    // Empty if the offer is the area itself instead of an upgrade.
    std::string upgradeId;
    double cost = 0;
    // How much the purchase adds to the earnings per second.
    double gain = 0;
    // Whether this is a new area, or the first level of an upgrade.
    bool isNew = false;
    // Seconds until the purchase has earned back its price. Lower for new things, because players
    // prefer them.
    double payback = 0;
  };

  std::vector<Offer> FindOffers() const;
  // Adds the offer for a locked area, unless something else must be bought first.
  void AddAreaOffer(const MetaDataStorageIdleAreasController& area,
                    std::vector<Offer>& offers) const;
  void AddUpgradeOffers(AreaId area, std::vector<Offer>& offers) const;
  // Returns the value for offer.payback. `earnings` is what the stadium earns per second now.
  double GetPayback(const Offer& offer, double earnings) const;
  // How much money each seat in the block earns per second.
  double GetSeatValue(AreaId stand, const std::string& block) const;
  double GetUpgradeGain(AreaId area, const std::string& upgradeId) const;
  double GetMissingForNextWorld() const;
  bool IsSavingForNextWorld() const;
  // Returns false if the player can't afford it.
  bool EnterNextWorld();
  // Buys the best offer, or enters the next world. Returns false if there is nothing to buy now.
  bool BuySomething();
  std::optional<Offer> ChooseOffer(std::vector<Offer> offers, double earnings) const;
  void Buy(const Offer& offer);
  // Buys a pack of cards, or keeps saving for it.
  void BuyPack();
  std::optional<Rarity> ChoosePack() const;
  void ReportProblem(const std::string& what);

  engine::Ref<IdleGame> game_;
  OnBought onBought_;
  // Money that is put aside for card packs.
  double packBudget_ = 0;
  std::string problem_;
  engine::Subscription income_;
};

}  // namespace Game::Soak
