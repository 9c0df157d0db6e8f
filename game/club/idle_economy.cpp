#include "game/club/idle_economy.h"

#include "game/rules/tuning_check.h"

namespace Game {

IdleEconomy::IdleEconomy(EconomyHost& host)
    : TuningTables(host),
      IdleKeys(static_cast<TuningTables&>(*this)),
      MatchValue(host, *this),
      Worlds(host, *this, *this),
      Wallet(host, *this, *this, *this),
      Zones(host, *this, *this, *this, *this),
      AreaUpgrades(host, *this, *this, *this, *this, *this),
      AreaValues(*this, *this),
      SpecialOffers(host, *this, *this),
      Areas(host, *this, *this, *this, *this, *this, *this),
      HardCurrencyItems(host, *this, *this),
      Modifiers(*this, *this, *this, *this),
      Income(host, *this, *this, *this),
      OfflinePay(host, *this, *this, *this, *this, *this),
      ProductionLines(*this, *this, *this, *this),
      Cards(host, *this, *this, *this),
      Packs(host, *this, *this, *this),
      TeamSlots(host, *this, *this, *this),
      SkillPoints(host, *this, *this, *this),
      Skills(host, *this, *this, *this, *this, *this, *this),
      League(host, *this, *this, *this),
      host_(host) {
}

void IdleEconomy::SetupData() {
  const auto storage = host_.GetMetaDataStorage().As<MetaDataStorageIdle>();
  if (!storage) {
    throw engine::InvalidOperationError("The game has no tuning data.");
  }
  TuningCheck(*storage).RequireSound();
  BuildTables();
}

void IdleEconomy::BuildTables() {
  SetupTables();
  SetupSkillsCost();
  SetupRecruitment();
}

}  // namespace Game
