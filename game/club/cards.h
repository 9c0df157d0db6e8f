#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/economy/world_value.h"
#include "game/rules/enums.h"
#include "game/rules/tuning_players.h"

namespace Game {

class EconomyHost;
class IdleKeys;
class TuningTables;
class Worlds;

// The player's cards in the current world: which are owned, and their stars.
class Cards {
 public:
  static constexpr int maxRankPerStar = 5;

  Cards(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys, const Worlds& worlds)
      : host_(host), tables_(tables), keys_(keys), worlds_(worlds) {}
  Cards(const Cards&) = delete;
  Cards& operator=(const Cards&) = delete;

  void SetupRecruitment();

  // Empty for a card that the tuning data does not have.
  engine::Ref<MetaDataStorageIdlePlayers> GetPlayer(PlayerIndex player) const;
  // Those that packs can hold, in the order of the tuning data.
  const std::vector<PlayerIndex>& GetPlayersOfRarity(Rarity rarity) const;
  // The others included.
  const std::vector<PlayerIndex>& GetAllPlayersOfRarity(Rarity rarity) const;

  bool GetPlayerUnlocked(PlayerIndex player) const;
  // A card that is owned already gains a star instead. Pay for it first: this saves the game.
  void UnlockPlayer(PlayerIndex player);
  int GetPlayerStarRank(PlayerIndex player) const;
  void SetPlayerStarRank(PlayerIndex player, int rank);
  // A further one of the card changes nothing.
  bool HasAllStars(PlayerIndex player) const { return GetPlayerStarRank(player) >= maxRankPerStar; }
  // From 1, a common card without stars, to 5.
  float GetPlayerStarRanking(PlayerIndex player) const;

  // The owned cards; the first nine play until the player has chosen a team.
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
  mutable WorldValue<std::vector<PlayerIndex>> unlockedPlayers_;
};

}  // namespace Game
