#pragma once

#include <glm/vec3.hpp>

// Motion under an acceleration that stays the same. Times are seconds.
namespace Brumbold::Maths::NewtonianMotion {

// Only without an acceleration; any other raises a not-implemented error.
float CalculateTime(float initialVelocity, float distance, float acceleration);

// The speed at the start that covers the distance in the time.
template <typename Value>
Value CalculateInitialVelocity(const Value& distance, const Value& acceleration, float time) {
  return distance / time - 0.5f * acceleration * time;
}

// Goes in steps of a tenth of a second and takes the last one whole, so at least one.
glm::vec3 CalculateFinalPosition(const glm::vec3& initialPosition, const glm::vec3& initialVelocity,
                                 const glm::vec3& acceleration, float time);

// Shows developers a line from the start to the final position, for one frame.
void DebugRender(const glm::vec3& initialPosition, const glm::vec3& initialVelocity,
                 const glm::vec3& acceleration, float time);

}  // namespace Brumbold::Maths::NewtonianMotion
