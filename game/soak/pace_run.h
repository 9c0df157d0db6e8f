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

// Plays for some days like a person who discovers the game after work, sleeps at night and plays a
// few times a day. Prints when they buy something new or reach a rank. Returns whether they
// progress fast enough and every purchase has an effect.
bool RunPace(engine::Application& application, const PaceConditions& conditions);

}  // namespace Game::Soak
