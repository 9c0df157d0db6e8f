#pragma once

#include "engine/animation/animator.h"

// The animator parameters that the match sets on team members. All of them must exist in the team
// members' animator controller.
namespace Game::PlayerParameter {

using Id = engine::Animator::ParameterId;

inline constexpr Id idle = "Idle";
inline constexpr Id walk = "Walk";
inline constexpr Id sprint = "Sprint";
inline constexpr Id speed = "Speed";
inline constexpr Id step = "Step";
inline constexpr Id slide = "Slide";
inline constexpr Id sitting = "Sitting";

inline constexpr Id batting = "Bat_Idle01";
inline constexpr Id batHit = "Bat_Hit01";
inline constexpr Id batMiss = "Bat_Miss01";
inline constexpr Id bunting = "Bunting";

inline constexpr Id catcher = "Catcher01";
inline constexpr Id catchReady = "FieldCatcherReady01";
inline constexpr Id pitch = "Pitching01";
inline constexpr Id throwing = "Throw01";
inline constexpr Id releaseBall = "ReleaseBall";

// Coins burst out above a team member who has earned a bonus.
inline constexpr Id coinExplosion = "CoinExplosion";
inline constexpr Id activePitching = "ActiveSkill_Pitching";
inline constexpr Id activeFielding = "ActiveSkill_Fielding";
inline constexpr Id activeRunning = "ActiveSkill_Running";
inline constexpr Id activeFireBat = "ActiveSkill_FireBat";
inline constexpr Id activeReducedBatting = "ActiveSkill_ReducedBatting";
inline constexpr Id activeBunting = "ActiveSkill_Bunt";

}  // namespace Game::PlayerParameter
