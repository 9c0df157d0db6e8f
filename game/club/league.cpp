#include "game/club/league.h"

#include "engine/text/numbers.h"
#include "framework/persistence/save/save_game_manager.h"
#include "framework/persistence/save/saved_values.h"
#include "game/economy/economy_host.h"
#include "game/economy/idle_keys.h"
#include "game/economy/negative_report.h"
#include "game/economy/tuning_tables.h"
#include "game/economy/worlds.h"

namespace Game {

namespace {

constexpr int startingRating = 100;

}  // namespace

int League::GetELORating() const {
  const int world = worlds_.GetWorld();
  if (const int* const cached = rating_.Find(world)) {
    return *cached;
  }
  constexpr int lowestRating = 0;
  const int saved = ReadSavedInt(host_.GetSaveGameManager(), keys_.GetELORatingKey(world),
                                 startingRating, lowestRating, Brumbold::maxSavedCount);
  return rating_.Set(world, saved);
}

void League::SetELORating(int rating) {
  const int world = worlds_.GetWorld();
  const int* const cached = rating_.Find(world);
  if (cached != nullptr && *cached == rating) {
    return;
  }
  if (rating < 0) {
    // If the old rating hasn't been read yet, report the new one in its place.
    const int previous = cached != nullptr ? *cached : rating;
    ReportNegativeBalance(host_, "ELORating", "ELORating", rating, previous);
    rating = 0;
  }
  rating_.Set(world, rating);
  host_.GetSaveGameManager().SetInt(keys_.GetELORatingKey(world), rating);
}

int League::RecordMatch(MatchOutcome outcome) {
  if (outcome == MatchOutcome::Drawn) {
    return 0;
  }
  const auto& rank = tables_.GetEloRankData(GetUsersRank());
  const int points = outcome == MatchOutcome::Won ? rank->pointsGain : rank->pointsLost;
  const int rating = GetELORating();
  // `points` is negative after a defeat, but the rating can't drop below 0.
  const int change = std::max(points, -rating);
  SetELORating(rating + change);
  return change;
}

Rank League::GetRankAtRating(int rating) const {
  Rank reached = Rank::Bronze3;
  // The enumerators are in ascending order.
  for (const Rank rank : engine::GetEnumerationValues<Rank>()) {
    if (GetPointsRequired(rank) > rating) {
      break;
    }
    reached = rank;
  }
  return reached;
}

Rank League::GetNextRank(Rank rank) const {
  return rank < Rank::GrandMaster ? static_cast<Rank>(static_cast<int>(rank) + 1)
                                  : Rank::GrandMaster;
}

int League::GetPointsRequired(Rank rank) const {
  return tables_.GetEloRankData(rank)->pointsRequired;
}

int League::GetNextPointsRequired(Rank rank) const {
  const Rank next = GetNextRank(rank);
  const bool isHighestRank = next == rank;
  if (isHighestRank) {
    // There is no next rank, so return a rating that no team can reach. Opponents of the highest
    // rank can then have any rating.
    constexpr double unreachableFactor = 1000;
    return engine::SaturatingCast<int>(GetPointsRequired(rank) * unreachableFactor);
  }
  return GetPointsRequired(next);
}

float League::GetRankProgress() const {
  return GetProgress(GetUsersRank(), GetELORating());
}

float League::GetProgress(Rank rank, int rating) const {
  const int begin = GetPointsRequired(rank);
  const int end = GetPointsRequired(GetNextRank(rank));
  // The highest rank has no next one, so `end` equals `begin`.
  return end > begin ? static_cast<float>(rating - begin) / static_cast<float>(end - begin) : 1;
}

}  // namespace Game
