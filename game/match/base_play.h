#pragma once

#include <vector>

#include "game/rules/enums.h"

// What fielders and runners see of each other.
namespace Game {

class FieldManager;
class Player;

// The fielder there has the ball at his base: puts out the runner who has not reached it.
bool CheckForOut(const FieldManager& field, FieldPosition position);

// The fielder has the ball, and a runner between two bases comes within reach of it.
void TagPassingRunner(const Player& fielder);

// A runner is on his way to the fielder's base. Whoever wants to throw there asks for one who is
// still far enough from it.
enum class Purpose { Tag, Throw };
bool CheckForBatterToBase(const FieldManager& field, FieldPosition position, Purpose purpose);

// Somebody who could stop the runner at that station has the ball, or is about to get it.
bool IsFieldersBetweenNextBaseHasBall(const FieldManager& field, BatterPosition runner);

// Those who may relay a ball from there, the pitcher first.
const std::vector<FieldPosition>& GetClosestFielder(FieldPosition position);

}  // namespace Game
