#pragma once

#include "engine/type/enumeration.h"

namespace Game {

// A place of the stadium that the player unlocks. The game takes areas as they come and names none
// but these. The list is in areas.h, which no header includes: a new area compiles little anew.
enum class AreaId : int;
const engine::EnumerationTable& DescribeEnumeration(AreaId areaId);
constexpr AreaId noArea{};
// Where the team trains: its seats are skill points.
extern const AreaId trainingArea;

enum class AreaClass { Area_Stand, Area_Store, Area_Training, Area_Vendor };
ENGINE_ENUMERATION(AreaClass, Area_Stand, Area_Store, Area_Training, Area_Vendor);

// The tabs under which the management menu lists areas.
enum class DepartmentId { Stands, Stores, Food, Merch, None };
ENGINE_ENUMERATION(DepartmentId, Stands, Stores, Food, Merch, None);

}  // namespace Game
