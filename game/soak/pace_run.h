#pragma once

#include <cstdint>

#include "engine/run/application.h"

namespace Game::Soak {

struct PaceConditions {
  double days = 7;
  std::uint64_t seed = 1;
  // Whether the player plays twice as often, and twice as long each time.
  bool isKeen = false;
};

// Simulates a typical player, who opens the game a few times a day. Prints new purchases and ranks.
// Returns false if the player progresses too slowly, or if a purchase has no effect.
bool RunPace(engine::Application& application, const PaceConditions& conditions);

}  // namespace Game::Soak
