#pragma once

#include "engine/platform/end_signals.h"
#include "engine/run/application.h"
#include "game/program/options.h"

namespace Game {

// Runs the game without a window, at any speed, until its time is over or someone wants it to end;
// then saves it. Meanwhile it takes the options' pictures and plays their touches.
//
// The game's clocks keep step with its frames, and each frame waits for the file work and the
// downloads that are under way. So the same seed and date give the same run, however fast it goes.
void RunStepped(engine::Application& application, const Options& options,
                const engine::EndSignals& endSignals);

}  // namespace Game
