/*
 * Reads, prices and raises the skill levels of cards, which are saved under a key for the skill,
 * card, world and zone. SetupSkillsCost has to run before anything asks for a price, because until
 * then `costs_` is empty and no level is for sale. Prices depend on how many levels were bought,
 * not on the level itself, so the card's starting level is subtracted before each lookup. Upgrade
 * takes the price from `points_`, saves the new level and then tells the listeners.
 */
#include "game/club/skills.h"

#include <algorithm>

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/club/cards.h"
#include "game/club/skill_points.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"

namespace Game {

void Skills::SetupSkillsCost() {
  // Without this, a second call would append all prices again. The rows of each rarity must be in
  // ascending order of level, because a price's position in the list decides which level it is
  // for.
  costs_.clear();
  for (const engine::Ref<MetaDataStorageIdleSkillsCost>& row : tables_.GetSkillCostRows()) {
    costs_[row->rarity].push_back(row->skillPointCost);
  }
}

int Skills::GetUpgradeLevel(PlayerIndex player, Skill skill, int world, int zone) const {
  // The default level serves both as the value for a skill that was never saved and as the lower
  // limit. The upper limit grows with the card's stars, so it is worked out again for each read.
  const int lowest = GetUpgradeDefaultLevel(player, skill);
  const int highest = GetMaximumUpgradeLevel(player, skill);
  return ReadSavedInt(host_.GetSaveGameManager(),
                      keys_.GetUpgradeLevelKey(skill, player, world, zone), lowest, lowest,
                      highest);
}

int Skills::GetSkillLevel(PlayerIndex player, Skill skill) const {
  return GetUpgradeLevel(player, skill, worlds_.GetWorld(), zones_.GetZone());
}

void Skills::SetSkillLevel(Skill skill, PlayerIndex player, int level) {
  SaveLevel(skill, player, worlds_.GetWorld(), zones_.GetZone(), level);
}

int Skills::GetPlayerLevel(PlayerIndex player) const {
  int sum = 0;
  for (const Skill skill : engine::GetEnumerationValues<Skill>()) {
    sum += GetSkillLevel(player, skill);
  }
  return sum;
}

int Skills::GetUpgradeDefaultLevel(PlayerIndex player, Skill skill) const {
  const engine::Ref<MetaDataStorageIdlePlayers> card = cards_.GetPlayer(player);
  return card && card->inGame ? card->GetSkillStartingLevel(skill) : 0;
}

int Skills::GetMaximumUpgradeLevel(PlayerIndex player, Skill skill) const {
  // For example, a card that starts at level 2, has 1 star and a cap of 5 could reach level 8. If
  // the skill itself ends at level 7, the result is 7.
  const int highestForCard = GetUpgradeDefaultLevel(player, skill) +
                             cards_.GetPlayerStarRank(player) +
                             tables_.GetGameGlobals()->maxSkillLevelCap;
  return std::min(highestForCard, GetMaximumUpgradeLevel(skill));
}

int Skills::GetMaximumUpgradeLevel(Skill skill) const {
  return tables_.GetSkillDefinition(skill).GetMaximumLevel();
}

int Skills::GetMaxSkillDiffLevel(PlayerIndex player) const {
  const int levelsForSale = static_cast<int>(GetCosts(player).size());
  // With a cap of 5, 2 stars and 6 prices, this returns 6. The number of prices is a limit too, so
  // that a skill that isn't maxed always has a next price in the list.
  return std::min(tables_.GetGameGlobals()->maxSkillLevelCap + cards_.GetPlayerStarRank(player),
                  levelsForSale);
}

bool Skills::IsUpgradeSkillMaxed(PlayerIndex player, Skill skill) const {
  const int boughtLevels = GetSkillLevel(player, skill) - GetStartingLevel(player, skill);
  return boughtLevels >= GetMaxSkillDiffLevel(player);
}

int Skills::GetNextLevelSkillUpgradeCost(PlayerIndex player, int boughtLevels) const {
  // The first of these prices is for the first level that the player can buy.
  const std::vector<int>& costs = GetCosts(player);
  // `boughtLevels` is used as an index, so 0 stands for the first price and the size of the list
  // is already too high.
  if (boughtLevels < 0 || boughtLevels >= static_cast<int>(costs.size())) {
    throw engine::KeyNotFoundError("No price for level " + std::to_string(boughtLevels + 1) +
                                   " of " + engine::GetEnumerationName(player));
  }
  return costs[static_cast<std::size_t>(boughtLevels)];
}

int Skills::GetSkillPointsUpgradeCost(PlayerIndex player, Skill skill, int world, int zone) const {
  // For example, a skill that started at level 2 and is now at level 4 has 2 bought levels, so the
  // next one costs the third price in the list.
  const int boughtLevels =
      GetUpgradeLevel(player, skill, world, zone) - GetStartingLevel(player, skill);
  return GetNextLevelSkillUpgradeCost(player, boughtLevels);
}

bool Skills::CanAffordNextSkillLevelUpgrade(PlayerIndex player, int boughtLevels) const {
  // The size is compared first, because the price lookup throws after the last level. A fully
  // bought skill therefore gives false. A negative number still throws.
  return boughtLevels < static_cast<int>(GetCosts(player).size()) &&
         points_.GetSkillPoints() >= GetNextLevelSkillUpgradeCost(player, boughtLevels);
}

bool Skills::CanAffordUpgrade(PlayerIndex player, Skill skill) const {
  const int boughtLevels = GetSkillLevel(player, skill) - GetStartingLevel(player, skill);
  return CanAffordNextSkillLevelUpgrade(player, boughtLevels);
}

void Skills::Upgrade(PlayerIndex player, Skill skill) {
  Upgrade(skill, player, worlds_.GetWorld(), zones_.GetZone());
}

void Skills::Upgrade(Skill skill, PlayerIndex player, int world, int zone) {
  // The price lookup and the check of the balance can both throw. They come before the first
  // change, so a failed purchase neither takes points nor saves a level.
  const int cost = GetSkillPointsUpgradeCost(player, skill, world, zone);
  const int points = points_.GetSkillPoints();
  const std::string skillName = engine::GetEnumerationName(skill);
  if (points < cost) {
    throw engine::InvalidOperationError("Insufficient skillpoints to upgrade: " + skillName +
                                        ": have: " + std::to_string(points) +
                                        ": require: " + std::to_string(cost));
  }
  const int level = GetUpgradeLevel(player, skill, world, zone) + 1;
  points_.SetSkillPoints(points - cost);
  SaveLevel(skill, player, world, zone, level);
  points_.LogSkillPointSink("Upgrade", skillName, cost);
  host_.LogIdleUpgrade("Upgrade", engine::GetEnumerationName(player), skillName, level, cost);
  host_.ShowUpgradeInterstitial();
  // Raised after the points and the level are stored, so that listeners can read the new values of
  // both.
  playerSkillHasChangedLevel_.Raise(player, skill, level);
  // This only requests the save, which happens as soon as no finger touches the screen.
  host_.SavePurchase();
  host_.CheckForSocialDialog();
}

// Leaves out the price, the balance and the logging, but raises the same event as a purchase.
void Skills::UpgradeNoCost(Skill skill, PlayerIndex player, int world, int zone) {
  const int level = GetUpgradeLevel(player, skill, world, zone) + 1;
  SaveLevel(skill, player, world, zone, level);
  playerSkillHasChangedLevel_.Raise(player, skill, level);
}

void Skills::UpgradeMaxNoCost(Skill skill, PlayerIndex player, int world, int zone) {
  const int level = GetMaximumUpgradeLevel(player, skill);
  SaveLevel(skill, player, world, zone, level);
  playerSkillHasChangedLevel_.Raise(player, skill, level);
}

double Skills::GetSkillModifier(PlayerIndex player, Skill skill) const {
  return GetSkillModifierAtLevel(player, skill, GetSkillLevel(player, skill));
}

double Skills::GetSkillModifierAtLevel(PlayerIndex player, Skill skill, int level) const {
  // A level above the card's maximum counts as the maximum. This also keeps the lookup below
  // within the levels that the skill has.
  const int existingLevel = std::min(level, GetMaximumUpgradeLevel(player, skill));
  // For example, 0.5 means 50 % better, so the factor is 1.5.
  const double improvement = tables_.GetSkillDefinition(skill).GetLevel(existingLevel).modifier;
  return improvement + 1;
}

// Reads the card's row without a null check, so `player` must have one.
int Skills::GetStartingLevel(PlayerIndex player, Skill skill) const {
  return cards_.GetPlayer(player)->GetSkillStartingLevel(skill);
}

const std::vector<int>& Skills::GetCosts(PlayerIndex player) const {
  // The function returns a reference, so the empty list has to outlive the call. A rarity without
  // prices gets this list, which means that no levels are for sale.
  static const std::vector<int> none;
  const auto found = costs_.find(cards_.GetPlayer(player)->rarity);
  return found != costs_.end() ? found->second : none;
}

// Stores `level` as it is. The limits are applied in GetUpgradeLevel, which passes them along when
// it reads the same key.
void Skills::SaveLevel(Skill skill, PlayerIndex player, int world, int zone, int level) {
  host_.GetSaveGameManager().SetInt(keys_.GetUpgradeLevelKey(skill, player, world, zone), level);
}

}  // namespace Game
