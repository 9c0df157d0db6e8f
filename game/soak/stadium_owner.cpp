#include "game/soak/stadium_owner.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <utility>

#include "engine/text/numbers.h"
#include "game/club/cards.h"
#include "game/club/packs.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/earning_rates.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/menus/cards/auto_line_up.h"
#include "game/soak/durations.h"

namespace Game::Soak {

namespace {

constexpr double packBudgetFraction = 0.2;
// How many things the player buys at once by holding down a button.
constexpr int purchasesAtOnce = 30;
// Enough copies for all cards of a rarity to get all their stars.
constexpr int enoughCopies = 60;

}  // namespace

StadiumOwner::StadiumOwner(const engine::Ref<IdleGame>& game, OnBought onBought)
    : game_(game),
      onBought_(std::move(onBought)),
      income_(game->wallet->CurrencyHasChanged().Subscribe([this](double previous, double current) {
        packBudget_ += std::max(0.0, current - previous) * packBudgetFraction;
      })) {
}

void StadiumOwner::ReportProblem(const std::string& what) {
  if (problem_.empty()) {
    problem_ = what;
  }
}

void StadiumOwner::CollectTakings() {
  for (const engine::Ref<IBuilding>& building :
       game_->scene->GetBuildingsController()->GetBuildings()) {
    const AreaClass kind = game_->tuning->GetArea(building->GetAreaId())->areaClass;
    if (building->IsBuilt() && (kind == AreaClass::Area_Vendor || kind == AreaClass::Area_Store)) {
      building->OnTapped();
    }
  }
}

double StadiumOwner::GetSeatValue(AreaId stand, const std::string& block) const {
  double value = game_->earningRates->GetSeatRate();
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area :
       game_->tuning->GetAreaControllerList()) {
    if (game_->areas->GetAreaRequired(area->areaId) == stand &&
        game_->areas->GetUpgradeRequired(area->areaId) == block &&
        game_->areas->GetAreaUnlocked(engine::GetEnumerationName(area->areaId))) {
      value += game_->earningRates->GetVendorRatePerSeat();
    }
  }
  return value;
}

double StadiumOwner::GetUpgradeGain(AreaId area, const std::string& upgradeId) const {
  return game_->areaValues->GetNextLevelUpgradeMiscGain(area, upgradeId) *
             GetSeatValue(area, upgradeId) +
         game_->areaValues->GetNextLevelUpgradeProductValueGain(area, upgradeId) / minute;
}

void StadiumOwner::Rate(Offer& offer, double gain, bool isNew, double earnings) const {
  const double wait = offer.cost / std::max(earnings, 1e-9);
  if (game_->tuning->GetArea(offer.area)->areaClass == AreaClass::Area_Training) {
    // Training earns no money, so choose a payback time that makes the player buy it only when it
    // is cheap.
    offer.payback = hour * std::max(1.0, wait / (10 * minute));
    return;
  }
  offer.payback = gain > 0 ? offer.cost / gain : std::numeric_limits<double>::max();
  if (isNew) {
    // Count new areas and upgrades as better than they are, because players like to see something
    // new.
    offer.payback /= 3;
    if (wait < 10 * minute) {
      offer.payback = std::min(offer.payback, 4 * minute);
    }
  }
}

std::vector<StadiumOwner::Offer> StadiumOwner::FindOffers() const {
  std::vector<Offer> offers;
  const double earnings = game_->earningRates->GetEstimatedEarnings(1);
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area :
       game_->tuning->GetAreaControllerList()) {
    const AreaId id = area->areaId;
    const std::string name = engine::GetEnumerationName(id);
    if (!game_->areas->GetAreaUnlocked(name)) {
      if (game_->areas->CanUnlockArea(name) != AreaUnlockState::PreviousLocked) {
        offers.push_back({.area = id, .cost = area->cost});
        Rate(offers.back(), game_->earningRates->GetAreaRate(id), true, earnings);
      }
      continue;
    }
    for (const UpgradeDefinition& line : game_->tuning->GetUpgradeDefinitions(id)) {
      const int level = game_->areaUpgrades->GetUpgradeLevel(id, line.id);
      if (level < line.GetMaximumLevel() &&
          game_->areaUpgrades->CanUnlockAreaUpgrade(id, line.id)) {
        offers.push_back({.area = id,
                          .upgradeId = line.id,
                          .cost = game_->areaUpgrades->GetUpgradeCost(
                              id, line.id, game_->worlds->GetWorld(), game_->zones->GetZone())});
        Rate(offers.back(), GetUpgradeGain(id, line.id), level == 0, earnings);
      }
    }
  }
  return offers;
}

double StadiumOwner::GetMissingForNextWorld() const {
  const engine::Ref<MetaDataStorageIdleWorld> next =
      game_->worlds->GetWorld(game_->worlds->GetWorld() + 1);
  return next && game_->areas->GetAreaUnlocked(next->unlockDependency)
             ? next->unlockCost - game_->wallet->GetCurrency()
             : std::numeric_limits<double>::infinity();
}

bool StadiumOwner::IsSavingForNextWorld() const {
  return GetMissingForNextWorld() <
         game_->earningRates->GetEstimatedEarnings(static_cast<int>(2 * hour));
}

bool StadiumOwner::EnterNextWorld() {
  if (GetMissingForNextWorld() > 0) {
    return false;
  }
  const int world = game_->worlds->GetWorld() + 1;
  game_->worlds->SelectWorld(world);
  packBudget_ = game_->wallet->GetCurrency() * packBudgetFraction;
  onBought_(game_->worlds->GetWorld(world)->id, 0);
  return true;
}

void StadiumOwner::Buy(const Offer& offer) {
  const std::string area = engine::GetEnumerationName(offer.area);
  const double money = game_->wallet->GetCurrency();
  const double earnings = game_->earningRates->GetEstimatedEarnings(static_cast<int>(hour));
  const int frequency = game_->skillPoints->SkillPointFrequency();
  const int room = game_->skillPoints->MaxSkillPoints();
  if (!(offer.cost > 0)) {
    ReportProblem(area + " " + offer.upgradeId + " costs nothing.");
  }
  if (offer.upgradeId.empty()) {
    game_->areas->UnlockArea(area);
  } else {
    game_->areaUpgrades->Upgrade(offer.upgradeId, offer.area);
  }
  const bool isBetter =
      game_->earningRates->GetEstimatedEarnings(static_cast<int>(hour)) > earnings ||
      game_->skillPoints->SkillPointFrequency() < frequency ||
      game_->skillPoints->MaxSkillPoints() > room;
  if (!isBetter || !(game_->wallet->GetCurrency() < money)) {
    ReportProblem(area + " " + offer.upgradeId + " was bought for " +
                  engine::FormatShortest(offer.cost) + " and changed nothing.");
  }
  onBought_(offer.upgradeId.empty() ? area
                                    : area + " " + offer.upgradeId + " " +
                                          std::to_string(game_->areaUpgrades->GetUpgradeLevel(
                                              offer.area, offer.upgradeId)),
            offer.cost);
}

bool StadiumOwner::BuyBestOffer() {
  std::vector<Offer> offers = FindOffers();
  const double rate = std::max(game_->earningRates->GetEstimatedEarnings(1), 1e-9);
  if (IsSavingForNextWorld()) {
    packBudget_ = 0;
    if (EnterNextWorld()) {
      return true;
    }
    // Only buy what pays for itself before the player can afford the next world.
    std::erase_if(offers, [limit = GetMissingForNextWorld() / rate](const Offer& offer) {
      return offer.payback >= limit;
    });
  }
  if (offers.empty()) {
    return false;
  }
  const double money = game_->wallet->GetCurrency() - packBudget_;
  const auto wait = [money, rate](const Offer& offer) {
    return offer.payback + std::max(0.0, offer.cost - money) / rate;
  };
  Offer best = *std::ranges::min_element(offers, {}, wait);
  if (best.cost > money) {
    // While saving for `best`, buy something small.
    std::erase_if(offers, [limit = std::min(money, best.cost / 5)](const Offer& offer) {
      return offer.cost > limit;
    });
    if (offers.empty()) {
      return false;
    }
    best = *std::ranges::min_element(offers, {}, &Offer::payback);
  }
  Buy(best);
  return true;
}

void StadiumOwner::BuyPacks() {
  if (IsSavingForNextWorld()) {
    return;
  }
  const MetaDataStorageIdleGameGlobals& globals = *game_->tuning->GetGameGlobals();
  Rarity weakest = Rarity::Legendary;
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    weakest =
        std::min(weakest, game_->cards->GetPlayer(game_->teamSlots->GetPlayerInTeam(slot))->rarity);
  }
  const double limit =
      std::max<double>(game_->earningRates->GetEstimatedEarnings(static_cast<int>(hour / 2)),
                       globals.commonPackCost);
  for (int number = static_cast<int>(Rarity::Legendary); number >= static_cast<int>(weakest);
       --number) {
    const Rarity rarity = static_cast<Rarity>(number);
    const double cost = globals.GetPackCost(rarity);
    int copies = 0;
    for (const PlayerIndex card : game_->cards->GetPlayersOfRarity(rarity)) {
      copies +=
          game_->cards->GetPlayerUnlocked(card) ? 1 + game_->cards->GetPlayerStarRank(card) : 0;
    }
    if (cost > limit || copies >= enoughCopies) {
      continue;
    }
    if (cost <= packBudget_ && cost <= game_->wallet->GetCurrency()) {
      game_->wallet->SetCurrency(game_->wallet->GetCurrency() - cost);
      packBudget_ -= cost;
      game_->cards->UnlockPlayer(game_->packs->GetRandomPlayerRarity(rarity));
      AutoFillTeam(*game_);
      onBought_(engine::GetEnumerationName(rarity) + " pack", cost);
    }
    return;
  }
  packBudget_ = 0;
}

void StadiumOwner::TrainTeam() {
  while (true) {
    struct SkillUpgrade {
      int cost;
      PlayerIndex card;
      Skill skill;
    };
    std::optional<SkillUpgrade> cheapest;
    for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
      const PlayerIndex card = game_->teamSlots->GetPlayerInTeam(slot);
      for (const Skill skill : engine::GetEnumerationValues<Skill>()) {
        if (game_->skills->IsUpgradeSkillMaxed(card, skill)) {
          continue;
        }
        const int cost = game_->skills->GetSkillPointsUpgradeCost(
            card, skill, game_->worlds->GetWorld(), game_->zones->GetZone());
        if (!cheapest || cost < cheapest->cost) {
          cheapest = SkillUpgrade{cost, card, skill};
        }
      }
    }
    if (!cheapest || cheapest->cost > game_->skillPoints->GetSkillPoints()) {
      return;
    }
    game_->skills->Upgrade(cheapest->card, cheapest->skill);
  }
}

void StadiumOwner::Spend() {
  TrainTeam();
  for (int count = 0; count < purchasesAtOnce && BuyBestOffer(); ++count) {
  }
  BuyPacks();
}

}  // namespace Game::Soak
