#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/economy/cached_world_value.h"
#include "game/rules/enums.h"
#include "game/rules/tuning_players.h"

namespace Game {

class EconomyHost;
class IdleKeys;
class TuningTables;
class Worlds;

// The cards of the current world: which of them the player owns, and how many stars they have.
class Cards {
 public:
  // The maximum number of stars of a card.
  static constexpr int maxRankPerStar = 5;

  Cards(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys, const Worlds& worlds)
      : host_(host), tables_(tables), keys_(keys), worlds_(worlds) {}
  Cards(const Cards&) = delete;
  Cards& operator=(const Cards&) = delete;

  void SetupRecruitment();

  // Returns the data of the card `player`, or null if the tuning data doesn't have it.
  engine::Ref<MetaDataStorageIdlePlayers> GetPlayer(PlayerIndex player) const;
  // Returns the cards of this rarity that packs can contain.
  const std::vector<PlayerIndex>& GetPlayersOfRarity(Rarity rarity) const;
  // Like GetPlayersOfRarity, but also includes cards that only opponents can have.
  const std::vector<PlayerIndex>& GetAllPlayersOfRarity(Rarity rarity) const;

  bool GetPlayerUnlocked(PlayerIndex player) const;
  // Gives the player this card or, if they already own it, one more star for it. Deduct the price
  // before this call, because the call saves the game.
  void UnlockPlayer(PlayerIndex player);
  int GetPlayerStarRank(PlayerIndex player) const;
  void SetPlayerStarRank(PlayerIndex player, int rank);
  // Whether the card has the maximum number of stars. Winning such a card again gives the player
  // nothing.
  bool HasAllStars(PlayerIndex player) const { return GetPlayerStarRank(player) >= maxRankPerStar; }
  // How good the card is, from 1 for a common card without stars to 5 for a legendary card with all
  // stars.
  float GetPlayerStarRanking(PlayerIndex player) const;

  // The cards that the player owns. The first nine are the default team.
  const std::vector<PlayerIndex>& GetUnlockedPlayers() const;
  int GetUnlockedPlayersCount() const { return static_cast<int>(GetUnlockedPlayers().size()); }
  PlayerIndex GetUnlockedPlayer(int index) const;

 private:
  std::vector<PlayerIndex> FindUnlockedPlayers() const;
  std::string GetKey(std::string_view id, PlayerIndex player) const;

  EconomyHost& host_;
  const TuningTables& tables_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  std::map<PlayerIndex, engine::Ref<MetaDataStorageIdlePlayers>> playerMap_;
  std::map<Rarity, std::vector<PlayerIndex>> allPlayersOfRarity_;
  std::map<Rarity, std::vector<PlayerIndex>> playersOfRarity_;
  mutable CachedWorldValue<std::vector<PlayerIndex>> unlockedPlayers_;
};

}  // namespace Game
