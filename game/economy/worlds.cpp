#include "game/economy/worlds.h"

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/ticket_price.h"
#include "game/economy/tuning_tables.h"

namespace Game {

namespace {

constexpr std::string_view worldKey = "IdleGameManager_World";

}  // namespace

int Worlds::GetWorld() const {
  const int world =
      ReadSavedInt(host_.GetSaveGameManager(), worldKey, 0, 0, Brumbold::maxSavedCount);
  return world < tables_.GetWorldCount() ? world : 0;
}

void Worlds::SetWorld(int world) {
  host_.GetSaveGameManager().SetInt(worldKey, world);
}

void Worlds::SelectWorld(int world) {
  worldWillChange_.Raise();
  const int previous = GetWorld();
  SetWorld(world);
  // If there is no such world, this is 0.
  const int current = GetWorld();
  if (current != previous) {
    // The player starts with a new, weak team in the new world, so the first opponent must be weak,
    // too.
    ticketPrice_.SetOpponentPower(tables_.GetGameGlobals()->oppPowerBaseline);
  }
  // Raise this event even if the world is still the same. Listeners can compare the two numbers.
  worldHasChanged_.Raise(previous, current);
  host_.SaveProgress();
  host_.LogIdleSelectWorld(current);
}

engine::Ref<MetaDataStorageIdleWorld> Worlds::GetWorld(int world) const {
  return world >= 0 && world < tables_.GetWorldCount()
             ? tables_.GetWorldList()[static_cast<std::size_t>(world)]
             : nullptr;
}

int Worlds::GetWorldUnlockLevel(int world) const {
  return GetWorld(world)->unlockLevel;
}

std::string Worlds::GetWorldCurrencyPrefix(int world) const {
  return GetWorld(world)->currencyPrefix;
}

std::string Worlds::GetWorldHardCurrencyPrefix(int world) const {
  return GetWorld(world)->hardCurrencyPrefix;
}

}  // namespace Game
