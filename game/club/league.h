#pragma once

#include "game/economy/cached_world_value.h"
#include "game/rules/enums.h"

namespace Game {

class EconomyHost;
class IdleKeys;
class TuningTables;
class Worlds;

// The home team's rating and rank in the league of the current world. The rating is never negative,
// and it determines the rank.
class League {
 public:
  League(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys, const Worlds& worlds)
      : host_(host), tables_(tables), keys_(keys), worlds_(worlds) {}
  League(const League&) = delete;
  League& operator=(const League&) = delete;

  int GetELORating() const;
  void SetELORating(int rating);
  // Updates the home team's rating after a match. Returns the change.
  int RecordMatch(MatchOutcome outcome);

  Rank GetRankAtRating(int rating) const;
  Rank GetUsersRank() const { return GetRankAtRating(GetELORating()); }
  // Return the rank above the home team's rank, or above `rank`. If there is none, return the same
  // rank.
  Rank GetNextRank() const { return GetNextRank(GetUsersRank()); }
  Rank GetNextRank(Rank rank) const;
  int GetPointsRequired(Rank rank) const;
  // The rating at which the rank above `rank` begins. For the highest rank, returns a rating that
  // no team can reach.
  int GetNextPointsRequired(Rank rank) const;
  // How far the home team is on its way to the next rank, from 0 to 1. Always 1 in the highest
  // rank.
  float GetRankProgress() const;
  // Like GetRankProgress, but for any rank and rating. Returns less than 0 or more than 1 if
  // `rating` doesn't belong to `rank`.
  float GetProgress(Rank rank, int rating) const;

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  mutable CachedWorldValue<int> rating_;
};

}  // namespace Game
