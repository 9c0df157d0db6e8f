/*
 * Builds the objects that make up the economy, connects them and fills them with tuning data. The
 * constructor passes each object references to the ones it works with, so all of them share the
 * same tables, wallet and worlds. Construction alone doesn't load the data: SetupData takes it
 * from the host, checks it and then has BuildTables fill the objects that keep tables of their
 * own.
 */
#include "game/club/idle_economy.h"

#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/packs.h"
#include "game/club/skill_points.h"
#include "game/club/skills.h"
#include "game/club/team_slots.h"
#include "game/economy/area_upgrades.h"
#include "game/economy/area_values.h"
#include "game/economy/areas.h"
#include "game/economy/earning_rates.h"
#include "game/economy/economy_host.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/idle_keys.h"
#include "game/economy/income.h"
#include "game/economy/modifiers.h"
#include "game/economy/offline_pay.h"
#include "game/economy/production_lines.h"
#include "game/economy/special_offers.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"
#include "game/economy/zones.h"
#include "game/rules/tuning_check.h"
#include "game/rules/tuning_storage.h"

namespace Game {

// Creates the objects in the order of their declaration, because each uses some of those before it.
IdleEconomy::IdleEconomy(EconomyHost& host)
    : tuning(std::make_unique<TuningTables>(host)),
      keys(std::make_unique<IdleKeys>(*tuning)),
      ticketPrice(std::make_unique<TicketPrice>(host, *tuning)),
      worlds(std::make_unique<Worlds>(host, *tuning, *ticketPrice)),
      wallet(std::make_unique<Wallet>(host, *tuning, *keys, *worlds)),
      zones(std::make_unique<Zones>(host, *tuning, *keys, *worlds, *wallet)),
      areaUpgrades(std::make_unique<AreaUpgrades>(host, *tuning, *keys, *worlds, *zones, *wallet)),
      areaValues(std::make_unique<AreaValues>(*tuning, *areaUpgrades)),
      specialOffers(std::make_unique<SpecialOffers>(host, *tuning, *wallet)),
      areas(std::make_unique<Areas>(host, *tuning, *keys, *worlds, *wallet, *areaUpgrades,
                                    *specialOffers)),
      hardCurrencyItems(std::make_unique<HardCurrencyItems>(host, *keys, *wallet)),
      modifiers(std::make_unique<Modifiers>(*tuning, *worlds, *zones, *hardCurrencyItems)),
      income(std::make_unique<Income>(*tuning, *wallet, *areaValues)),
      earningRates(std::make_unique<EarningRates>(*tuning, *areas, *areaValues, *ticketPrice)),
      offlinePay(std::make_unique<OfflinePay>(host, *tuning, *wallet, *earningRates)),
      productionLines(std::make_unique<ProductionLines>(*tuning, *zones, *areas, *income)),
      cards(std::make_unique<Cards>(host, *tuning, *keys, *worlds)),
      packs(std::make_unique<Packs>(host, *keys, *worlds, *cards)),
      teamSlots(std::make_unique<TeamSlots>(host, *keys, *worlds, *cards)),
      skillPoints(std::make_unique<SkillPoints>(host, *keys, *worlds, *areaValues)),
      skills(std::make_unique<Skills>(host, *tuning, *keys, *worlds, *zones, *cards, *skillPoints)),
      league(std::make_unique<League>(host, *tuning, *keys, *worlds)),
      host_(host) {
}

// Defined here because unique_ptr needs the complete types to delete the objects. They are
// destroyed in reverse order of declaration, so each goes before the ones it refers to.
IdleEconomy::~IdleEconomy() = default;

// Call this before using the cards. Until then, Cards::GetPlayer returns null for every card, and
// UnlockPlayer throws for a card that isn't unlocked yet.
void IdleEconomy::SetupData() {
  const auto storage = host_.GetMetaDataStorage().As<MetaDataStorageIdle>();
  if (!storage) {
    throw engine::InvalidOperationError("The game has no tuning data.");
  }
  // Check before building. If this throws, the tables stay as they were.
  TuningCheck(*storage).ThrowIfInvalid();
  BuildTables();
}

void IdleEconomy::BuildTables() {
  // The tables must come first, because Cards::SetupRecruitment reads the player rows from them.
  // It clears its own maps before filling them, so a second call doesn't list a card twice.
  tuning->SetupTables();
  skills->SetupSkillsCost();
  cards->SetupRecruitment();
}

}  // namespace Game
