#pragma once

namespace Game {

// The sheets of the translation table that menus take their texts from.
inline constexpr char buildingsSheet[] = "buildings";
inline constexpr char idleSheet[] = "idle";
inline constexpr char modifiersSheet[] = "modifiers";
inline constexpr char playersSheet[] = "players";
inline constexpr char worldsSheet[] = "worlds";

}  // namespace Game
