#pragma once

#include <cstdint>
#include <filesystem>

namespace Game::Soak {

struct DamageConditions {
  // Each damages every entry in every way, in other company.
  int rounds = 1;
  std::uint64_t seed = 1;
  // The folder of the game that is damaged. It is played once before.
  std::filesystem::path game;
  std::filesystem::path data;
  // Where the damaged games go.
  std::filesystem::path user;
};

// Damages the entries of a stored game: changes them, removes them, gives them another type. Each
// time the game must start quickly, without an error, and then matches go on and every menu opens.
// Prints which entries are to blame where that fails, and returns whether all is well.
//
// Each game is a process of its own. The caller must not have other threads.
bool RunDamage(const DamageConditions& conditions);

}  // namespace Game::Soak
