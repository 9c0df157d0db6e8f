#pragma once

namespace Game {

// The layer of the colliders that react to taps. tools/world/scene.py reads the number from this
// file.
constexpr int tapLayer = 9;

}  // namespace Game
