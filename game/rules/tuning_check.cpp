/*
 * Checks the tuning tables for values that the game can't use and for rows that contradict each
 * other. The constructor of TuningCheck passes the storage and one shared list of problems through
 * a function for each topic, and these wrap the tables in TuningRows, whose Require methods take a
 * condition and the complaint for it. A failed check doesn't end the run, so one pass can collect
 * many complaints. The checks only read the storage and share nothing but the list, so their order
 * matters only for the order of the complaints. Nothing is thrown for bad data until
 * ThrowIfInvalid is called.
 */
#include "game/rules/tuning_check.h"

#include <cmath>
#include <map>

#include "engine/base/errors.h"
#include "engine/text/text.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/rules/tuning_areas.h"
#include "game/rules/tuning_globals.h"
#include "game/rules/tuning_items.h"
#include "game/rules/tuning_league.h"
#include "game/rules/tuning_players.h"
#include "game/rules/tuning_rewards.h"
#include "game/rules/tuning_rows.h"
#include "game/rules/tuning_worlds.h"

namespace Game {

namespace {

// The number of cards in a team. Two complaints below spell it out as "nine" and must change along
// with it.
constexpr int teamSize = 9;

using Problems = std::vector<std::string>;
using AreaRow = MetaDataStorageIdleAreasController;
using UpgradeRow = MetaDataStorageIdleBaseballArea;
using CardRow = MetaDataStorageIdlePlayers;
using RankRow = MetaDataStorageIdleELORanking;

// Meant for enumerations with a placeholder, such as noArea, for which no row is needed. The other
// values keep their order.
template <typename Enumeration>
std::vector<Enumeration> AllExcept(Enumeration excluded) {
  std::vector<Enumeration> values = engine::GetEnumerationValues<Enumeration>();
  std::erase(values, excluded);
  return values;
}

// Zero is a valid price. The test for finite values is needed because infinity would pass the
// comparison: 0 and 2.5 are valid, -1 and infinity are not.
bool IsValidPrice(double value) {
  return std::isfinite(value) && value >= 0;
}

void CheckIdleGlobals(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleGlobals> globals(storage, problems);
  // The count is checked separately because conditions on each row have nothing to reject in an
  // empty table.
  globals.Require(globals.GetCount() == 1, "There must be exactly one row.");
  globals.RequireEach([](const auto& row) { return row.cycleTime > 0; },
                      "cycleTime must be above 0.");
  // A factor of 1 leaves an amount as it is. A smaller one would make the advert lower it.
  globals.RequireEach([](const auto& row) { return row.offlineAdvertMultiplier >= 1; },
                      "offlineAdvertMultiplier must not be below 1.");
}

void CheckGameGlobals(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleGameGlobals> game(storage, problems);
  game.Require(game.GetCount() == 1, "There must be exactly one row.");
  game.RequireEach([](const auto& row) { return row.averageMatchTime > 0; },
                   "averageMatchTime must be above 0.");
  game.RequireEach([](const auto& row) { return row.baseTicketValue > 0; },
                   "baseTicketValue must be above 0.");
  game.RequireEach(
      [](const auto& row) {
        // The smallest of the nine values is above 0 only if all are, so one comparison covers
        // them. The complaint can't tell which value is wrong.
        return std::min({row.pitchChanceMultiplier, row.batterChanceMultiplier,
                         row.foulThrowBaseMultiplier, row.safeThrowBaseMultiplier,
                         row.hitAccuracyBaseMultiplier, row.hitPowerBaseMultiplier,
                         row.baseCatchRadius, row.baseThrowWidth, row.baseRunSpeed}) > 0;
      },
      "What players do on the field must have multipliers and base values above 0.");
  // These are the four prices that GetPackCost returns. A pack may be free, but its price can't be
  // negative or infinite.
  game.RequireEach(
      [](const auto& row) {
        return IsValidPrice(row.commonPackCost) && IsValidPrice(row.rarePackCost) &&
               IsValidPrice(row.epicPackCost) && IsValidPrice(row.legendPackCost);
      },
      "The packs need prices.");
}

void CheckAreas(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<AreaRow> areas(storage, problems);
  areas.RequireOneForEach(&AreaRow::areaId, AllExcept(noArea));
  // The name of an area begins with its class: Area_Store_W1 is an Area_Store.
  areas.RequireEach(
      [](const auto& row) {
        // Compares the names of the enumerators, so renaming one in AreaId or AreaClass can break
        // this rule. Area_Store_W1 with the class Area_Stand fails, because its name doesn't start
        // with "Area_Stand".
        return engine::GetEnumerationName(row.areaId)
            .starts_with(engine::GetEnumerationName(row.areaClass));
      },
      "The areaClass does not fit the area.");
  areas.RequireEach([](const auto& row) { return IsValidPrice(row.cost); },
                    "The cost must not be below 0.");

  TuningRows<MetaDataStorageIdleAreasModifier> modifiers(storage, problems);
  // The BuildingMenu takes its order from these rows, so this table must cover the same areas as
  // the one above.
  modifiers.RequireOneForEach(&MetaDataStorageIdleAreasModifier::areaId, AllExcept(noArea));

  TuningRows<MetaDataStorageIdleSpecialOffer> offers(storage, problems);
  offers.RequireUnique(&MetaDataStorageIdleSpecialOffer::id);
}

// Whether the row above has another value of `member`. Rows that belong together, such as the
// levels of an upgrade, have the same value and must be consecutive.
template <typename Row, typename Value>
bool StartsGroup(const TuningRows<Row>& rows, std::size_t index, Value Row::*member) {
  // The test for index 0 must come first, because `index - 1` would wrap around there. Only the
  // row directly above counts: the IDs A, A, B, A start three groups, at the indexes 0, 2 and 3.
  return index == 0 || rows[index - 1].*member != rows[index].*member;
}

// Checks that the levels of each upgrade or skill are in consecutive rows, with inactive levels
// last. `idMember` contains the ID of the upgrade or skill.
template <typename Row, typename Id>
void CheckLevels(TuningRows<Row>& rows, Id Row::*idMember) {
  // The IDs whose group has already begun. With the IDs A, A, B, A, the last row starts a group,
  // but A is already in the set, so the insertion fails and the row gets a complaint.
  std::set<Id> seen;
  for (std::size_t index = 0; index < rows.GetCount(); ++index) {
    const Row& row = rows[index];
    if (StartsGroup(rows, index, idMember)) {
      const bool isNewId = seen.insert(row.*idMember).second;
      rows.Require(index, isNewId,
                   "Its other levels stand apart. All levels must be in consecutive rows.");
      rows.Require(index, row.isActiveLevel, "The first level must be active.");
    } else {
      // The row above has the same ID here, since this row starts no group. Active, inactive,
      // inactive is fine; in active, inactive, active, the third row fails. The active levels
      // therefore form an unbroken run from the first row.
      rows.Require(index, rows[index - 1].isActiveLevel || !row.isActiveLevel,
                   "An active level follows one that is not active.");
    }
  }
}

// The rows of each upgrade table, by the table's name.
using UpgradeTables = std::map<std::string, std::vector<engine::Ref<UpgradeRow>>>;

// Asks for the rows by their common base type and sorts them into tables by their storage
// identifier. Rows keep their order within a table, which the checks for consecutive levels and
// running totals depend on. A table without rows gets no entry.
UpgradeTables GetUpgradeTables(const MetaDataStorageIdle& storage) {
  UpgradeTables tables;
  for (const auto& row : storage.GetDataStorage<UpgradeRow>()) {
    tables[row->GetStorageIdentifier()].push_back(row);
  }
  return tables;
}

// Returns false for an unknown table as well as for an unknown upgrade. One row with the ID is
// enough, whatever its level.
bool HasUpgrade(const UpgradeTables& tables, const std::string& table, const std::string& upgrade) {
  const auto found = tables.find(table);
  return found != tables.end() && std::ranges::any_of(found->second, [&](const auto& row) {
           return row->itemId == upgrade;
         });
}

// Whether the area needs no seats, or needs seats that exist.
bool HasValidRequirement(const AreaRow& area, const TuningRows<AreaRow>& areas) {
  // The search ends without a result both if no stand is required and if the required one has no
  // row. The last return tells these cases apart: only noArea can be valid then.
  const auto stand = std::find_if(areas.begin(), areas.end(), [&](const auto& other) {
    return other->areaId == area.requiredStand;
  });
  if (stand != areas.end()) {
    // Blocks of seats are upgrades of their stand, so `requiredSeats` must be one of the IDs in
    // the stand's own list. Empty seats fail here unless that list contains an empty ID.
    return Brumbold::ExtensionMethods::Contains((*stand)->upgrades, area.requiredSeats);
  }
  // Vendors always need seats, because they sell to the fans there.
  return area.requiredStand == noArea && area.areaClass != AreaClass::Area_Vendor;
}

// Follows the references from the areas to the tables. CheckUpgradeTable follows them the other
// way, so a misspelled upgrade usually shows up in both: as one without rows here, and as one
// without an area there.
void CheckUpgradesOfAreas(TuningRows<AreaRow>& areas, const UpgradeTables& tables) {
  for (std::size_t index = 0; index < areas.GetCount(); ++index) {
    const AreaRow& area = areas[index];
    // Vendors have no upgrades of their own.
    const bool isVendor = area.areaClass == AreaClass::Area_Vendor;
    areas.Require(index, isVendor || !area.upgrades.empty(), "It has no upgrades.");
    for (const std::string& upgrade : area.upgrades) {
      // A wrong `upgradeTable` gives a complaint for each upgrade of the area, because none of
      // them is found.
      areas.Require(index, HasUpgrade(tables, area.upgradeTable, upgrade),
                    "Its upgrade " + upgrade + " has no rows in its upgradeTable.");
    }
    areas.Require(index, HasValidRequirement(area, areas),
                  "The requiredStand is missing, or does not have the requiredSeats.");
  }
}

// Whether `total` is the sum of the gains of all levels up to this row.
bool IsSumOfGains(const TuningRows<UpgradeRow>& rows, std::size_t index, double UpgradeRow::*gain,
                  double UpgradeRow::*total) {
  const bool isFirstLevel = StartsGroup(rows, index, &UpgradeRow::itemId);
  // Builds on the total stored in the row above instead of adding up all gains again. With the
  // gains 5, 3, 2, the totals must be 5, 8, 10. If the second total is 9, its row fails, and so
  // does the third, which is then expected to be 11.
  const double totalBefore = isFirstLevel ? 0 : rows[index - 1].*total;
  const double expected = totalBefore + rows[index].*gain;
  // The tolerance grows with the total, as rounding errors do, but doesn't shrink for totals below
  // 1. A total of 2,000,000 may be off by 2, and one of 0.1 by 0.000001.
  const double roundingTolerance = 1e-6 * std::max(1.0, std::abs(expected));
  return std::abs(rows[index].*total - expected) <= roundingTolerance;
}

// Each row gets at most one complaint, even if several of its four totals are wrong.
// `multiplierGain` isn't checked, since it has no total.
void CheckTotals(TuningRows<UpgradeRow>& rows) {
  for (std::size_t index = 0; index < rows.GetCount(); ++index) {
    rows.Require(index,
                 IsSumOfGains(rows, index, &UpgradeRow::valueGain, &UpgradeRow::totalValue) &&
                     IsSumOfGains(rows, index, &UpgradeRow::amountGain, &UpgradeRow::totalAmount) &&
                     IsSumOfGains(rows, index, &UpgradeRow::rateGain, &UpgradeRow::totalRate) &&
                     IsSumOfGains(rows, index, &UpgradeRow::miscGain, &UpgradeRow::totalMisc),
                 "A total is not the sum of the gains up to this level.");
  }
}

void CheckUpgradeTable(const std::string& table, TuningRows<UpgradeRow>& rows,
                       const TuningRows<AreaRow>& areas) {
  rows.RequireEach([](const UpgradeRow& row) { return !row.itemId.empty(); }, "It has no itemId.");
  for (std::size_t index = 0; index < rows.GetCount(); ++index) {
    const UpgradeRow& row = rows[index];
    // The table must match as well as the ID, because an upgrade with the same ID in another table
    // is a different one.
    const auto hasThisUpgrade = [&](const AreaRow& area) {
      return area.upgradeTable == table &&
             Brumbold::ExtensionMethods::Contains(area.upgrades, row.itemId);
    };
    // Report an unused upgrade once, not for each of its levels.
    const bool isFirstLevel = StartsGroup(rows, index, &UpgradeRow::itemId);
    rows.Require(index, !isFirstLevel || areas.CountIf(hasThisUpgrade) > 0,
                 "No area has this upgrade.");
  }
  CheckLevels(rows, &UpgradeRow::itemId);
  rows.RequireEach([](const UpgradeRow& row) { return IsValidPrice(row.cost); },
                   "The cost must not be below 0.");
  CheckTotals(rows);
}

// The tables are grouped once and used in both directions: first each area's upgrades are looked
// up in them, then each table's upgrades are looked up in the areas.
void CheckUpgrades(const MetaDataStorageIdle& storage, Problems& problems) {
  const UpgradeTables tables = GetUpgradeTables(storage);
  TuningRows<AreaRow> areas(storage, problems);
  CheckUpgradesOfAreas(areas, tables);
  for (const auto& [table, levels] : tables) {
    // Wraps only the rows of this table, so the first row of another table is never compared with
    // the last row of this one.
    TuningRows<UpgradeRow> rows(table, levels, problems);
    CheckUpgradeTable(table, rows, areas);
  }
}

void CheckTraining(const MetaDataStorageIdle& storage, Problems& problems) {
  // The gains are negative, because upgrades reduce the seconds that a skill point takes.
  double gainOfAllUpgrades = 0;
  // Adds up the gains of the whole table, which gives the fastest rate that upgrades can lead to.
  for (const auto& row :
       storage.GetDataStorage<MetaDataStorageIdleBaseballAreaTrainingFacility>()) {
    gainOfAllUpgrades += row->rateGain;
  }
  TuningRows<AreaRow> areas(storage, problems);
  areas.RequireEach(
      [&](const AreaRow& row) {
        // Other areas pass at once. With a `baseRate` of 10 and gains of -2, -3 and -4, a skill
        // point takes 1 second, which is just allowed. Another -1 would bring it to 0 and fail.
        return row.areaClass != AreaClass::Area_Training || row.baseRate + gainOfAllUpgrades >= 1;
      },
      "Fully upgraded, it would make a skill point in less than a second.");
}

using LevelCounts = std::map<Skill, int>;

// Levels count from 0, so a skill with 5 active levels allows the starting levels 0 to 4. A skill
// without rows isn't in the map and is skipped here; CheckSkillLevels reports it once instead of
// once for each card.
bool HasValidStartingLevels(const CardRow& card, const LevelCounts& levelCounts) {
  return std::ranges::all_of(levelCounts, [&](const auto& entry) {
    const auto& [skill, levelCount] = entry;
    const int level = card.GetSkillStartingLevel(skill);
    return level >= 0 && level < levelCount;
  });
}

void CheckSkillLevels(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleUpgradeSkills> levels(storage, problems);
  // This also makes the counts below usable as limits: if the active levels come first, the number
  // of them is one more than the highest active level.
  CheckLevels(levels, &MetaDataStorageIdleUpgradeSkills::skillType);
  LevelCounts activeLevels;
  for (const auto& row : levels) {
    // Also add an entry if the level is inactive, so that the skill doesn't count as missing below.
    activeLevels[row->skillType] += row->isActiveLevel ? 1 : 0;
  }
  for (const Skill skill : engine::GetEnumerationValues<Skill>()) {
    // Looks for an entry, not for a count above 0. A skill whose levels are all inactive is
    // present, but has the count 0, so any starting level of a card fails below.
    levels.Require(activeLevels.contains(skill),
                   "The levels of " + engine::GetEnumerationName(skill) + " are missing.");
  }

  TuningRows<CardRow> cards(storage, problems);
  cards.RequireEach([&](const CardRow& card) { return HasValidStartingLevels(card, activeLevels); },
                    "It starts with a level that its skill does not have.");
}

void CheckSkillCosts(const MetaDataStorageIdle& storage, Problems& problems) {
  using CostRow = MetaDataStorageIdleSkillsCost;
  TuningRows<CostRow> costs(storage, problems);
  std::map<Rarity, int> rowCounts;
  for (std::size_t index = 0; index < costs.GetCount(); ++index) {
    const CostRow& row = costs[index];
    // Must be read before the count goes up below, or the first row of a rarity would seem to have
    // earlier ones.
    const bool hasEarlierRows = rowCounts.contains(row.rarity);
    // In the order Common, Common, Rare, Common, the last row starts a group although its rarity
    // has appeared before, so it stands apart.
    const bool isApart = hasEarlierRows && StartsGroup(costs, index, &CostRow::rarity);
    costs.Require(index, !isApart,
                  "The other rows of its rarity stand apart. They must be consecutive.");
    // Counting this row first makes the count equal to the `levelDiff` that it must have: 1 for
    // the first row of a rarity, 2 for the second. In 1, 2, 4, the third row fails, because 3 is
    // expected.
    ++rowCounts[row.rarity];
    costs.Require(index, row.levelDiff == rowCounts[row.rarity],
                  "The levelDiff of a rarity must count up from 1.");
    costs.Require(index, row.skillPointCost > 0, "The skillPointCost must be above 0.");
  }
  for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
    costs.Require(rowCounts.contains(rarity),
                  "The rows of " + engine::GetEnumerationName(rarity) + " are missing.");
  }
}

void CheckArchetypes(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdlePlayerArchetypes> archetypes(storage, problems);
  // PlayerArchetype is used without exceptions, so a new archetype needs a row here before the
  // data passes again.
  archetypes.RequireOneForEach(&MetaDataStorageIdlePlayerArchetypes::archetype,
                               engine::GetEnumerationValues<PlayerArchetype>());
}

// Checks that a new player has enough cards for a team.
void CheckFirstTeam(TuningRows<CardRow>& cards) {
  // Both flags are needed: a card that is unlocked at the start but not in the game doesn't help a
  // new player.
  const auto isOwned = [](const CardRow& row) { return row.inGame && row.unlockedAtStart; };
  cards.Require(cards.CountIf(isOwned) >= teamSize,
                "Fewer than nine cards are owned from the start.");
  // A sufficient number of cards isn't enough, because nine fielders would pass the check above.
  // Of the archetypes, only these two are demanded by name.
  for (const PlayerArchetype archetype : {PlayerArchetype::Pitcher, PlayerArchetype::Catcher}) {
    const auto isOwnedSpecialist = [&](const CardRow& row) {
      return isOwned(row) && row.playerArchetype == archetype;
    };
    cards.Require(cards.CountIf(isOwnedSpecialist) > 0,
                  "No " + engine::GetEnumerationName(archetype) + " is owned from the start.");
  }
}

// Checks that packs and the opponents of each rank can have cards of this rarity.
void CheckCardsOfRarity(Rarity rarity, TuningRows<CardRow>& cards, TuningRows<RankRow>& ranks) {
  const std::string name = engine::GetEnumerationName(rarity);
  // A weight of 0 keeps a card out of the packs, so at least one card in the game must have a
  // higher weight for each rarity.
  const auto isInPacks = [&](const CardRow& row) {
    return row.rarity == rarity && row.inGame && row.packSpawnWeight > 0;
  };
  cards.Require(cards.CountIf(isInPacks) > 0,
                "No pack can hold a card of the rarity " + name + ".");
  // If an opponent's team has no pitcher, a pitcher replaces a random card of the same rarity.
  const auto isPitcher = [&](const CardRow& row) {
    return row.rarity == rarity && row.playerArchetype == PlayerArchetype::Pitcher;
  };
  cards.Require(cards.CountIf(isPitcher) > 0, "The rarity " + name + " has no Pitcher.");
  // If PlayersOfRarity returns 4 for a rank, at least four cards of that rarity must exist.
  // Equality is enough.
  const auto cardCount = cards.CountIf([&](const CardRow& row) { return row.rarity == rarity; });
  ranks.RequireEach([&](const auto& row) { return row.PlayersOfRarity(rarity) <= cardCount; },
                    "There are not so many cards of the rarity " + name + " as this rank needs.");
}

void CheckCards(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<CardRow> cards(storage, problems);
  cards.RequireOneForEach(&CardRow::playerID, engine::GetEnumerationValues<PlayerIndex>());
  cards.RequireEach([](const CardRow& row) { return row.packSpawnWeight >= 0; },
                    "The packSpawnWeight must not be below 0.");
  cards.RequireEach(
      [](const CardRow& row) {
        // The two members must be set together or not at all. Comparing the flags catches both
        // mistakes with one condition.
        const bool hasPowerUp = row.powerUp != PowerUp::Null;
        const bool hasPowerClass = row.powerClass != PowerUpClass::Null;
        return hasPowerUp == hasPowerClass;
      },
      "It has a powerUp without a powerClass, or the reverse.");
  // A card without a power-up may have any number of uses, since the number has no meaning there.
  cards.RequireEach(
      [](const CardRow& row) { return row.powerUp == PowerUp::Null || row.powerUses > 0; },
      "Its power-up has no uses.");
  CheckFirstTeam(cards);

  const auto isCommon = [](const CardRow& row) { return row.rarity == Rarity::Common; };
  // Common cards fill up an opponent's team, so there must be enough of them even for a team that
  // consists of nothing else.
  cards.Require(cards.CountIf(isCommon) >= teamSize,
                "There are fewer than nine Common cards, which complete the opponents' teams.");

  TuningRows<RankRow> ranks(storage, problems);
  for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
    CheckCardsOfRarity(rarity, cards, ranks);
  }
}

void CheckLeague(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<RankRow> ranks(storage, problems);
  ranks.RequireOneForEach(&RankRow::rank, engine::GetEnumerationValues<Rank>());
  // Sorted by rank, the lowest first.
  std::map<Rank, int> pointsOfRanks;
  for (const auto& row : ranks) {
    // A second row for the same rank doesn't replace the first one here. The check above already
    // complains about such duplicates.
    pointsOfRanks.emplace(row->rank, row->pointsRequired);
  }
  ranks.RequireEach(
      [&](const auto& row) {
        // The rows may be in any order, because each is compared with the next lower rank in the
        // map. The search can't fail, as all rows were entered above, and the lowest rank is let
        // through before std::prev would step in front of the map. Required points of 0, 100, 100
        // fail at the third rank.
        const auto rank = pointsOfRanks.find(row.rank);
        return rank == pointsOfRanks.begin() || row.pointsRequired > std::prev(rank)->second;
      },
      "The pointsRequired must rise from each rank to the next.");
  // Losses are stored as negative numbers, such as -10. A value of 0 is allowed, so a lost match
  // may cost nothing.
  ranks.RequireEach([](const auto& row) { return row.pointsGain > 0 && row.pointsLost <= 0; },
                    "Won matches must add points, and pointsLost must not be above 0.");
}

void CheckWorlds(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleWorld> worlds(storage, problems);
  worlds.Require(worlds.GetCount() > 0, "There are no rows.");
  worlds.RequireUnique(&MetaDataStorageIdleWorld::id);
  worlds.RequireEach([](const auto& row) { return !row.id.empty(); }, "It has no id.");
  worlds.RequireEach(
      [](const auto& row) {
        // The dependency is stored as text, so a misspelled area can only be noticed by comparing
        // names. noArea needs its own test, because it is a value of AreaId and its name would be
        // found.
        return row.unlockDependency != engine::GetEnumerationName(noArea) &&
               Brumbold::ExtensionMethods::Contains(engine::GetEnumerationNames<AreaId>(),
                                                    row.unlockDependency);
      },
      "The unlockDependency is no area.");
  worlds.RequireEach(
      [](const auto& row) {
        return IsValidPrice(row.unlockCost) && IsValidPrice(row.initialCurrency) &&
               IsValidPrice(row.initialHardCurrency);
      },
      "Its price and the money that the player starts with must not be below 0.");
}

void CheckHardCurrencyItems(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleHardCurrencyItem> items(storage, problems);
  items.RequireUnique(&MetaDataStorageIdleHardCurrencyItem::id);
  items.RequireEach([](const auto& row) { return !row.id.empty(); }, "It has no id.");
  items.RequireEach([](const auto& row) { return !row.levelList.empty(); }, "It has no levels.");
}

void CheckWheel(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleSpin> spins(storage, problems);
  spins.RequireEach(
      [](const auto& row) {
        // The types that the wheel can pay out. A new type must be added here before rows may use
        // it.
        return row.type == MetaDataStorageIdleSpin::Type::FreeSpin ||
               row.type == MetaDataStorageIdleSpin::Type::Reward ||
               row.type == MetaDataStorageIdleSpin::Type::HardCurrency ||
               row.type == MetaDataStorageIdleSpin::Type::DeploymentSpeedup;
      },
      "The wheel cannot pay out this type.");
  // A probability of 0 is allowed and switches a row off without removing it from the table.
  spins.RequireEach([](const auto& row) { return row.probability >= 0 && row.value > 0; },
                    "The value must be above 0, and the probability must not be below it.");
  const auto isPossible = [](const auto& row) { return row.probability > 0; };
  // An empty table passes, but if there are rows, at least one must be possible, or there would be
  // nothing to draw.
  spins.Require(spins.GetCount() == 0 || spins.CountIf(isPossible) > 0,
                "No row has a probability above 0.");
}

void CheckVideos(const MetaDataStorageIdle& storage, Problems& problems) {
  using Video = MetaDataStorageRewardedVideo;
  TuningRows<Video> videos(storage, problems);
  videos.RequireRowForEach(&Video::type, AllExcept(Video::Type::Undefined));
  videos.RequireEach(
      [](const auto& row) {
        // An empty trigger is allowed. Any other text must be the name of a video type, since
        // parsing gives no value for unknown names.
        return row.chainTrigger.empty() ||
               engine::ParseEnumeration<Video::Type>(row.chainTrigger).has_value();
      },
      "The chainTrigger is no type.");
  videos.RequireEach([](const auto& row) { return row.multiplier > 0; },
                     "The multiplier must be above 0.");
}

}  // namespace

// Collects the complaints of all checks and doesn't throw because of them, so the caller must look
// at GetProblems or call ThrowIfInvalid before using the data.
TuningCheck::TuningCheck(const MetaDataStorageIdle& storage) {
  CheckIdleGlobals(storage, problems_);
  CheckGameGlobals(storage, problems_);
  CheckAreas(storage, problems_);
  CheckUpgrades(storage, problems_);
  CheckTraining(storage, problems_);
  CheckSkillLevels(storage, problems_);
  CheckSkillCosts(storage, problems_);
  CheckArchetypes(storage, problems_);
  CheckCards(storage, problems_);
  CheckLeague(storage, problems_);
  CheckWorlds(storage, problems_);
  CheckHardCurrencyItems(storage, problems_);
  CheckWheel(storage, problems_);
  CheckVideos(storage, problems_);
}

// Does nothing if there are no complaints. Otherwise the message has one line for each, below a
// heading, so that all can be corrected at once.
void TuningCheck::ThrowIfInvalid() const {
  if (!problems_.empty()) {
    throw engine::InvalidOperationError("The tuning data cannot be used:\n" +
                                        engine::Join(problems_, "\n"));
  }
}

}  // namespace Game
