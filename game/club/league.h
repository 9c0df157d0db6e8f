#pragma once

#include "game/economy/world_value.h"
#include "game/rules/enums.h"

namespace Game {

class EconomyHost;
class IdleKeys;
class TuningTables;
class Worlds;

// The home team's rating in the current world's league, and the rank that it gives. Never negative.
class League {
 public:
  League(EconomyHost& host, const TuningTables& tables, const IdleKeys& keys, const Worlds& worlds)
      : host_(host), tables_(tables), keys_(keys), worlds_(worlds) {}
  League(const League&) = delete;
  League& operator=(const League&) = delete;

  int GetELORating() const;
  void SetELORating(int rating);
  // Counts a match, and returns by how much it has changed the rating, which never falls below 0.
  int BookMatch(MatchOutcome outcome);

  Rank GetRankAtRating(int rating) const;
  Rank GetUsersRank() const { return GetRankAtRating(GetELORating()); }
  // The last rank is its own next one.
  Rank GetNextRank() const { return GetNextRank(GetUsersRank()); }
  Rank GetNextRank(Rank rank) const;
  int GetPointsRequired(Rank rank) const;
  // The rating that ends the rank; far away for the last one.
  int GetNextPointsRequired(Rank rank) const;
  // From 0 to 1, which the last rank always has.
  float GetRankProgress() const;
  // The same of any rank and rating; outside of 0 to 1 when the rating has left the rank.
  float GetProgress(Rank rank, int rating) const;

 private:
  EconomyHost& host_;
  const TuningTables& tables_;
  const IdleKeys& keys_;
  const Worlds& worlds_;
  mutable WorldValue<int> rating_;
};

}  // namespace Game
