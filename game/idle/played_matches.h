#pragma once

#include <array>

namespace Game {

class GameScene;
class EconomyHost;
class League;
class MatchValue;

// How many matches the team has played, and how those went that it played without the player: three
// for each absence.
class PlayedMatches {
 public:
  PlayedMatches(EconomyHost& host, const League& league, const MatchValue& matchValue,
                const GameScene& scene)
      : host_(host), league_(league), matchValue_(matchValue), scene_(scene) {}
  PlayedMatches(const PlayedMatches&) = delete;
  PlayedMatches& operator=(const PlayedMatches&) = delete;

  int GetMatchCount() const;
  void AddToMatchCount();

  void PlayOffline();
  // A game that was killed before its first pause has none to tell of.
  bool HasPlayedOffline() const;
  bool GetOfflineWin(int match) const;
  int GetOfflinePower(int match) const;
  // What a match against an opponent of that power pays, with all seats.
  double GetOfflineTotalGameValue(int power) const;
  // In league points. Nothing sets it: these matches leave the rating alone.
  std::array<int, 3> eloChanges{};

 private:
  EconomyHost& host_;
  const League& league_;
  const MatchValue& matchValue_;
  const GameScene& scene_;
};

}  // namespace Game
