/*
 * Decides how a simulated player spends skill points and money, and carries out the purchases.
 * Spend trains the team, then repeats BuySomething, which collects offers, rates them by payback
 * time in seconds, and buys one or waits. At the end, it tries to buy a pack. A share of all
 * income goes to packBudget_, which ChooseOffer leaves alone and which is emptied while the player
 * saves for the next world. Purchases other than training are passed to onBought_, and problem_
 * keeps the first problem.
 */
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

// Share of each rise in the balance that goes to packBudget_: an income of 500 adds 100.
constexpr double packBudgetFraction = 0.2;
// How many things the player buys at once by holding down a button.
constexpr int purchasesAtOnce = 30;
// The player only buys a pack if it is at least this likely to contain a useful card.
constexpr float minChanceOfUsefulCard = 0.5f;
// How long the player gladly waits until they can afford something.
constexpr double shortWait = 10 * minute;
// GetPayback uses these values to describe the player's taste.
constexpr double paybackOfCheapTraining = hour;
constexpr double noveltyFactor = 3;
constexpr double maxPaybackOfAffordableNovelty = 4 * minute;
// Avoids divisions by 0 before the stadium earns anything.
constexpr double minEarningsPerSecond = 1e-9;

// What purchases for the stadium improve.
struct Performance {
  double earningsPerHour;
  int secondsPerSkillPoint;
  int maxSkillPoints;
};

Performance MeasurePerformance(const IdleGame& game) {
  return {.earningsPerHour = game.earningRates->GetEstimatedEarnings(static_cast<int>(hour)),
          .secondsPerSkillPoint = game.skillPoints->SkillPointFrequency(),
          .maxSkillPoints = game.skillPoints->MaxSkillPoints()};
}

// One better value is enough, because a purchase may improve only the earnings or only the skill
// points.
bool HasImproved(const Performance& before, const Performance& after) {
  return after.earningsPerHour > before.earningsPerHour ||
         after.secondsPerSkillPoint < before.secondsPerSkillPoint ||
         after.maxSkillPoints > before.maxSkillPoints;
}

// Returns the lowest rarity among the cards in the team.
Rarity GetWeakestRarity(const IdleGame& game) {
  // Start at the highest rarity, so that any card can lower the result.
  Rarity weakest = Rarity::Legendary;
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    const PlayerIndex card = game.teamSlots->GetPlayerInTeam(slot);
    weakest = std::min(weakest, game.cards->GetPlayer(card)->rarity);
  }
  return weakest;
}

// Returns the chance that a pack of this rarity contains a card that is new or gets another star.
float GetChanceOfUsefulCard(const IdleGame& game, Rarity rarity) {
  float chance = 0;
  for (const PlayerIndex card : game.cards->GetPlayersOfRarity(rarity)) {
    if (!game.cards->HasAllStars(card)) {
      // The player gets one card per pack, so the chances add up: 0.3 and 0.25 give 0.55, just
      // above minChanceOfUsefulCard.
      chance += game.packs->GetPlayerPercentageRate(rarity, card);
    }
  }
  return chance;
}

struct SkillUpgrade {
  int cost;
  PlayerIndex card;
  Skill skill;
};

// Returns nullopt if the whole team has reached the highest levels.
std::optional<SkillUpgrade> FindCheapestSkillUpgrade(const IdleGame& game) {
  std::optional<SkillUpgrade> cheapest;
  for (int slot = 0; slot < TeamSlots::slotCount; ++slot) {
    const PlayerIndex card = game.teamSlots->GetPlayerInTeam(slot);
    for (const Skill skill : engine::GetEnumerationValues<Skill>()) {
      if (game.skills->IsUpgradeSkillMaxed(card, skill)) {
        continue;
      }
      const int cost = game.skills->GetSkillPointsUpgradeCost(card, skill, game.worlds->GetWorld(),
                                                              game.zones->GetZone());
      if (!cheapest || cost < cheapest->cost) {
        cheapest = SkillUpgrade{cost, card, skill};
      }
    }
  }
  return cheapest;
}

}  // namespace

// The subscription's function holds `this`, so the owner must stay at the same address while
// income_ lives.
StadiumOwner::StadiumOwner(const engine::Ref<IdleGame>& game, OnBought onBought)
    : game_(game),
      onBought_(std::move(onBought)),
      income_(game->wallet->CurrencyHasChanged().Subscribe([this](double previous, double current) {
        // Spending would give a negative share, so it counts as 0. BuyPack therefore has to take
        // its cost out of the budget itself.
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

// Returns what one more seat in this block earns: the seat rate, plus the vendor rate for each
// unlocked area that requires this stand and block. With rates of 2 and 0.5 and two such areas,
// that is 3.
double StadiumOwner::GetSeatValue(AreaId stand, const std::string& block) const {
  double value = game_->earningRates->GetSeatRate();
  // Fans also buy from the vendors who work in their block.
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

// Adds the two effects of the next level: the gain in seats times the value of a seat, and the
// gain in product value, which is divided by `minute` to get a rate per second.
double StadiumOwner::GetUpgradeGain(AreaId area, const std::string& upgradeId) const {
  return game_->areaValues->GetNextLevelUpgradeMiscGain(area, upgradeId) *
             GetSeatValue(area, upgradeId) +
         game_->areaValues->GetNextLevelUpgradeProductValueGain(area, upgradeId) / minute;
}

double StadiumOwner::GetPayback(const Offer& offer, double earnings) const {
  // The wait ignores money that the player already has. Training with a wait of 5 minutes is rated
  // at 1 hour, and with 20 minutes at 2 hours.
  const double wait = offer.cost / std::max(earnings, minEarningsPerSecond);
  if (game_->tuning->GetArea(offer.area)->areaClass == AreaClass::Area_Training) {
    // Training earns no money. Choose a payback time that makes the player buy it only when it is
    // cheap.
    return paybackOfCheapTraining * std::max(1.0, wait / shortWait);
  }
  const double payback =
      offer.gain > 0 ? offer.cost / offer.gain : std::numeric_limits<double>::max();
  if (!offer.isNew) {
    return payback;
  }
  // Count new areas and upgrades as better than they are, because players like to see something
  // new.
  const double attractivePayback = payback / noveltyFactor;
  // A new offer with a payback of 30 minutes is rated at 10, or at 4 if it is soon affordable. A
  // payback of 6 minutes becomes 2 in both cases.
  const bool isSoonAffordable = wait < shortWait;
  return isSoonAffordable ? std::min(attractivePayback, maxPaybackOfAffordableNovelty)
                          : attractivePayback;
}

void StadiumOwner::AddAreaOffer(const MetaDataStorageIdleAreasController& area,
                                std::vector<Offer>& offers) const {
  const std::string name = engine::GetEnumerationName(area.areaId);
  // The price isn't checked here, so that ChooseOffer can also save for an expensive area. The
  // offer's upgradeId stays empty, which tells Buy to unlock an area.
  if (game_->areas->CanUnlockArea(name) != AreaUnlockState::PreviousLocked) {
    offers.push_back({.area = area.areaId,
                      .cost = area.cost,
                      .gain = game_->earningRates->GetAreaRate(area.areaId),
                      .isNew = true});
  }
}

void StadiumOwner::AddUpgradeOffers(AreaId area, std::vector<Offer>& offers) const {
  for (const UpgradeDefinition& line : game_->tuning->GetUpgradeDefinitions(area)) {
    const int level = game_->areaUpgrades->GetUpgradeLevel(area, line.id);
    if (level < line.GetMaximumLevel() &&
        game_->areaUpgrades->CanUnlockAreaUpgrade(area, line.id)) {
      offers.push_back({.area = area,
                        .upgradeId = line.id,
                        .cost = game_->areaUpgrades->GetUpgradeCost(
                            area, line.id, game_->worlds->GetWorld(), game_->zones->GetZone()),
                        .gain = GetUpgradeGain(area, line.id),
                        .isNew = level == 0});
    }
  }
}

// A locked area can only offer itself, and an unlocked one only its upgrades.
std::vector<StadiumOwner::Offer> StadiumOwner::FindOffers() const {
  std::vector<Offer> offers;
  for (const engine::Ref<MetaDataStorageIdleAreasController>& area :
       game_->tuning->GetAreaControllerList()) {
    if (game_->areas->GetAreaUnlocked(engine::GetEnumerationName(area->areaId))) {
      AddUpgradeOffers(area->areaId, offers);
    } else {
      AddAreaOffer(*area, offers);
    }
  }
  const double earnings = game_->earningRates->GetEstimatedEarnings(1);
  for (Offer& offer : offers) {
    offer.payback = GetPayback(offer, earnings);
  }
  return offers;
}

double StadiumOwner::GetMissingForNextWorld() const {
  const engine::Ref<MetaDataStorageIdleWorld> next =
      game_->worlds->GetWorld(game_->worlds->GetWorld() + 1);
  const bool isAvailable = next && game_->areas->GetAreaUnlocked(next->unlockDependency);
  if (!isAvailable) {
    // Infinity makes IsSavingForNextWorld return false and EnterNextWorld give up, without a
    // special case in either.
    return std::numeric_limits<double>::infinity();
  }
  return next->unlockCost - game_->wallet->GetCurrency();
}

// Counts the whole balance, including the pack budget, so BuySomething can still decline when this
// is true.
bool StadiumOwner::CanAffordSomething() const {
  const double money = game_->wallet->GetCurrency();
  return std::ranges::any_of(FindOffers(),
                             [money](const Offer& offer) { return offer.cost <= money; });
}

// Saving starts when less than two hours of income are missing: at 1000 an hour, 1900 is close
// enough, but 2000 isn't.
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
  // Set this after the switch, because it replaces whatever the budget held in the former world.
  packBudget_ = game_->wallet->GetCurrency() * packBudgetFraction;
  // The player must have the next world's price, but doesn't pay it.
  constexpr double cost = 0;
  onBought_({.name = game_->worlds->GetWorld(world)->id, .cost = cost});
  return true;
}

void StadiumOwner::Buy(const Offer& offer) {
  const std::string area = engine::GetEnumerationName(offer.area);
  if (offer.cost <= 0) {
    ReportProblem(area + " " + offer.upgradeId + " costs nothing.");
  }
  // UnlockArea and Upgrade must take the money themselves. Buy only checks that the balance fell
  // and that something improved, so both readings have to come before the purchase.
  const double money = game_->wallet->GetCurrency();
  const Performance before = MeasurePerformance(*game_);
  std::string name = area;
  if (offer.upgradeId.empty()) {
    game_->areas->UnlockArea(area);
  } else {
    game_->areaUpgrades->Upgrade(offer.upgradeId, offer.area);
    const int level = game_->areaUpgrades->GetUpgradeLevel(offer.area, offer.upgradeId);
    name += " " + offer.upgradeId + " " + std::to_string(level);
  }
  const bool hasPaid = game_->wallet->GetCurrency() < money;
  if (!hasPaid || !HasImproved(before, MeasurePerformance(*game_))) {
    ReportProblem(area + " " + offer.upgradeId + " was bought for " +
                  engine::FormatShortest(offer.cost) + " and changed nothing.");
  }
  onBought_({.name = name, .cost = offer.cost, .isFurtherLevel = !offer.isNew});
}

bool StadiumOwner::BuySomething() {
  std::vector<Offer> offers = FindOffers();
  const double earnings =
      std::max(game_->earningRates->GetEstimatedEarnings(1), minEarningsPerSecond);
  if (IsSavingForNextWorld()) {
    // Frees the whole balance for ChooseOffer, as BuyPack buys nothing while the player saves.
    packBudget_ = 0;
    if (EnterNextWorld()) {
      return true;
    }
    // Only buy what pays for itself before the player can afford the next world.
    const double maxPayback = GetMissingForNextWorld() / earnings;
    // With 18000 missing and earnings of 10 per second, the limit is 1800 seconds: a payback of 20
    // minutes stays, and one of 30 minutes goes.
    std::erase_if(offers, [&](const Offer& offer) { return offer.payback >= maxPayback; });
  }
  const std::optional<Offer> offer = ChooseOffer(std::move(offers), earnings);
  if (!offer) {
    return false;
  }
  Buy(*offer);
  return true;
}

// Weighs payback against the time to save up. With 1000 to spend and earnings of 10 per second, an
// offer for 4000 with a payback of 200 seconds scores 200 + 300 = 500, and beats one for 1000 with
// a payback of 600. It is still too expensive, so the choice falls on the quickest payback among
// offers up to 800, a fifth of its price.
std::optional<StadiumOwner::Offer> StadiumOwner::ChooseOffer(std::vector<Offer> offers,
                                                             double earnings) const {
  if (offers.empty()) {
    return std::nullopt;
  }
  const double money = game_->wallet->GetCurrency() - packBudget_;
  const auto getSavingAndPaybackTime = [&](const Offer& offer) {
    return offer.payback + std::max(0.0, offer.cost - money) / earnings;
  };
  const Offer best = *std::ranges::min_element(offers, {}, getSavingAndPaybackTime);
  if (best.cost <= money) {
    return best;
  }
  // While saving for `best`, buy something small.
  const double maxCost = std::min(money, best.cost / 5);
  std::erase_if(offers, [&](const Offer& offer) { return offer.cost > maxCost; });
  if (offers.empty()) {
    return std::nullopt;
  }
  return *std::ranges::min_element(offers, {}, &Offer::payback);
}

// Returns the best rarity that passes all checks. The budget isn't one of them, so the result can
// be a pack that the player still has to save for.
std::optional<Rarity> StadiumOwner::ChoosePack() const {
  const MetaDataStorageIdleGameGlobals& globals = *game_->tuning->GetGameGlobals();
  const double earningsInHalfAnHour =
      game_->earningRates->GetEstimatedEarnings(static_cast<int>(hour / 2));
  const double maxCost = std::max(earningsInHalfAnHour, globals.commonPackCost);
  const Rarity weakest = GetWeakestRarity(*game_);
  std::vector<Rarity> bestFirst = engine::GetEnumerationValues<Rarity>();
  std::ranges::reverse(bestFirst);
  for (const Rarity rarity : bestFirst) {
    // Packs with cards that are worse than the whole team are useless.
    if (rarity >= weakest && globals.GetPackCost(rarity) <= maxCost &&
        GetChanceOfUsefulCard(*game_, rarity) >= minChanceOfUsefulCard) {
      return rarity;
    }
  }
  return std::nullopt;
}

void StadiumOwner::BuyPack() {
  if (IsSavingForNextWorld()) {
    return;
  }
  const std::optional<Rarity> rarity = ChoosePack();
  if (!rarity) {
    // No pack is worth its price now, so use the money for the stadium.
    packBudget_ = 0;
    return;
  }
  const double cost = game_->tuning->GetGameGlobals()->GetPackCost(*rarity);
  // Keep the budget, so that it can grow until the pack is affordable. Check the wallet too,
  // because the budget is only a number, not money set aside.
  if (cost > packBudget_ || cost > game_->wallet->GetCurrency()) {
    return;
  }
  game_->wallet->SetCurrency(game_->wallet->GetCurrency() - cost);
  packBudget_ -= cost;
  const PlayerIndex card = game_->packs->GetRandomPlayerRarity(*rarity);
  game_->cards->UnlockPlayer(card);
  // ChoosePack and TrainTeam look only at cards in the team, so a new card has no effect on them
  // until it has a slot.
  AutoFillTeam(*game_);
  onBought_({.name = engine::GetEnumerationName(*rarity) + " pack", .cost = cost});
}

// If the cheapest upgrade is too expensive, so are the others. Search again after each upgrade,
// because the cheapest may now be a different one.
void StadiumOwner::TrainTeam() {
  std::optional<SkillUpgrade> cheapest = FindCheapestSkillUpgrade(*game_);
  while (cheapest && cheapest->cost <= game_->skillPoints->GetSkillPoints()) {
    game_->skills->Upgrade(cheapest->card, cheapest->skill);
    cheapest = FindCheapestSkillUpgrade(*game_);
  }
}

// Packs come last and use the money that BuySomething has left alone. Entering the next world also
// counts as one of the purchases.
void StadiumOwner::Spend() {
  TrainTeam();
  int purchases = 0;
  while (purchases < purchasesAtOnce && BuySomething()) {
    ++purchases;
  }
  BuyPack();
}

}  // namespace Game::Soak
