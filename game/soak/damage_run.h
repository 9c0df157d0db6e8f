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
  // The folder for the damaged copies.
  std::filesystem::path user;
};

// Changes and removes the entries of a saved game, or gives them another type. The damaged game
// must still start quickly and without errors, continue its matches and open every menu. Prints the
// entries that cause a failure, and returns true if there are none.
//
// Each game runs in a process of its own, made by fork, so the caller must not have other threads.
bool RunDamage(const DamageConditions& conditions);

}  // namespace Game::Soak
