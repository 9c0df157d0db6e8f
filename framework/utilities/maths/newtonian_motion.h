#pragma once

#include <glm/vec3.hpp>

// Motion at constant acceleration. Times are in seconds.
namespace Brumbold::Maths::NewtonianMotion {

// Throws NotImplementedError unless the acceleration is 0.
float CalculateTime(float initialVelocity, float distance, float acceleration);

// Returns the initial velocity that is needed to cover the distance in this time.
template <typename Value>
Value CalculateInitialVelocity(const Value& distance, const Value& acceleration, float time) {
  return distance / time - 0.5f * acceleration * time;
}

// Simulates the motion in steps of 0.1 seconds. Rounds the time up to whole steps, and simulates at
// least one step.
glm::vec3 CalculateFinalPosition(const glm::vec3& initialPosition, const glm::vec3& initialVelocity,
                                 const glm::vec3& acceleration, float time);

// Draws a debug line from the initial to the final position, for one frame.
void DebugRender(const glm::vec3& initialPosition, const glm::vec3& initialVelocity,
                 const glm::vec3& acceleration, float time);

}  // namespace Brumbold::Maths::NewtonianMotion
