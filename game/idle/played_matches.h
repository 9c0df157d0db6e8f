#pragma once

#include <array>

namespace Game {

class GameScene;
class EconomyHost;
class League;
class TicketPrice;

// Counts the team's matches, and simulates three matches for each absence of the player.
class PlayedMatches {
 public:
  PlayedMatches(EconomyHost& host, const League& league, const TicketPrice& ticketPrice,
                const GameScene& scene)
      : host_(host), league_(league), ticketPrice_(ticketPrice), scene_(scene) {}
  PlayedMatches(const PlayedMatches&) = delete;
  PlayedMatches& operator=(const PlayedMatches&) = delete;

  int GetMatchCount() const;
  void AddToMatchCount();

  void SimulateOfflineMatches();
  // Whether SimulateOfflineMatches has ever been called.
  bool HasOfflineResults() const;
  bool GetOfflineWin(int match) const;
  int GetOfflinePower(int match) const;
  // What the player earns for a match against a team of this strength: the ticket price times the
  // number of seats.
  double GetOfflineTotalGameValue(int power) const;
  // How much each simulated match has changed the league rating. Always 0, because simulated
  // matches don't count in the league.
  std::array<int, 3> eloChanges{};

 private:
  EconomyHost& host_;
  const League& league_;
  const TicketPrice& ticketPrice_;
  const GameScene& scene_;
};

}  // namespace Game
