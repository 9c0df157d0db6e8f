#include "game/match/opponent_names.h"

#include <algorithm>

#include "game/club/cards.h"

namespace Game {

namespace {

// Whether the name of one card suits the other. Epic and legendary names belong to a costume, such
// as "Captain".
bool HaveSimilarNames(const MetaDataStorageIdlePlayers& first,
                      const MetaDataStorageIdlePlayers& second) {
  const auto isFemale = [](const MetaDataStorageIdlePlayers& card) {
    return card.genderVariant < PlayerGender::Male1;
  };
  const bool haveCostumes = std::max(first.rarity, second.rarity) >= Rarity::Epic;
  return haveCostumes ? first.genderVariant == second.genderVariant
                      : isFemale(first) == isFemale(second);
}

// Returns `card` if all similar names are taken.
PlayerIndex FindFreeName(const Cards& cards, const std::vector<PlayerIndex>& takenNames,
                         PlayerIndex card) {
  for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
    for (const PlayerIndex other : cards.GetAllPlayersOfRarity(rarity)) {
      const bool isTaken = cards.GetPlayerUnlocked(other) ||
                           std::ranges::find(takenNames, other) != takenNames.end();
      if (!isTaken && HaveSimilarNames(*cards.GetPlayer(card), *cards.GetPlayer(other))) {
        return other;
      }
    }
  }
  return card;
}

}  // namespace

PlayerIndex FindCardWithOpponentName(const Cards& cards, const std::vector<PlayerIndex>& team,
                                     PlayerIndex card) {
  // Name the whole team in the same order each time, so that all names differ and stay the same.
  std::vector<PlayerIndex> takenNames = team;
  for (const PlayerIndex member : team) {
    const PlayerIndex name =
        cards.GetPlayerUnlocked(member) ? FindFreeName(cards, takenNames, member) : member;
    if (member == card) {
      return name;
    }
    takenNames.push_back(name);
  }
  return card;
}

}  // namespace Game
