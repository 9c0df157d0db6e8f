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
  // The highest number of visits in one run of the game. A visit is the time from opening the game
  // to leaving it.
  int maxVisits = 6;
  // After this many runs of the game, the player changes to a new phone.
  int runsPerPhone = 9;
  std::filesystem::path data;
  // The folder for saved games, with a subfolder for each phone.
  std::filesystem::path user;
};

// Plays a game from its first launch, and leaves it in every possible way: puts it into the
// background, quits it, restarts it, kills it at any moment, and continues on another phone with
// the game from the cloud. After each return, everything that was saved must still be there, plus
// the correct pay for the absence. Otherwise, prints the errors and returns false.
//
// Each run of the game has a process of its own, made by fork, so the caller must not have other
// threads.
bool RunLife(const LifeConditions& conditions);

}  // namespace Game::Soak
