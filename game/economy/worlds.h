#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "game/rules/tuning_worlds.h"

namespace Game {

class EconomyHost;
class TicketPrice;
class TuningTables;

// The game's worlds. Each world is a stadium with its own soft currency, areas, cards, skill points
// and league rating. The player owns one stadium after the other.
class Worlds {
 public:
  Worlds(EconomyHost& host, const TuningTables& tables, TicketPrice& ticketPrice)
      : host_(host), tables_(tables), ticketPrice_(ticketPrice) {}
  Worlds(const Worlds&) = delete;
  Worlds& operator=(const Worlds&) = delete;

  // Returns the number of the current world, or 0 if the saved number is invalid.
  int GetWorld() const;
  // Only saves the number. Call SelectWorld to move the player to another world.
  void SetWorld(int world);
  // Moves the player to this world and saves the game. They continue where they left this world. In
  // a new world, they start with its initial balance.
  void SelectWorld(int world);
  // Raised before the world changes. Handlers must pay out everything that the player has earned in
  // the old world.
  engine::Event<>& WorldWillChange() { return worldWillChange_; }
  engine::Event<int, int>& WorldHasChanged() { return worldHasChanged_; }

  // Returns null if there is no such world.
  engine::Ref<MetaDataStorageIdleWorld> GetWorld(int world) const;
  bool GetWorldUnlocked(int /*world*/) const { return true; }
  int GetWorldUnlockLevel(int world) const;
  std::string GetWorldCurrencyPrefix(int world) const;
  std::string GetWorldHardCurrencyPrefix(int world) const;

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
  TicketPrice& ticketPrice_;
  engine::EventSource<> worldWillChange_;
  engine::EventSource<int, int> worldHasChanged_;
};

}  // namespace Game
