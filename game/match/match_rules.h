/*
 * Sets the limits for innings, outs, strikes and balls.
 */
#pragma once

namespace Game {

constexpr int maxInnings = 1;
constexpr int outsForChange = 3;
constexpr int strikesForOut = 3;
constexpr int ballsForWalk = 4;

}  // namespace Game
