#pragma once

#include "game/club/league.h"
#include "game/club/packs.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/income.h"
#include "game/economy/match_value.h"
#include "game/economy/modifiers.h"
#include "game/economy/offline_pay.h"
#include "game/economy/production_lines.h"
#include "game/economy/special_offers.h"

namespace Game {

// All of the economy and the club, joined: the game manager is one. Each base class knows those
// before it.
//
// Nothing but events may be used before SetupData.
class IdleEconomy : public TuningTables,
                    public IdleKeys,
                    public MatchValue,
                    public Worlds,
                    public Wallet,
                    public Zones,
                    public AreaUpgrades,
                    public AreaValues,
                    public SpecialOffers,
                    public Areas,
                    public HardCurrencyItems,
                    public Modifiers,
                    public Income,
                    public OfflinePay,
                    public ProductionLines,
                    public Cards,
                    public Packs,
                    public TeamSlots,
                    public SkillPoints,
                    public Skills,
                    public League {
 public:
  explicit IdleEconomy(EconomyHost& host);

  // Reads the tuning data. An error that names each mistake in it when there are any.
  void SetupData();
  // The same without a check, for tests with a few rows.
  void BuildTables();

  using Worlds::GetWorld;
  using Zones::GetZone;

  // Of an area's upgrade, and of a card's skill.
  using AreaUpgrades::CanAffordUpgrade;
  using AreaUpgrades::GetMaximumUpgradeLevel;
  using AreaUpgrades::GetUpgradeDefaultLevel;
  using AreaUpgrades::GetUpgradeLevel;
  using AreaUpgrades::Upgrade;
  using AreaUpgrades::UpgradeMaxNoCost;
  using AreaUpgrades::UpgradeNoCost;
  using Skills::CanAffordUpgrade;
  using Skills::GetMaximumUpgradeLevel;
  using Skills::GetUpgradeDefaultLevel;
  using Skills::GetUpgradeLevel;
  using Skills::Upgrade;
  using Skills::UpgradeMaxNoCost;
  using Skills::UpgradeNoCost;

 private:
  EconomyHost& host_;
};

}  // namespace Game
