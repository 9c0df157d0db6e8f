#pragma once

#include "engine/type/enumeration.h"

namespace Game {

// A part of the stadium that the player can unlock. The enumerators are in areas.h. Don't include
// areas.h in other headers, because each new area would then recompile most of the game. The two
// constants below can be used without areas.h.
enum class AreaId : int;
const engine::EnumerationTable& DescribeEnumeration(AreaId areaId);
constexpr AreaId noArea{};
// The area where the team trains. Its capacity is the number of skill points that it can hold, not
// the number of fans.
extern const AreaId trainingArea;

enum class AreaClass { Area_Stand, Area_Store, Area_Training, Area_Vendor };
ENGINE_ENUMERATION(AreaClass, Area_Stand, Area_Store, Area_Training, Area_Vendor);

// The tabs under which the management menu lists areas.
enum class DepartmentId { Stands, Stores, Food, Merch, None };
ENGINE_ENUMERATION(DepartmentId, Stands, Stores, Food, Merch, None);

}  // namespace Game
