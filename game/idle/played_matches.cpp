/*
 * Keeps the match count and the results of simulated matches in the saved game.
 * SimulateOfflineMatches draws an opponent and a result for each match and writes them under
 * numbered keys, which the getters read later, even after a restart. A new simulation overwrites
 * the former results. The value of a match isn't stored but calculated from the current ticket
 * price and seats.
 */
#include "game/idle/played_matches.h"

#include <algorithm>
#include <string>
#include <string_view>

#include "engine/base/random.h"
#include "engine/base/services.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/club/league.h"
#include "game/economy/economy_host.h"
#include "game/economy/ticket_price.h"
#include "game/idle/game_scene.h"

namespace Game {

namespace {

constexpr std::string_view matchCountKey = "IdleGameManager_debugMatchCount";
constexpr std::string_view offlineWinKey = "IdleGameManager_didWinOfflineMatch";
constexpr std::string_view offlinePowerKey = "IdleGameManager_offlineMatchOppPower";
constexpr int offlineMatchCount = 3;
constexpr int offlineRatingSpread = 25;

// Match 2 with `offlineWinKey` gives "IdleGameManager_didWinOfflineMatch2". Matches are numbered
// from 0.
std::string GetMatchKey(std::string_view key, int match) {
  return std::string(key) + std::to_string(match);
}

}  // namespace

int PlayedMatches::GetMatchCount() const {
  return ReadSavedInt(host_.GetSaveGameManager(), matchCountKey, 0, 0, Brumbold::maxSavedCount);
}

void PlayedMatches::AddToMatchCount() {
  // The event below uses the count from before the increase, so the first match is logged as
  // Match0000.
  const int count = GetMatchCount();
  host_.GetSaveGameManager().SetInt(matchCountKey, count + 1);
  // The events are called Match0000 to Match9999. Later matches aren't logged.
  constexpr std::size_t digits = 4;
  const std::string number = std::to_string(count);
  // The count 42 needs two zeros and gives Match0042. The check also keeps the unsigned
  // subtraction below from wrapping around when the number has five digits.
  if (number.size() <= digits) {
    const std::string zeros(digits - number.size(), '0');
    host_.LogDesignEvent({"Matches", "Match" + zeros + number});
  }
}

void PlayedMatches::SimulateOfflineMatches() {
  engine::Random& random = engine::GetService<engine::Random>();
  // The opponents are about as strong as the player's team, and in the same rank.
  const Rank rank = league_.GetUsersRank();
  const int lowest = league_.GetPointsRequired(rank);
  // std::clamp requires that the upper limit isn't below the lower one, so `highest` is raised to
  // `lowest` if necessary.
  const int highest = std::max(league_.GetNextPointsRequired(rank), lowest);
  for (int match = 0; match < offlineMatchCount; ++match) {
    const int rating = league_.GetELORating();
    const int opponentRating = std::clamp(
        rating + random.Range(-offlineRatingSpread, offlineRatingSpread), lowest, highest);
    // Adding as double avoids an integer overflow, and makes the division below keep its fraction.
    const double sum = static_cast<double>(rating) + opponentRating;
    // The chance is the team's share of both ratings: 100 against 125 gives 100 / 225, about 0.44,
    // and equal ratings give 0.5. If both are 0, the match is lost instead of dividing by zero.
    const double winChance = sum > 0 ? rating / sum : 0;
    const bool won = random.GetValue() < winChance;
    host_.GetSaveGameManager().SetInt(GetMatchKey(offlineWinKey, match), won ? 1 : 0);
    host_.GetSaveGameManager().SetInt(GetMatchKey(offlinePowerKey, match), opponentRating);
  }
}

bool PlayedMatches::HasOfflineResults() const {
  // Checking the first match is enough, because the results of all matches are written together.
  return host_.GetSaveGameManager().HasKey(GetMatchKey(offlineWinKey, 0));
}

bool PlayedMatches::GetOfflineWin(int match) const {
  // A match without a saved result counts as lost.
  return ReadSavedInt(host_.GetSaveGameManager(), GetMatchKey(offlineWinKey, match), 0, 0, 1) == 1;
}

int PlayedMatches::GetOfflinePower(int match) const {
  return ReadSavedInt(host_.GetSaveGameManager(), GetMatchKey(offlinePowerKey, match), 0, 0,
                      TicketPrice::maxOpponentPower);
}

double PlayedMatches::GetOfflineTotalGameValue(int power) const {
  const engine::Ref<IBuildingsController>& buildings = scene_.GetBuildingsController();
  // Without a stadium there are no seats to sell, so the value is 0.
  return buildings ? ticketPrice_.GetGameValue(power) * buildings->TotalSeats() : 0;
}

}  // namespace Game
