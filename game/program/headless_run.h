#pragma once

#include "engine/platform/termination_signals.h"
#include "engine/run/application.h"
#include "game/program/options.h"

namespace Game {

// Runs the game without a window until its time is over or the system wants the process to end.
// Then saves the game. Also takes the screenshots, records the sound and plays the touches that the
// options ask for.
//
// The same seed and date always give the same run: see HeadlessGame.
void RunHeadless(engine::Application& application, const Options& options,
                 const engine::TerminationSignals& endSignals);

}  // namespace Game
