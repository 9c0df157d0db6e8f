#include "game/match/random_opponent.h"

#include <algorithm>
#include <optional>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/team_slots.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/match/team_manager.h"

namespace Game {

namespace {

constexpr int maxRatingDifference = 25;
// How much higher an opponent's power is than their rating.
constexpr int powerAboveRating = 200;

enum class Role { Anybody, Pitcher, Fielder };

Role GetRole(const IdleGame& game, PlayerIndex card) {
  return game.cards->GetPlayer(card)->playerArchetype == PlayerArchetype::Pitcher ? Role::Pitcher
                                                                                  : Role::Fielder;
}

// Returns the cards of the rarity and role that play for neither team.
std::vector<PlayerIndex> FindUnusedCards(const IdleGame& game, Rarity rarity, Role role,
                                         const std::vector<PlayerIndex>& team) {
  std::vector<PlayerIndex> players = game.cards->GetAllPlayersOfRarity(rarity);
  std::erase_if(players, [&](PlayerIndex card) {
    return (role != Role::Anybody && role != GetRole(game, card)) ||
           game.teamSlots->PlayerInCurrentTeam(card) ||
           std::find(team.begin(), team.end(), card) != team.end();
  });
  return players;
}

// Returns the wanted rarity, then the lower ones, then the higher ones.
std::vector<Rarity> SortByPreference(Rarity wanted) {
  std::vector<Rarity> rarities = engine::GetEnumerationValues<Rarity>();
  std::reverse(rarities.begin(), rarities.begin() + static_cast<int>(wanted) + 1);
  return rarities;
}

enum class Ownership { NotOwned, Any };

// Whether the player owns this card, so that opponents shouldn't have it. Opponents may have the
// cards that every player owns from the start, but only in place of a card of the same rarity.
bool IsReservedForPlayer(const IdleGame& game, PlayerIndex card, Rarity wanted) {
  const auto row = game.cards->GetPlayer(card);
  const bool isSharedCard = row->unlockedAtStart && row->rarity == wanted;
  return game.cards->GetPlayerUnlocked(card) && !isSharedCard;
}

// Returns unused cards of the wanted rarity. If there are none, tries the lower rarities, then the
// higher ones. Ownership::NotOwned leaves out the cards that the player has won.
std::vector<PlayerIndex> FindCandidates(const IdleGame& game, Rarity wanted, Role role,
                                        Ownership ownership, const std::vector<PlayerIndex>& team) {
  for (const Rarity rarity : SortByPreference(wanted)) {
    std::vector<PlayerIndex> players = FindUnusedCards(game, rarity, role, team);
    if (ownership == Ownership::NotOwned) {
      std::erase_if(players,
                    [&](PlayerIndex card) { return IsReservedForPlayer(game, card, wanted); });
    }
    if (!players.empty()) {
      return players;
    }
  }
  return {};
}

// Picks a random card, if possible one that the player hasn't won yet.
std::optional<PlayerIndex> PickRandomCard(const IdleGame& game, Rarity rarity, Role role,
                                          const std::vector<PlayerIndex>& team) {
  for (const Ownership ownership : {Ownership::NotOwned, Ownership::Any}) {
    const std::vector<PlayerIndex> players = FindCandidates(game, rarity, role, ownership, team);
    if (!players.empty()) {
      return Brumbold::ExtensionMethods::Random(players);
    }
  }
  return std::nullopt;
}

void AddRandomCard(const IdleGame& game, Rarity rarity, std::vector<PlayerIndex>& team) {
  if (const auto card = PickRandomCard(game, rarity, Role::Anybody, team)) {
    team.push_back(*card);
  }
}

// Replaces a random card with a pitcher, if possible one of the same rarity.
void ReplaceRandomCardWithPitcher(const IdleGame& game, std::vector<PlayerIndex>& team) {
  const int index = engine::GetService<engine::Random>().Range(0, static_cast<int>(team.size()));
  PlayerIndex& card = team[static_cast<std::size_t>(index)];
  const Rarity rarity = game.cards->GetPlayer(card)->rarity;
  if (const auto pitcher = PickRandomCard(game, rarity, Role::Pitcher, team)) {
    card = *pitcher;
  }
}

// Opponents can't use the cards in the player's team. If possible, they also avoid other cards that
// the player has won.
bool IsUnavailable(const IdleGame& game, PlayerIndex card, const std::vector<PlayerIndex>& team) {
  if (game.teamSlots->PlayerInCurrentTeam(card)) {
    return true;
  }
  const auto row = game.cards->GetPlayer(card);
  const bool hasBeenWon = game.cards->GetPlayerUnlocked(card) && !row->unlockedAtStart;
  return hasBeenWon &&
         !FindCandidates(game, row->rarity, GetRole(game, card), Ownership::NotOwned, team).empty();
}

}  // namespace

Opponent CreateRandomOpponent(const IdleGame& game) {
  engine::Random& random = engine::GetService<engine::Random>();
  const Rank rank = game.league->GetUsersRank();
  const int rating = std::clamp(
      game.league->GetELORating() + random.Range(-maxRatingDifference, maxRatingDifference),
      game.league->GetPointsRequired(rank), game.league->GetNextPointsRequired(rank));
  return {.cards = PickOpponentCards(game),
          .name = random.Range(1, Opponents::nameCount + 1),
          .colours = game.scene->GetFieldManager()->GetRandomColour(),
          .rating = rating,
          .power = rating + powerAboveRating};
}

std::vector<PlayerIndex> PickOpponentCards(const IdleGame& game) {
  const std::size_t size = TeamManager::TeamCount;
  const auto rank = game.tuning->GetEloRankData(game.league->GetUsersRank());
  std::vector<PlayerIndex> team;
  for (const Rarity rarity : engine::GetEnumerationValues<Rarity>()) {
    for (int count = rank->PlayersOfRarity(rarity); count > 0; --count) {
      AddRandomCard(game, rarity, team);
    }
  }
  if (team.size() > size) {
    // Leave out the most common cards, which come first.
    team.erase(team.begin(), team.end() - static_cast<std::ptrdiff_t>(size));
  }
  for (std::size_t missing = size - team.size(); missing > 0; --missing) {
    AddRandomCard(game, Rarity::Common, team);
  }
  const bool hasPitcher = std::ranges::any_of(
      team, [&game](PlayerIndex card) { return GetRole(game, card) == Role::Pitcher; });
  if (!team.empty() && !hasPitcher) {
    ReplaceRandomCardWithPitcher(game, team);
  }
  return team;
}

bool HasUnavailableCards(const IdleGame& game, const std::vector<PlayerIndex>& team) {
  return std::ranges::any_of(team,
                             [&](PlayerIndex card) { return IsUnavailable(game, card, team); });
}

bool ReplaceUnavailableCards(const IdleGame& game, std::vector<PlayerIndex>& team) {
  bool isChanged = false;
  for (PlayerIndex& card : team) {
    if (!IsUnavailable(game, card, team)) {
      continue;
    }
    const Rarity rarity = game.cards->GetPlayer(card)->rarity;
    std::optional<PlayerIndex> substitute = PickRandomCard(game, rarity, GetRole(game, card), team);
    if (!substitute) {
      substitute = PickRandomCard(game, rarity, Role::Anybody, team);
    }
    if (substitute) {
      card = *substitute;
      isChanged = true;
    }
  }
  return isChanged;
}

void UpdateNextOpponentTeam(const IdleGame& game) {
  std::optional<Opponent> next = game.opponents->GetNextOpponent();
  if (!next || !ReplaceUnavailableCards(game, next->cards)) {
    return;
  }
  if (game.opponents->GetFoundOpponent()) {
    game.opponents->SetFoundOpponent(next);
  } else {
    game.opponents->SetOpponent(*next);
  }
}

}  // namespace Game
