#pragma once

namespace Game {

// Where colliders lie that a finger hits in the world. tools/world/scene.py reads it here.
constexpr int tapLayer = 9;

}  // namespace Game
