/*
 * Stores the team as player names in the save game, with no copy in memory, so reads follow the
 * current save and world. Slots that were never set follow the order of the owned cards.
 */
#pragma once

#include <string>

#include "game/rules/enums.h"

namespace Game {

class Cards;
class EconomyHost;
class IdleKeys;
class Worlds;

// The nine cards that play for the home team of the current world.
class TeamSlots {
 public:
  // Valid indexes are 0 to 8.
  static constexpr int slotCount = 9;

  TeamSlots(EconomyHost& host, const IdleKeys& keys, const Worlds& worlds, const Cards& cards)
      : host_(host), keys_(keys), worlds_(worlds), cards_(cards) {}
  TeamSlots(const TeamSlots&) = delete;
  TeamSlots& operator=(const TeamSlots&) = delete;

  PlayerIndex GetPlayerInTeam(int index) const;
  void SetPlayerInTeam(PlayerIndex player, int index);
  bool PlayerInCurrentTeam(PlayerIndex player) const;

 private:
  std::string GetKey(int index) const;

  EconomyHost& host_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  const Cards& cards_;
};

}  // namespace Game
