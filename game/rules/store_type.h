#pragma once

#include "game/rules/enums.h"

namespace Game {

// Saved games hold the names; new ones go to the end.
#define GAME_GOODS Food01, Food02, Food03, Kit01, Kit02, Kit03, Ticket
enum class StoreType : int { GAME_GOODS };

}  // namespace Game
