#pragma once

#include "engine/base/services.h"
#include "game/program/options.h"

namespace Game {

// Tells the engine's services where the files are, how large the screen is and which language the
// player speaks. Call this before the game starts.
void ConfigureDevice(engine::Services& services, const Options& options);

}  // namespace Game
