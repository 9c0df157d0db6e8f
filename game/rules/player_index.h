/*
 * Lists the cards once, in a macro, so that the enumeration here and its table in player_index.cpp
 * can't differ. Code that only passes a PlayerIndex around can do with the declaration in enums.h.
 */
#pragma once

#include "game/rules/enums.h"

namespace Game {

// Saved games contain these names, so keep them, and add new ones at the end.
#define GAME_CARDS                                                                                 \
  Player_T1_AllRounder_1, Player_T1_AllRounder_2, Player_T1_Fielder_1, Player_T1_Fielder_2,        \
      Player_T1_Catcher_1, Player_T1_PowerHitter_1, Player_T1_AccurateHitter_1,                    \
      Player_T1_Pitcher_1, Player_T2_AllRounder_1, Player_T2_AllRounder_2, Player_T2_Fielder_1,    \
      Player_T2_Fielder_2, Player_T2_Catcher_1, Player_T2_PowerHitter_1,                           \
      Player_T2_AccurateHitter_1, Player_T2_Pitcher_1, Player_T3_AllRounder_1,                     \
      Player_T3_AllRounder_2, Player_T3_Fielder_1, Player_T3_Fielder_2, Player_T3_Catcher_1,       \
      Player_T3_PowerHitter_1, Player_T3_AccurateHitter_1, Player_T3_Pitcher_1,                    \
      Player_T4_AllRounder_1, Player_T4_AllRounder_2, Player_T4_Fielder_1, Player_T4_Fielder_2,    \
      Player_T4_Catcher_1, Player_T4_PowerHitter_1, Player_T4_AccurateHitter_1,                    \
      Player_T4_Pitcher_1, Player_T3_Event_Santa, Player_T3_Event_Cupid, Player_T3_Event_Hotdog,   \
      Player_T3_Event_Reaper, Player_T2_AllRounder_3, Player_T2_Pitcher_2, Player_T3_AllRounder_3, \
      Player_T3_Pitcher_2, Player_T4_AllRounder_3, Player_T4_Pitcher_2, Player_T2_Fielder_3,       \
      Player_T2_PowerHitter_2, Player_T3_Fielder_3, Player_T3_PowerHitter_2, Player_T4_Fielder_3,  \
      Player_T4_PowerHitter_2
// The values follow the list, not the teams: Player_T1_AllRounder_1 is 0, and after the eight T1
// cards Player_T2_AllRounder_1 is 8. A card inserted between them would shift all later values.
// The underlying type must match the declaration in enums.h.
enum class PlayerIndex : int { GAME_CARDS };

}  // namespace Game
