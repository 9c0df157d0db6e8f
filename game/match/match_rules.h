#pragma once

namespace Game {

// The rules of a match, in numbers.
constexpr int maxInnings = 1;
constexpr int outsForChange = 3;
constexpr int strikesForOut = 3;
constexpr int ballsForWalk = 4;

}  // namespace Game
