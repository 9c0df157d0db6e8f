#pragma once

#include <optional>
#include <string>

#include "game/menus/base/game_menu.h"

namespace Game {

// An area's capacity, earnings and speed, as texts for menus. A value is empty if this kind of area
// doesn't have it.
struct AreaStats {
  std::optional<std::string> capacity;
  std::optional<std::string> value;
  std::optional<std::string> rate;
};

AreaStats GetAreaStats(const GameMenu& menu, AreaId area);

}  // namespace Game
