/*
 * Puts together a random opponent whose rating lies near the home team's and whose cards fit its
 * rank. The team is filled from the lowest rarity to the highest, then cut or topped up to the
 * team size, and finally checked for a pitcher. Cards that the home team uses or that were already
 * drawn are left out by FindFreePlayers, which both the filling and the pitcher search rely on.
 */
#include "game/match/opponent_draw.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/packs.h"
#include "game/club/team_slots.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/game_scene.h"
#include "game/idle/idle_game.h"
#include "game/match/team_manager.h"

namespace Game {

namespace {

constexpr int ratingDistance = 25;
// How much stronger than his rating an opponent is.
constexpr int powerAboveRating = 200;

bool IsPitcher(const IdleGame& game, PlayerIndex card) {
  return game.cards->GetPlayer(card)->playerArchetype == PlayerArchetype::Pitcher;
}

// Those of the rarity who play for neither side.
std::vector<PlayerIndex> FindFreePlayers(const IdleGame& game, Rarity rarity,
                                         const std::vector<PlayerIndex>& team) {
  std::vector<PlayerIndex> players = game.cards->GetAllPlayersOfRarity(rarity);
  std::erase_if(players, [&](PlayerIndex card) {
    return game.teamSlots->PlayerInCurrentTeam(card) ||
           std::find(team.begin(), team.end(), card) != team.end();
  });
  return players;
}

// Each as likely as the others. When the rarity has run out, a weaker one, or else a better one.
void AddPlayer(const IdleGame& game, Rarity rarity, std::vector<PlayerIndex>& team) {
  const int wanted = static_cast<int>(rarity);
  // The steps first go down from the wanted rarity, then up from the one above it. For wanted = 2,
  // steps 0 to 3 try the rarities 2, 1, 0 and 3. If nobody is free in any of them, the team stays
  // as it is.
  for (int step = 0; step <= static_cast<int>(Rarity::Legendary); ++step) {
    const std::vector<PlayerIndex> players =
        FindFreePlayers(game, static_cast<Rarity>(step <= wanted ? wanted - step : step), team);
    if (!players.empty()) {
      team.push_back(Brumbold::ExtensionMethods::Random(players));
      return;
    }
  }
}

}  // namespace

Opponent DrawOpponent(const IdleGame& game) {
  engine::Random& random = engine::GetService<engine::Random>();
  const Rank rank = game.league->GetUsersRank();
  // The random shift can't push the rating out of the user's rank. If a rank began at 100, a home
  // rating of 110 with a shift of -25 would give 85, which is raised to 100.
  const int rating =
      std::clamp(game.league->GetELORating() + random.Range(-ratingDistance, ratingDistance),
                 game.league->GetPointsRequired(rank), game.league->GetNextPointsRequired(rank));
  return {.cards = DrawOpponentTeam(game),
          .name = random.Range(1, Opponents::nameCount + 1),
          .colours = game.scene->GetFieldManager()->GetRandomColour(),
          .rating = rating,
          .power = rating + powerAboveRating};
}

std::vector<PlayerIndex> DrawOpponentTeam(const IdleGame& game) {
  constexpr std::array rarities{Rarity::Common, Rarity::Rare, Rarity::Epic, Rarity::Legendary};
  const std::size_t size = TeamManager::TeamCount;
  const auto rank = game.tuning->GetEloRankData(game.league->GetUsersRank());
  std::vector<PlayerIndex> team;
  for (const Rarity rarity : rarities) {
    for (int count = rank->PlayersOfRarity(rarity); count > 0; --count) {
      AddPlayer(game, rarity, team);
    }
  }
  // The weakest cards were added first, so cutting from the front keeps the rarest ones. A team of
  // 11 loses its first two.
  if (team.size() > size) {
    team.erase(team.begin(), team.end() - static_cast<std::ptrdiff_t>(size));
  }
  // The cut above keeps this unsigned difference from wrapping around. The loop counts attempts,
  // not cards added, so it ends even when nobody is free.
  for (std::size_t missing = size - team.size(); missing > 0; --missing) {
    AddPlayer(game, Rarity::Common, team);
  }
  // The check for an empty team comes first, because drawing a random place needs at least one
  // card.
  if (!team.empty() && std::none_of(team.begin(), team.end(),
                                    [&game](PlayerIndex card) { return IsPitcher(game, card); })) {
    const std::size_t place = static_cast<std::size_t>(
        engine::GetService<engine::Random>().Range(0, static_cast<int>(team.size())));
    const Rarity rarity = game.cards->GetPlayer(team[place])->rarity;
    // The pitcher has the rarity of the card that they replace, so the mix of rarities stays the
    // same.
    std::vector<PlayerIndex> pitchers = FindFreePlayers(game, rarity, team);
    std::erase_if(pitchers, [&game](PlayerIndex card) { return !IsPitcher(game, card); });
    team[place] = pitchers.empty()
                      ? game.packs->GetRandomNonPlayer(rarity, PlayerArchetype::Pitcher)
                      : Brumbold::ExtensionMethods::Random(pitchers);
  }
  return team;
}

}  // namespace Game
