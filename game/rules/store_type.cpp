/*
 * Defines the table behind StoreType's declaration in enums.h.
 */
#include "game/rules/store_type.h"

namespace Game {

ENGINE_ENUMERATION_IN_SOURCE(StoreType, GAME_GOODS);

}  // namespace Game
