#include "game/rules/areas.h"

namespace Game {

namespace AreaNames {
ENGINE_ENUMERATION(AreaId, GAME_AREAS);
}

const engine::EnumerationTable& DescribeEnumeration(AreaId areaId) {
  return AreaNames::DescribeEnumeration(areaId);
}

const AreaId trainingArea = AreaId::Area_Training_01;

}  // namespace Game
