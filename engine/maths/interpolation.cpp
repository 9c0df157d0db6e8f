#include "engine/maths/interpolation.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>

namespace engine {

float InverseLerp(float from, float to, float value) {
  return from == to ? 0.0f : Clamp01((value - from) / (to - from));
}

float SmoothStep(float from, float to, float fraction) {
  const float t = Clamp01(fraction);
  return LerpUnclamped(from, to, t * t * (3 - 2 * t));
}

glm::vec2 SmoothDamp(const glm::vec2& current, const glm::vec2& target, glm::vec2& velocity,
                     float smoothingTime, float deltaTime) {
  // The movement of a critically damped spring: the fastest one that doesn't swing past the target.
  constexpr float minSmoothingTime = 1e-4f;
  const float frequency = 2 / std::max(smoothingTime, minSmoothingTime);
  const float decay = std::exp(-frequency * deltaTime);
  const glm::vec2 offset = current - target;
  const glm::vec2 drift = (velocity + offset * frequency) * deltaTime;
  const glm::vec2 result = target + (offset + drift) * decay;
  // Stop at the target if a high velocity would carry the value past it.
  if (glm::dot(-offset, result - target) > 0) {
    velocity = glm::vec2(0);
    return target;
  }
  velocity = (velocity - drift * frequency) * decay;
  return result;
}

float MoveTowards(float current, float target, float step) {
  const float distance = target - current;
  return std::abs(distance) <= step ? target : current + std::copysign(step, distance);
}

float Repeat(float value, float length) {
  const float rest = std::fmod(value, length);
  const float positive = rest < 0 ? rest + length : rest;
  // For a tiny negative rest, `rest + length` is rounded to `length`, which is outside of the
  // range.
  return positive < length ? positive : 0.0f;
}

float DeltaAngle(float fromDegrees, float toDegrees) {
  const float turn = Repeat(toDegrees - fromDegrees, 360);
  return turn > 180 ? turn - 360 : turn;
}

bool Approximately(float a, float b) {
  const float tolerance = 1e-6f * std::max(std::abs(a), std::abs(b));
  // Near 0, the tolerance itself would be rounded to 0.
  constexpr float minTolerance = 8 * std::numeric_limits<float>::denorm_min();
  return std::abs(b - a) < std::max(tolerance, minTolerance);
}

}  // namespace engine
