#pragma once

namespace Game {

constexpr int maxInnings = 1;
constexpr int outsForChange = 3;
constexpr int strikesForOut = 3;
constexpr int ballsForWalk = 4;
// Opponents with this many runs only hit fly balls that are easy to catch, so that their half of
// the inning soon ends.
constexpr int runsUntilExhausted = 2;

}  // namespace Game
