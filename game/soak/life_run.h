#pragma once

#include <cstdint>
#include <filesystem>

namespace Game::Soak {

struct LifeConditions {
  double days = 14;
  std::uint64_t seed = 1;
  // Per second of game time.
  int framesPerSecond = 30;
  double maxVisitMinutes = 8;
  // The highest number of visits before the game quits or is killed. Between visits, it waits in
  // the background.
  int maxVisits = 6;
  // After this many runs of the game, the player changes to a new phone.
  int runsPerPhone = 9;
  std::filesystem::path data;
  // The folder for saved games, with a subfolder for each phone.
  std::filesystem::path user;
};

// Plays for several days. In between, leaves the game in different ways, for example by killing it
// or changing to another phone. After each return, checks that nothing was lost and that the pay
// for the absence is correct. If not, prints the errors and returns false.
//
// Only call this while the program has a single thread, because the game runs in forked processes.
bool RunLife(const LifeConditions& conditions);

}  // namespace Game::Soak
