#pragma once

#include <optional>
#include <string>

#include "game/menus/base/game_menu.h"

namespace Game {

// What an area yields, as texts for menus. Those that don't apply to its kind of area are empty.
struct AreaFigures {
  std::optional<std::string> capacity;
  std::optional<std::string> value;
  std::optional<std::string> rate;
};

AreaFigures GetAreaFigures(const GameMenu& menu, AreaId area);

}  // namespace Game
