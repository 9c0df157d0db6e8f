/*
 * Defines the table behind PlayerIndex's declaration in enums.h.
 */
#include "game/rules/player_index.h"

namespace Game {

ENGINE_ENUMERATION_IN_SOURCE(PlayerIndex, GAME_CARDS);

}  // namespace Game
