/*
 * Defines the table behind AreaId's declaration in area_id.h, and the trainingArea constant.
 */
#include "game/rules/areas.h"

namespace Game {

ENGINE_ENUMERATION_IN_SOURCE(AreaId, GAME_AREAS);

const AreaId trainingArea = AreaId::Area_Training_01;

}  // namespace Game
