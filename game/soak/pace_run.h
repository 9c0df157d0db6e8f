#pragma once

#include <cstdint>

#include "engine/run/application.h"

namespace Game::Soak {

struct PaceConditions {
  double days = 7;
  std::uint64_t seed = 1;
  // Looks in twice as often, and for twice as long.
  bool isKeen = false;
};

// Lives with the game for some days as a person does, who finds it after work, sleeps at night and
// looks in some times a day. Prints when what was reached. Returns whether the pace is as it should
// be and every purchase did something.
bool RunPace(engine::Application& application, const PaceConditions& conditions);

}  // namespace Game::Soak
