#include "framework/utilities/maths/newtonian_motion.h"

#include <algorithm>
#include <cmath>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/world/debug_lines.h"

namespace Brumbold::Maths::NewtonianMotion {

float CalculateTime(float initialVelocity, float distance, float acceleration) {
  if (acceleration != 0) {
    throw engine::NotImplementedError("The time can only be calculated without acceleration.");
  }
  return distance / initialVelocity;
}

glm::vec3 CalculateFinalPosition(const glm::vec3& initialPosition, const glm::vec3& initialVelocity,
                                 const glm::vec3& acceleration, float time) {
  constexpr float step = 0.1f;
  glm::vec3 position = initialPosition;
  glm::vec3 velocity = initialVelocity;
  // Use a formula for all but the last 1000 seconds. Otherwise, the loop below would take too long,
  // or never end, because subtracting `step` doesn't change a huge float.
  constexpr float maxSteppedTime = 1000;
  if (time > maxSteppedTime) {
    const float skipped = std::floor((time - maxSteppedTime) / step) * step;
    // The sum of the skipped steps, each of which moves by the velocity at its start.
    position += velocity * skipped + acceleration * skipped * ((skipped - step) / 2);
    velocity += acceleration * skipped;
    // If `time` is huge, rounding errors can leave a remaining time of more than `maxSteppedTime`.
    time = std::min(time - skipped, maxSteppedTime);
  }
  for (; time > step; time -= step) {
    position += velocity * step;
    velocity += acceleration * step;
  }
  // The last step also has its full length, even if less time is left.
  return position + velocity * step;
}

void DebugRender(const glm::vec3& initialPosition, const glm::vec3& initialVelocity,
                 const glm::vec3& acceleration, float time) {
  engine::GetService<engine::DebugLines>().Add(
      {initialPosition,
       CalculateFinalPosition(initialPosition, initialVelocity, acceleration, time)});
}

}  // namespace Brumbold::Maths::NewtonianMotion
