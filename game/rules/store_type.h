#pragma once

#include "game/rules/enums.h"

namespace Game {

// Saved games contain these names, so keep them, and add new ones at the end.
#define GAME_GOODS Food01, Food02, Food03, Kit01, Kit02, Kit03, Ticket
enum class StoreType : int { GAME_GOODS };

}  // namespace Game
