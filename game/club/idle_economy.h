#pragma once

#include <memory>

namespace Game {

// Don't include the headers of these classes here. Otherwise, a change to one of them would
// recompile most of the game.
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
class TicketPrice;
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

// The rules for money, areas, cards and the league, with one object for each subject. For example,
// game.wallet->GetCurrency() returns the player's money.
//
// Call SetupData before you use the objects, because it loads their tuning data. You can subscribe
// to their events earlier.
class IdleEconomy {
 public:
  explicit IdleEconomy(EconomyHost& host);
  ~IdleEconomy();

  // Reads the tuning data. If it contains mistakes, throws an error that lists all of them.
  void SetupData();
  // Like SetupData, but without checking the data. For tests, whose tuning data has only a few
  // rows.
  void BuildTables();

  // None of these pointers is ever null. Keep the order, because each object may use the objects
  // above it.
  const std::unique_ptr<TuningTables> tuning;
  const std::unique_ptr<IdleKeys> keys;
  const std::unique_ptr<TicketPrice> ticketPrice;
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
