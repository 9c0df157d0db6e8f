#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "game/rules/tuning_worlds.h"

namespace Game {

class EconomyHost;
class MatchValue;
class TuningTables;

// The stadiums that the player owns one after the other. Each has its own soft currency, areas,
// cards, skill points and league rating.
class Worlds {
 public:
  Worlds(EconomyHost& host, const TuningTables& tables, MatchValue& matchValue)
      : host_(host), tables_(tables), matchValue_(matchValue) {}
  Worlds(const Worlds&) = delete;
  Worlds& operator=(const Worlds&) = delete;

  // The number of the current world. 0 if the saved one doesn't exist.
  int GetWorld() const;
  // Only saves the number. Use SelectWorld to change the world.
  void SetWorld(int world);
  // Moves the player to this world, for free, and saves the game. A world that they have been to is
  // as they left it. A new one begins with its own starting balance.
  void SelectWorld(int world);
  // Raised before the world changes. This is the last chance to pay what the player has earned in
  // the old one.
  engine::Event<>& WorldWillChange() { return worldWillChange_; }
  engine::Event<int, int>& WorldHasChanged() { return worldHasChanged_; }

  // Empty when there is no such world.
  engine::Ref<MetaDataStorageIdleWorld> GetWorld(int world) const;
  bool GetWorldUnlocked(int /*world*/) const { return true; }
  int GetWorldUnlockLevel(int world) const;
  std::string GetWorldCurrencyPrefix(int world) const;
  std::string GetWorldHardCurrencyPrefix(int world) const;

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
  MatchValue& matchValue_;
  engine::EventSource<> worldWillChange_;
  engine::EventSource<int, int> worldHasChanged_;
};

}  // namespace Game
