#pragma once

#include <memory>

namespace Game {

class AreaUpgrades;
class AreaValues;
class Areas;
class Cards;
class EarningRates;
class EconomyHost;
class HardCurrencyItems;
class IdleKeys;
class Income;
class League;
class MatchValue;
class Modifiers;
class OfflinePay;
class Packs;
class ProductionLines;
class SkillPoints;
class Skills;
class SpecialOffers;
class TeamSlots;
class TuningTables;
class Wallet;
class Worlds;
class Zones;

// The economy and the club: an object for each subject, as in game.wallet->GetCurrency(). Whoever
// asks one includes its header. Only the names stand here, so that a change of one subject compiles
// nothing but its own callers anew.
//
// Nothing but events may be used before SetupData.
class IdleEconomy {
 public:
  explicit IdleEconomy(EconomyHost& host);
  ~IdleEconomy();

  // Reads the tuning data. An error that names each mistake in it when there are any.
  void SetupData();
  // The same without a check, for tests with a few rows.
  void BuildTables();

  // Never empty. Each knows those before it.
  const std::unique_ptr<TuningTables> tuning;
  const std::unique_ptr<IdleKeys> keys;
  const std::unique_ptr<MatchValue> matchValue;
  const std::unique_ptr<Worlds> worlds;
  const std::unique_ptr<Wallet> wallet;
  const std::unique_ptr<Zones> zones;
  const std::unique_ptr<AreaUpgrades> areaUpgrades;
  const std::unique_ptr<AreaValues> areaValues;
  const std::unique_ptr<SpecialOffers> specialOffers;
  const std::unique_ptr<Areas> areas;
  const std::unique_ptr<HardCurrencyItems> hardCurrencyItems;
  const std::unique_ptr<Modifiers> modifiers;
  const std::unique_ptr<Income> income;
  const std::unique_ptr<EarningRates> earningRates;
  const std::unique_ptr<OfflinePay> offlinePay;
  const std::unique_ptr<ProductionLines> productionLines;
  const std::unique_ptr<Cards> cards;
  const std::unique_ptr<Packs> packs;
  const std::unique_ptr<TeamSlots> teamSlots;
  const std::unique_ptr<SkillPoints> skillPoints;
  const std::unique_ptr<Skills> skills;
  const std::unique_ptr<League> league;

 private:
  EconomyHost& host_;
};

}  // namespace Game
