#pragma once

#include <vector>

#include "game/rules/enums.h"

// Decisions about runners: who is put out, where to throw the ball, and whether to run on.
namespace Game {

class FieldManager;
class Player;

// Call this if the fielder at `position` has the ball and touches the base. Puts out a runner who
// hasn't reached that base yet, and returns whether there was one.
bool CheckForOut(const FieldManager& field, FieldPosition position);

// Call this if the fielder has the ball. Puts out a runner between two bases who is within reach.
void TagPassingRunner(const Player& fielder);

// Whether a runner is on the way to the base of the fielder at `position`. Use Purpose::Throw to
// ask whether a throw to that base is still worth it: then the runner must be far enough away.
enum class Purpose { Tag, Throw };
bool CheckForBatterToBase(const FieldManager& field, FieldPosition position, Purpose purpose);

// Whether a fielder who could stop the runner on the way to the next base has the ball, or is about
// to get it.
bool IsFieldersBetweenNextBaseHasBall(const FieldManager& field, BatterPosition runner);

// The positions to which a fielder may throw the ball to have it relayed. The pitcher comes first.
const std::vector<FieldPosition>& GetClosestFielder(FieldPosition position);

}  // namespace Game
