#pragma once

#include "engine/type/enumeration.h"

namespace Game {

// The places of the stadium that the player unlocks. Saved games hold the names; new ones go to the
// end. What each area is stands in its row of the tuning data.
#define GAME_AREAS                                                                                 \
  Area_Null, Area_Stand_S, Area_Stand_W, Area_Stand_E, Area_Stand_N, Area_Store_W1, Area_Store_W2, \
      Area_Store_W3, Area_Store_W4, Area_Training_01, Area_Vendor_SA1, Area_Vendor_SB1,            \
      Area_Vendor_WA1, Area_Vendor_WA2, Area_Vendor_WA3, Area_Vendor_WB1, Area_Vendor_WB2,         \
      Area_Vendor_WB3, Area_Vendor_EA1, Area_Vendor_EA2, Area_Vendor_EA3, Area_Vendor_EB1,         \
      Area_Vendor_EB2, Area_Vendor_NA1, Area_Vendor_NA2
enum class AreaId { GAME_AREAS };
ENGINE_ENUMERATION(AreaId, GAME_AREAS);
#undef GAME_AREAS

enum class AreaClass { Area_Stand, Area_Store, Area_Training, Area_Vendor };
ENGINE_ENUMERATION(AreaClass, Area_Stand, Area_Store, Area_Training, Area_Vendor);

// The tabs under which the management menu lists areas.
enum class DepartmentId { Stands, Stores, Food, Merch, None };
ENGINE_ENUMERATION(DepartmentId, Stands, Stores, Food, Merch, None);

}  // namespace Game
