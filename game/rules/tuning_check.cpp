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

constexpr int teamSize = 9;

using Problems = std::vector<std::string>;

template <typename Enumeration>
std::vector<Enumeration> AllExcept(Enumeration excluded) {
  std::vector<Enumeration> values = engine::GetEnumerationValues<Enumeration>();
  std::erase(values, excluded);
  return values;
}

bool IsValidPrice(double value) {
  return std::isfinite(value) && value >= 0;
}

void CheckGlobals(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleGlobals> globals(storage, problems);
  globals.Require(globals.GetCount() == 1, "There must be exactly one row.");
  globals.RequireEach([](const auto& row) { return row.cycleTime > 0; },
                      "cycleTime must be above 0.");
  globals.RequireEach(
      [](const auto& row) {
        return row.minimumOfflineTime <= row.maximumOfflineTime &&
               row.maximumOfflineTime <= row.maximumManagedOfflineTime;
      },
      "The times of an absence must be in order: minimumOfflineTime <= maximumOfflineTime <= "
      "maximumManagedOfflineTime.");
  globals.RequireEach([](const auto& row) { return row.offlineAdvertMultiplier >= 1; },
                      "offlineAdvertMultiplier must not be below 1.");

  TuningRows<MetaDataStorageIdleGameGlobals> game(storage, problems);
  game.Require(game.GetCount() == 1, "There must be exactly one row.");
  game.RequireEach([](const auto& row) { return row.averageMatchTime > 0; },
                   "averageMatchTime must be above 0.");
  game.RequireEach([](const auto& row) { return row.oppPowerBaseline > 0; },
                   "oppPowerBaseline must be above 0.");
  game.RequireEach([](const auto& row) { return row.baseTicketValue > 0; },
                   "baseTicketValue must be above 0.");
  game.RequireEach(
      [](const auto& row) {
        return std::min({row.pitchChanceMultiplier, row.batterChanceMultiplier,
                         row.foulThrowBaseMultiplier, row.safeThrowBaseMultiplier,
                         row.hitAccuracyBaseMultiplier, row.hitPowerBaseMultiplier,
                         row.baseCatchRadius, row.baseThrowWidth, row.baseRunSpeed}) > 0;
      },
      "What players do on the field must have multipliers and base values above 0.");
  game.RequireEach(
      [](const auto& row) {
        return IsValidPrice(row.commonPackCost) && IsValidPrice(row.rarePackCost) &&
               IsValidPrice(row.epicPackCost) && IsValidPrice(row.legendPackCost);
      },
      "The packs need prices.");
}

void CheckAreas(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleAreasController> areas(storage, problems);
  areas.RequireOneForEach(&MetaDataStorageIdleAreasController::areaId, AllExcept(noArea));
  areas.RequireEach(
      [](const auto& row) {
        return engine::GetEnumerationName(row.areaId)
            .starts_with(engine::GetEnumerationName(row.areaClass));
      },
      "The areaClass does not fit the area.");
  areas.RequireEach([](const auto& row) { return IsValidPrice(row.cost); },
                    "The cost is no price.");
  areas.RequireEach(
      [](const auto& row) { return row.areaClass != AreaClass::Area_Store || row.cost > 0; },
      "A store must have a price, because the player chooses its goods when buying it.");
  areas.Require(std::any_of(areas.begin(), areas.end(),
                            [](const auto& row) {
                              return row->areaClass == AreaClass::Area_Stand && row->cost == 0;
                            }),
                "No stand is free, so that a new player could never earn anything.");

  TuningRows<MetaDataStorageIdleAreasModifier> modifiers(storage, problems);
  modifiers.RequireOneForEach(&MetaDataStorageIdleAreasModifier::areaId, AllExcept(noArea));

  TuningRows<MetaDataStorageIdleSpecialOffer> offers(storage, problems);
  offers.RequireUnique(&MetaDataStorageIdleSpecialOffer::id);
}

// Checks that the levels of each upgrade or skill are in consecutive rows, from level 0 upwards,
// with inactive levels last. `idMember` contains the ID of the upgrade or skill.
template <typename Row, typename Id>
void CheckLevels(TuningRows<Row>& rows, Id Row::*idMember) {
  std::set<Id> seen;
  for (std::size_t index = 0; index < rows.GetCount(); ++index) {
    const Row& row = rows[index];
    if (index == 0 || rows[index - 1].*idMember != row.*idMember) {
      rows.Require(index, seen.insert(row.*idMember).second,
                   "Its other levels stand apart. All levels must be in consecutive rows.");
      rows.Require(index, row.level == 0, "The first level must be level 0.");
      rows.Require(index, row.isActiveLevel, "The first level must be active.");
    } else {
      rows.Require(index, row.level == rows[index - 1].level + 1,
                   "Its level must be one above that of the row before.");
      rows.Require(index, rows[index - 1].isActiveLevel || !row.isActiveLevel,
                   "An active level follows one that is not active.");
    }
  }
}

using AreaRows = TuningRows<MetaDataStorageIdleAreasController>;
using UpgradeRow = MetaDataStorageIdleBaseballArea;
using UpgradeTables = std::map<std::string, std::vector<engine::Ref<UpgradeRow>>>;

bool HasUpgrade(const std::vector<engine::Ref<UpgradeRow>>& table, const std::string& upgrade) {
  return std::any_of(table.begin(), table.end(),
                     [&](const auto& row) { return row->itemId == upgrade; });
}

void CheckUpgradeTable(TuningRows<UpgradeRow>& rows, const AreaRows& areas,
                       const std::string& table) {
  rows.RequireEach([](const UpgradeRow& row) { return !row.itemId.empty(); }, "It has no itemId.");
  rows.RequireEach(
      [&](const UpgradeRow& row) {
        return row.level > 0 || std::any_of(areas.begin(), areas.end(), [&](const auto& area) {
                 return area->upgradeTable == table &&
                        Brumbold::ExtensionMethods::Contains(area->upgrades, row.itemId);
               });
      },
      "No area has this upgrade.");
  CheckLevels(rows, &UpgradeRow::itemId);
  rows.RequireEach([](const UpgradeRow& row) { return IsValidPrice(row.cost); },
                   "The cost is no price.");
  for (std::size_t index = 0; index < rows.GetCount(); ++index) {
    const UpgradeRow& row = rows[index];
    const bool first = index == 0 || rows[index - 1].itemId != row.itemId;
    const auto fits = [&](double UpgradeRow::*gain, double UpgradeRow::*total) {
      const double before = first ? 0 : rows[index - 1].*total;
      const double expected = before + row.*gain;
      return std::abs(row.*total - expected) <= 1e-6 * std::max(1.0, std::abs(expected));
    };
    rows.Require(index,
                 fits(&UpgradeRow::valueGain, &UpgradeRow::totalValue) &&
                     fits(&UpgradeRow::amountGain, &UpgradeRow::totalAmount) &&
                     fits(&UpgradeRow::rateGain, &UpgradeRow::totalRate) &&
                     fits(&UpgradeRow::miscGain, &UpgradeRow::totalMisc),
                 "A total is not the sum of the gains up to this level.");
  }
}

void CheckUpgrades(const MetaDataStorageIdle& storage, Problems& problems) {
  UpgradeTables tables;
  for (const auto& row : storage.GetDataStorage<UpgradeRow>()) {
    tables[row->GetStorageIdentifier()].push_back(row);
  }
  AreaRows areas(storage, problems);
  for (std::size_t index = 0; index < areas.GetCount(); ++index) {
    const MetaDataStorageIdleAreasController& area = areas[index];
    areas.Require(index, area.areaClass == AreaClass::Area_Vendor || !area.upgrades.empty(),
                  "It has no upgrades.");
    for (const std::string& upgrade : area.upgrades) {
      areas.Require(index, HasUpgrade(tables[area.upgradeTable], upgrade),
                    "Its upgrade " + upgrade + " has no rows in its upgradeTable.");
    }
    const auto stand = std::find_if(areas.begin(), areas.end(), [&](const auto& other) {
      return other->areaId == area.requiredStand;
    });
    areas.Require(index,
                  stand != areas.end()
                      ? Brumbold::ExtensionMethods::Contains((*stand)->upgrades, area.requiredSeats)
                      : area.requiredStand == noArea && area.areaClass != AreaClass::Area_Vendor,
                  "The requiredStand is missing, or does not have the requiredSeats.");
  }
  for (const auto& [table, rows] : tables) {
    TuningRows<UpgradeRow> levels(table, rows, problems);
    CheckUpgradeTable(levels, areas, table);
  }
}

void CheckTraining(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleAreasController> areas(storage, problems);
  double fastest = 0;
  for (const auto& row :
       storage.GetDataStorage<MetaDataStorageIdleBaseballAreaTrainingFacility>()) {
    fastest += row->rateGain;
  }
  areas.RequireEach(
      [&](const auto& row) {
        return row.areaClass != AreaClass::Area_Training || row.baseRate + fastest >= 1;
      },
      "Fully upgraded, it would make a skill point in less than a second.");
}

void CheckSkills(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleUpgradeSkills> levels(storage, problems);
  CheckLevels(levels, &MetaDataStorageIdleUpgradeSkills::skillType);
  std::map<Skill, int> activeLevels;
  for (const auto& row : levels) {
    activeLevels[row->skillType] += row->isActiveLevel ? 1 : 0;
  }
  for (const Skill skill : engine::GetEnumerationValues<Skill>()) {
    levels.Require(activeLevels.contains(skill),
                   "The levels of " + engine::GetEnumerationName(skill) + " are missing.");
  }

  TuningRows<MetaDataStorageIdlePlayers> cards(storage, problems);
  cards.RequireEach(
      [&](const auto& row) {
        return std::all_of(activeLevels.begin(), activeLevels.end(), [&](const auto& skill) {
          const int level = row.GetSkillStartingLevel(skill.first);
          return level >= 0 && level < skill.second;
        });
      },
      "It starts with a level that its skill does not have.");

  TuningRows<MetaDataStorageIdleSkillsCost> costs(storage, problems);
  std::map<Rarity, int> steps;
  for (std::size_t index = 0; index < costs.GetCount(); ++index) {
    const MetaDataStorageIdleSkillsCost& row = costs[index];
    const bool first = index == 0 || costs[index - 1].rarity != row.rarity;
    costs.Require(index, !first || !steps.contains(row.rarity),
                  "The other rows of its rarity stand apart. They must be consecutive.");
    costs.Require(index, row.levelDiff == ++steps[row.rarity],
                  "The levelDiff of a rarity must count up from 1.");
    costs.Require(index, row.skillPointCost > 0, "The skillPointCost must be above 0.");
  }
  for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
    costs.Require(steps.contains(rarity),
                  "The rows of " + engine::GetEnumerationName(rarity) + " are missing.");
  }

  TuningRows<MetaDataStorageIdlePlayerArchetypes> archetypes(storage, problems);
  archetypes.RequireOneForEach(&MetaDataStorageIdlePlayerArchetypes::archetype,
                               engine::GetEnumerationValues<PlayerArchetype>());
  archetypes.RequireEach(
      [](const auto& row) {
        float sum = 0;
        for (const Skill skill : engine::GetEnumerationValues<Skill>()) {
          sum += row.GetSkillWeight(skill);
        }
        return std::abs(sum - 1) < 0.001f;
      },
      "The weights must sum up to 1.");
}

void CheckCards(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdlePlayers> cards(storage, problems);
  cards.RequireOneForEach(&MetaDataStorageIdlePlayers::playerID,
                          engine::GetEnumerationValues<PlayerIndex>());
  cards.RequireEach([](const auto& row) { return row.packSpawnWeight >= 0; },
                    "The packSpawnWeight must not be below 0.");
  cards.RequireEach(
      [](const auto& row) {
        return (row.powerUp == PowerUp::Null) == (row.powerClass == PowerUpClass::Null);
      },
      "It has a powerUp without a powerClass, or the reverse.");
  cards.RequireEach(
      [](const auto& row) { return row.powerUp == PowerUp::Null || row.powerUses > 0; },
      "Its power-up has no uses.");

  const auto count = [&](auto predicate) {
    return std::count_if(cards.begin(), cards.end(),
                         [&](const auto& row) { return predicate(*row); });
  };
  const auto isOwned = [](const auto& row) { return row.inGame && row.unlockedAtStart; };
  cards.Require(count(isOwned) >= teamSize, "Fewer than nine cards are owned from the start.");
  for (const PlayerArchetype archetype : {PlayerArchetype::Pitcher, PlayerArchetype::Catcher}) {
    cards.Require(count([&](const auto& row) {
                    return isOwned(row) && row.playerArchetype == archetype;
                  }) > 0,
                  "No " + engine::GetEnumerationName(archetype) + " is owned from the start.");
  }

  TuningRows<MetaDataStorageIdleELORanking> ranks(storage, problems);
  for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
    const std::string name = engine::GetEnumerationName(rarity);
    cards.Require(count([&](const auto& row) {
                    return row.rarity == rarity && row.inGame && row.packSpawnWeight > 0;
                  }) > 0,
                  "No pack can hold a card of the rarity " + name + ".");
    cards.Require(count([&](const auto& row) {
                    return row.rarity == rarity && row.playerArchetype == PlayerArchetype::Pitcher;
                  }) > 0,
                  "The rarity " + name + " has no Pitcher.");
    const auto available = count([&](const auto& row) { return row.rarity == rarity; });
    ranks.RequireEach([&](const auto& row) { return row.PlayersOfRarity(rarity) <= available; },
                      "There are not so many cards of the rarity " + name + " as this rank needs.");
  }
}

void CheckLeague(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleELORanking> ranks(storage, problems);
  ranks.RequireOneForEach(&MetaDataStorageIdleELORanking::rank,
                          engine::GetEnumerationValues<Rank>());
  std::map<Rank, int> starts;
  for (const auto& row : ranks) {
    starts.emplace(row->rank, row->pointsRequired);
  }
  ranks.RequireEach(
      [&](const auto& row) {
        const auto start = starts.find(row.rank);
        return start == starts.begin() ? row.pointsRequired == 0
                                       : row.pointsRequired > std::prev(start)->second;
      },
      "The pointsRequired must be 0 for the lowest rank, and rise from each rank to the next.");
  ranks.RequireEach([](const auto& row) { return row.pointsGain > 0 && row.pointsLost <= 0; },
                    "Won matches must add points, and pointsLost must not be above 0.");
  ranks.RequireEach(
      [](const auto& row) {
        return row.commonPlayers + row.rarePlayers + row.epicPlayers + row.legendaryPlayers ==
               teamSize;
      },
      "An opponent must have nine players.");
}

void CheckWorlds(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleWorld> worlds(storage, problems);
  worlds.Require(worlds.GetCount() > 0, "There are no rows.");
  worlds.RequireUnique(&MetaDataStorageIdleWorld::id);
  worlds.RequireEach([](const auto& row) { return !row.id.empty(); }, "It has no id.");
  worlds.RequireEach(
      [](const auto& row) {
        const auto names = engine::GetEnumerationNames<AreaId>();
        return std::find(names.begin(), names.end(), row.unlockDependency) != names.end();
      },
      "The unlockDependency is no area.");
  worlds.RequireEach(
      [](const auto& row) {
        return IsValidPrice(row.unlockCost) && IsValidPrice(row.initialCurrency) &&
               IsValidPrice(row.initialHardCurrency);
      },
      "Its price and the money that the player starts with must not be below 0.");

  TuningRows<MetaDataStorageIdleZone> zones(storage, problems);
  zones.Require(zones.GetCount() > 0, "There are no rows.");
}

void CheckRewards(const MetaDataStorageIdle& storage, Problems& problems) {
  TuningRows<MetaDataStorageIdleHardCurrencyItem> items(storage, problems);
  items.RequireUnique(&MetaDataStorageIdleHardCurrencyItem::id);
  items.RequireEach([](const auto& row) { return !row.id.empty(); }, "It has no id.");
  items.RequireEach([](const auto& row) { return !row.levelList.empty(); }, "It has no levels.");

  TuningRows<MetaDataStorageIdleSpin> spins(storage, problems);
  spins.RequireEach(
      [](const auto& row) {
        return row.type == MetaDataStorageIdleSpin::Type::FreeSpin ||
               row.type == MetaDataStorageIdleSpin::Type::Reward ||
               row.type == MetaDataStorageIdleSpin::Type::HardCurrency;
      },
      "The wheel cannot pay out this type.");
  spins.RequireEach([](const auto& row) { return row.probability >= 0 && row.value > 0; },
                    "The value must be above 0, and the probability must not be below it.");
  spins.Require(
      spins.GetCount() == 0 || std::any_of(spins.begin(), spins.end(),
                                           [](const auto& row) { return row->probability > 0; }),
      "No row has a probability above 0.");

  using Video = MetaDataStorageRewardedVideo;
  TuningRows<Video> videos(storage, problems);
  videos.RequireOneForEach(&Video::type, AllExcept(Video::Type::Undefined));
  videos.RequireEach(
      [](const auto& row) {
        return row.chainTrigger.empty() ||
               engine::ParseEnumeration<Video::Type>(row.chainTrigger).has_value();
      },
      "The chainTrigger is no type.");
  videos.RequireEach([](const auto& row) { return row.multiplier > 0; },
                     "The multiplier must be above 0.");
}

}  // namespace

TuningCheck::TuningCheck(const MetaDataStorageIdle& storage) {
  CheckGlobals(storage, problems_);
  CheckAreas(storage, problems_);
  CheckUpgrades(storage, problems_);
  CheckTraining(storage, problems_);
  CheckSkills(storage, problems_);
  CheckCards(storage, problems_);
  CheckLeague(storage, problems_);
  CheckWorlds(storage, problems_);
  CheckRewards(storage, problems_);
}

void TuningCheck::ThrowIfInvalid() const {
  if (!problems_.empty()) {
    throw engine::InvalidOperationError("The tuning data cannot be used:\n" +
                                        engine::Join(problems_, "\n"));
  }
}

}  // namespace Game
