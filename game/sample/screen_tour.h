#pragma once

#include "engine/scene/routine.h"

namespace Game::Sample {

// Taps through the sample screen at fixed times, until the player touches it.
engine::Routine RunScreenTour();

}  // namespace Game::Sample
