#pragma once

#include <cstdint>
#include <filesystem>

namespace Game::Soak {

struct LifeConditions {
  double days = 14;
  std::uint64_t seed = 1;
  // For each second of game time.
  int frames = 30;
  double longestVisitMinutes = 8;
  // Before the player ends the game, or somebody does.
  int mostVisits = 6;
  // How many runs of the game until the player buys another.
  int runsWithOnePhone = 9;
  std::filesystem::path data;
  // Where the devices' folders go.
  std::filesystem::path user;
};

// A game from the first launch on, through the hands of somebody who leaves it in every way there
// is: sends it to the background, ends it, restarts it, has it killed at any moment, and goes on
// with another phone and the game from the cloud. What had been saved must be there again, with the
// pay for the absence and no more. Prints what went wrong, and returns whether nothing did.
//
// Each run of the game is a process of its own. The caller must not have other threads.
bool RunLife(const LifeConditions& conditions);

}  // namespace Game::Soak
