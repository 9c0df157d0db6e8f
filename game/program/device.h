#pragma once

#include "engine/base/services.h"
#include "game/program/options.h"

namespace Game {

// Tells the game's services where its files are, what screen there is and who plays. Before the
// game starts.
void DescribeDevice(engine::Services& services, const Options& options);

}  // namespace Game
