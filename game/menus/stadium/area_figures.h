#pragma once

#include <optional>
#include <string>

#include "game/menus/base/game_menu.h"

namespace Game {

// What an area yields, as text. Each kind of area has some of these.
struct AreaFigures {
  std::optional<std::string> capacity;
  std::optional<std::string> value;
  std::optional<std::string> rate;
};

AreaFigures GetAreaFigures(const GameMenu& menu, AreaId area);

}  // namespace Game
