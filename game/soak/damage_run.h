#pragma once

#include <cstdint>
#include <filesystem>

namespace Game::Soak {

struct DamageConditions {
  // Each round damages every entry of the saved game in every way. The rounds differ in which
  // entries are damaged together.
  int rounds = 1;
  std::uint64_t seed = 1;
  // The folder of the saved game. RunDamage plays this game once, then damages copies of it.
  std::filesystem::path game;
  std::filesystem::path data;
  // The folder for the damaged copies of the saved game.
  std::filesystem::path user;
};

// Checks that the game copes with missing and wrong entries in its saved game. Prints the entries
// that cause a failure, and returns true if there are none.
//
// Only call this while the program has a single thread, because each game runs in a forked process.
bool RunDamage(const DamageConditions& conditions);

}  // namespace Game::Soak
