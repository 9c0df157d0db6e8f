#pragma once

#include <vector>

#include "game/rules/enums.h"

// Decisions about runners: who is put out, where to throw the ball, and whether to run on.
namespace Game {

class FieldManager;

// Call this if the fielder at `position` has the ball and touches the base that they cover. Puts
// out the runner who is still on the way to that base. Returns false if there is no such runner.
bool CheckForOut(const FieldManager& field, FieldPosition position);

// Purpose::Throw ignores runners who are so close to the base that a throw would come too late.
enum class Purpose { Tag, Throw };
// Returns whether a runner is on the way to the base that the fielder at `position` covers.
bool CheckForBatterToBase(const FieldManager& field, FieldPosition position, Purpose purpose);

// Whether running on to the next base is too risky: a fielder who could stop the runner has the
// ball, or is about to get it.
bool IsFieldersBetweenNextBaseHasBall(const FieldManager& field, BatterPosition runner);

// Returns all fielders who may relay a throw from `position`, the pitcher first. The caller picks
// one of them, usually the closest.
const std::vector<FieldPosition>& GetClosestFielder(FieldPosition position);

}  // namespace Game
