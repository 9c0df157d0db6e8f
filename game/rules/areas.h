#pragma once

#include "game/rules/area_id.h"

namespace Game {

// Saved games contain these names, so never rename or remove any, and add new ones at the end. The
// tuning data has a row that describes each area.
#define GAME_AREAS                                                                                 \
  Area_Null, Area_Stand_S, Area_Stand_W, Area_Stand_E, Area_Stand_N, Area_Store_W1, Area_Store_W2, \
      Area_Store_W3, Area_Store_W4, Area_Training_01, Area_Vendor_SA1, Area_Vendor_SB1,            \
      Area_Vendor_WA1, Area_Vendor_WA2, Area_Vendor_WA3, Area_Vendor_WB1, Area_Vendor_WB2,         \
      Area_Vendor_WB3, Area_Vendor_EA1, Area_Vendor_EA2, Area_Vendor_EA3, Area_Vendor_EB1,         \
      Area_Vendor_EB2, Area_Vendor_NA1, Area_Vendor_NA2
enum class AreaId : int { GAME_AREAS };

static_assert(AreaId::Area_Null == noArea);

}  // namespace Game
