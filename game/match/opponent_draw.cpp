#include "game/match/opponent_draw.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "framework/utilities/values/list_extensions.h"
#include "game/club/cards.h"
#include "game/club/league.h"
#include "game/club/packs.h"
#include "game/economy/tuning_tables.h"
#include "game/idle/idle_game_manager.h"
#include "game/match/team_manager.h"

namespace Game {

namespace {

constexpr int ratingDistance = 25;
// How much stronger than his rating an opponent is.
constexpr int powerAboveRating = 200;

// Another card of the rarity, each as likely as the others; nothing when all are in the team.
bool AddPlayer(const IdleGameManager& game, Rarity rarity, std::vector<PlayerIndex>& team) {
  std::vector<PlayerIndex> candidates = game.cards->GetAllPlayersOfRarity(rarity);
  std::erase_if(candidates, [&team](PlayerIndex card) {
    return std::find(team.begin(), team.end(), card) != team.end();
  });
  if (candidates.empty()) {
    return false;
  }
  team.push_back(Brumbold::ExtensionMethods::Random(candidates));
  return true;
}

bool IsPitcher(const IdleGameManager& game, PlayerIndex card) {
  return game.cards->GetPlayer(card)->playerArchetype == PlayerArchetype::Pitcher;
}

}  // namespace

Opponent DrawOpponent(const IdleGameManager& game) {
  engine::Random& random = engine::GetService<engine::Random>();
  const Rank rank = game.league->GetUsersRank();
  const int rating =
      std::clamp(game.league->GetELORating() + random.Range(-ratingDistance, ratingDistance),
                 game.league->GetPointsRequired(rank), game.league->GetNextPointsRequired(rank));
  return {.cards = DrawOpponentTeam(game),
          .name = random.Range(1, Opponents::nameCount + 1),
          .colours = game.GetFieldManager()->GetRandomColour(),
          .rating = rating,
          .power = rating + powerAboveRating};
}

std::vector<PlayerIndex> DrawOpponentTeam(const IdleGameManager& game) {
  constexpr std::array rarities{Rarity::Common, Rarity::Rare, Rarity::Epic, Rarity::Legendary};
  const std::size_t size = TeamManager::TeamCount;
  const auto rank = game.tuning->GetEloRankData(game.league->GetUsersRank());
  std::vector<PlayerIndex> team;
  for (const Rarity rarity : rarities) {
    for (int count = rank->PlayersOfRarity(rarity); count > 0; --count) {
      AddPlayer(game, rarity, team);
    }
  }
  if (team.size() > size) {
    team.erase(team.begin(), team.end() - static_cast<std::ptrdiff_t>(size));
  }
  // The weakest fill up the team, and better ones when there are too few of them.
  for (const Rarity rarity : rarities) {
    while (team.size() < size && AddPlayer(game, rarity, team)) {
    }
  }
  if (!team.empty() && std::none_of(team.begin(), team.end(),
                                    [&game](PlayerIndex card) { return IsPitcher(game, card); })) {
    const std::size_t place = static_cast<std::size_t>(
        engine::GetService<engine::Random>().Range(0, static_cast<int>(team.size())));
    team[place] = game.packs->GetRandomNonPlayer(game.cards->GetPlayer(team[place])->rarity,
                                                 PlayerArchetype::Pitcher);
  }
  return team;
}

}  // namespace Game
