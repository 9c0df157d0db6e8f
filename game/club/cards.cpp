#include "game/club/cards.h"

#include <algorithm>

#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"
#include "game/rules/player_index.h"

namespace Game {

namespace {

constexpr std::string_view unlockedId = "IdleGameManager_PlayerIDUnlocked_";
constexpr std::string_view starRankId = "IdleGameManager_PlayerRanking_";

const std::vector<PlayerIndex>& FindCards(const std::map<Rarity, std::vector<PlayerIndex>>& cards,
                                          Rarity rarity) {
  static const std::vector<PlayerIndex> none;
  const auto found = cards.find(rarity);
  return found != cards.end() ? found->second : none;
}

// Moves `player` to index `position`, unless `player` is already there or further ahead.
void MoveForward(std::vector<PlayerIndex>& players, PlayerIndex player, std::ptrdiff_t position) {
  const auto found = std::find(players.begin(), players.end(), player);
  if (found != players.end() && found - players.begin() > position) {
    std::rotate(players.begin() + position, found, found + 1);
  }
}

}  // namespace

void Cards::SetupRecruitment() {
  playerMap_.clear();
  allPlayersOfRarity_.clear();
  playersOfRarity_.clear();
  for (const engine::Ref<MetaDataStorageIdlePlayers>& row : tables_.GetPlayerRows()) {
    playerMap_[row->playerID] = row;
    allPlayersOfRarity_[row->rarity].push_back(row->playerID);
    // Cards that aren't in the game can only play for opponents.
    if (row->inGame) {
      playersOfRarity_[row->rarity].push_back(row->playerID);
    }
  }
}

engine::Ref<MetaDataStorageIdlePlayers> Cards::GetPlayer(PlayerIndex player) const {
  const auto found = playerMap_.find(player);
  return found != playerMap_.end() ? found->second : nullptr;
}

const std::vector<PlayerIndex>& Cards::GetPlayersOfRarity(Rarity rarity) const {
  return FindCards(playersOfRarity_, rarity);
}

const std::vector<PlayerIndex>& Cards::GetAllPlayersOfRarity(Rarity rarity) const {
  return FindCards(allPlayersOfRarity_, rarity);
}

bool Cards::GetPlayerUnlocked(PlayerIndex player) const {
  const engine::Ref<MetaDataStorageIdlePlayers> row = GetPlayer(player);
  return (row && row->unlockedAtStart) ||
         ReadSavedBoolean(host_.GetSaveGameManager(), GetKey(unlockedId, player), false);
}

void Cards::UnlockPlayer(PlayerIndex player) {
  if (GetPlayerUnlocked(player)) {
    // The player already owns this card, so the new copy only adds a star to it.
    if (!HasAllStars(player)) {
      const int stars = GetPlayerStarRank(player);
      SetPlayerStarRank(player, stars + 1);
    }
    host_.SaveProgress();
    return;
  }
  const engine::Ref<MetaDataStorageIdlePlayers> row = GetPlayer(player);
  if (!row) {
    throw engine::KeyNotFoundError("There is no card \"" + engine::GetEnumerationName(player) +
                                   "\".");
  }
  // Add the card to the cached list. Get that list before the card is saved as unlocked, otherwise
  // it could already contain the card.
  std::vector<PlayerIndex> unlocked = GetUnlockedPlayers();
  if (row->inGame) {
    unlocked.push_back(player);
  }
  unlockedPlayers_.Set(worlds_.GetWorld(), std::move(unlocked));
  host_.GetSaveGameManager().SetBoolean(GetKey(unlockedId, player), true);
  host_.LogDesignEvent({"Unlocked Player", engine::GetEnumerationName(row->rarity),
                        engine::GetEnumerationName(player)});
  host_.SaveProgress();
}

int Cards::GetPlayerStarRank(PlayerIndex player) const {
  return ReadSavedInt(host_.GetSaveGameManager(), GetKey(starRankId, player), 0, 0, maxRankPerStar);
}

void Cards::SetPlayerStarRank(PlayerIndex player, int rank) {
  host_.GetSaveGameManager().SetInt(GetKey(starRankId, player), rank);
}

float Cards::GetPlayerStarRanking(PlayerIndex player) const {
  const engine::Ref<MetaDataStorageIdlePlayers> row = GetPlayer(player);
  // Cards that the tuning data doesn't contain count as common ones.
  const Rarity rarity = row ? row->rarity : Rarity::Common;
  // The rarity counts from 1 (common) to 4 (legendary), and all stars together add 1.
  const int rarityValue = static_cast<int>(rarity) + 1;
  const int stars = GetPlayerStarRank(player);
  return static_cast<float>(rarityValue) + static_cast<float>(stars) / maxRankPerStar;
}

const std::vector<PlayerIndex>& Cards::GetUnlockedPlayers() const {
  const int world = worlds_.GetWorld();
  const std::vector<PlayerIndex>* const cached = unlockedPlayers_.Find(world);
  return cached != nullptr ? *cached : unlockedPlayers_.Set(world, FindUnlockedPlayers());
}

PlayerIndex Cards::GetUnlockedPlayer(int index) const {
  const std::vector<PlayerIndex>& players = GetUnlockedPlayers();
  if (index < 0 || index >= static_cast<int>(players.size())) {
    throw engine::ArgumentOutOfRangeError("There is no unlocked card " + std::to_string(index) +
                                          ".");
  }
  return players[static_cast<std::size_t>(index)];
}

std::vector<PlayerIndex> Cards::FindUnlockedPlayers() const {
  std::vector<PlayerIndex> cards;
  std::vector<PlayerIndex> wonCards;
  for (const engine::Ref<MetaDataStorageIdlePlayers>& row : tables_.GetPlayerRows()) {
    if (!row->inGame || !GetPlayerUnlocked(row->playerID)) {
      continue;
    }
    if (row->unlockedAtStart) {
      cards.push_back(row->playerID);
    } else {
      wonCards.push_back(row->playerID);
    }
  }
  // Put won cards last, because the first nine cards are the default team, and a newly won card
  // must not replace any of them.
  cards.insert(cards.end(), wonCards.begin(), wonCards.end());
  // The default team begins with its two rare cards.
  MoveForward(cards, PlayerIndex::Player_T2_PowerHitter_1, 0);
  MoveForward(cards, PlayerIndex::Player_T2_AllRounder_2, 1);
  return cards;
}

std::string Cards::GetKey(std::string_view id, PlayerIndex player) const {
  return keys_.GetWorldKey(id, engine::GetEnumerationName(player), worlds_.GetWorld());
}

}  // namespace Game
