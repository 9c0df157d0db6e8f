/*
 * Makes up an opponent whose rating and cards suit the user's place in the league.
 * CreateRandomOpponent draws a rating near the user's, a name and colours, and gets the cards from
 * PickOpponentCards. The steps there depend on their order: first the cards of each rarity, then
 * cutting or filling the team to TeamCount, and last a pitcher if there is none.
 */
#include "game/match/random_opponent.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/packs.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/match/team_manager.h"

namespace Game {

namespace {

constexpr int maxRatingDifference = 25;
// How much higher an opponent's power is than their rating.
constexpr int powerAboveRating = 200;

void AddRandomCard(const IdleGame& game, Rarity rarity, std::vector<PlayerIndex>& team) {
  // TuningCheck makes sure that there are enough cards of each rarity, so this loop ends.
  PlayerIndex card = game.packs->GetRandomNonPlayer(rarity);
  // Draws again until the card is new to the team, so that no card is in it twice.
  while (Brumbold::ExtensionMethods::Contains(team, card)) {
    card = game.packs->GetRandomNonPlayer(rarity);
  }
  team.push_back(card);
}

// Replaces a random card with a pitcher of the same rarity.
void ReplaceRandomCardWithPitcher(const IdleGame& game, std::vector<PlayerIndex>& team) {
  // Counts on Range leaving out its upper bound: in a team of 9, the index must be from 0 to 8.
  // The new pitcher can't be a duplicate, because this is only called for a team without pitchers.
  const int index = engine::GetService<engine::Random>().Range(0, static_cast<int>(team.size()));
  PlayerIndex& card = team[static_cast<std::size_t>(index)];
  const Rarity rarity = game.cards->GetPlayer(card)->rarity;
  card = game.packs->GetRandomNonPlayer(rarity, PlayerArchetype::Pitcher);
}

}  // namespace

Opponent CreateRandomOpponent(const IdleGame& game) {
  engine::Random& random = engine::GetService<engine::Random>();
  const Rank rank = game.league->GetUsersRank();
  // Keeps the rating within the user's rank. If the rank starts at 1000, a user with 1010 and a
  // draw of -25 would give 985, which is raised to 1000.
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
  while (team.size() < size) {
    AddRandomCard(game, Rarity::Common, team);
  }
  // Checked only when the team has its final size, because a pitcher added earlier could be cut
  // again. Replacing a card keeps both the size and the mix of rarities.
  const bool hasPitcher = std::ranges::any_of(team, [&game](PlayerIndex card) {
    return game.cards->GetPlayer(card)->playerArchetype == PlayerArchetype::Pitcher;
  });
  if (!hasPitcher) {
    ReplaceRandomCardWithPitcher(game, team);
  }
  return team;
}

}  // namespace Game
