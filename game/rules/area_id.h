#pragma once

#include "engine/type/enumeration.h"

namespace Game {

// A part of the stadium that the player can unlock. The names are in areas.h. Don't include that in
// headers, so that a new area recompiles only a few files. The game's code knows only the two areas
// below by name.
enum class AreaId : int;
const engine::EnumerationTable& DescribeEnumeration(AreaId areaId);
constexpr AreaId noArea{};
// Where the team trains. This area's capacity is for skill points, not for fans.
extern const AreaId trainingArea;

enum class AreaClass { Area_Stand, Area_Store, Area_Training, Area_Vendor };
ENGINE_ENUMERATION(AreaClass, Area_Stand, Area_Store, Area_Training, Area_Vendor);

// The tabs under which the management menu lists areas.
enum class DepartmentId { Stands, Stores, Food, Merch, None };
ENGINE_ENUMERATION(DepartmentId, Stands, Stores, Food, Merch, None);

}  // namespace Game
