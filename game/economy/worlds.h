#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/base/ref.h"
#include "game/rules/tuning_worlds.h"

namespace Game {

class EconomyHost;
class MatchValue;
class TuningTables;

// The stadiums, one after the other. Each has its own money, areas, cards, points and rating.
class Worlds {
 public:
  Worlds(EconomyHost& host, const TuningTables& tables, MatchValue& matchValue)
      : host_(host), tables_(tables), matchValue_(matchValue) {}
  Worlds(const Worlds&) = delete;
  Worlds& operator=(const Worlds&) = delete;

  // The number of the current world. A stored one that does not exist reads as 0.
  int GetWorld() const;
  // Only stores it: see SelectWorld.
  void SetWorld(int world);
  // Takes no money, and saves the game. The world goes on where it was left, or begins with its own
  // starting balance.
  void SelectWorld(int world);
  // The last moment at which the former one can get what it is owed.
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
