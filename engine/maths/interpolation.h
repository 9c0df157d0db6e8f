#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace engine {

// NaN stays NaN.
inline float Clamp01(float value) {
  return value < 0 ? 0.0f : value > 1 ? 1.0f : value;
}

// For numbers and vectors.
template <typename Value>
Value LerpUnclamped(const Value& from, const Value& to, float fraction) {
  return from + (to - from) * fraction;
}

// Clamps the fraction to 0..1.
inline float Lerp(float from, float to, float fraction) {
  return LerpUnclamped(from, to, Clamp01(fraction));
}
inline glm::vec2 Lerp(const glm::vec2& from, const glm::vec2& to, float fraction) {
  return LerpUnclamped(from, to, Clamp01(fraction));
}
inline glm::vec3 Lerp(const glm::vec3& from, const glm::vec3& to, float fraction) {
  return LerpUnclamped(from, to, Clamp01(fraction));
}

// Interpolates along a cubic curve. The slopes are the curve's derivatives at both ends. The
// fraction is not clamped.
template <typename Value>
Value Hermite(const Value& from, const Value& fromSlope, const Value& to, const Value& toSlope,
              float fraction) {
  const float t2 = fraction * fraction;
  const float t3 = t2 * fraction;
  return from * (2 * t3 - 3 * t2 + 1) + fromSlope * (t3 - 2 * t2 + fraction) +
         to * (3 * t2 - 2 * t3) + toSlope * (t3 - t2);
}

// Returns where the value lies between the two ends, as a fraction clamped to 0..1. 0 if both ends
// are equal.
float InverseLerp(float from, float to, float value);

// Interpolates with a slow start and end. Clamps the fraction to 0..1.
float SmoothStep(float from, float to, float fraction);

// Moves smoothly towards the target without passing it, most of the way within the smoothing time.
// `velocity` must be 0 at first. Keep it for the next call, because the function updates it.
glm::vec2 SmoothDamp(const glm::vec2& current, const glm::vec2& target, glm::vec2& velocity,
                     float smoothingTime, float deltaTime);

// Moves towards the target by at most `step`, but never past it.
float MoveTowards(float current, float target, float step);

// Wraps the value into the range from 0 (included) to `length` (excluded).
float Repeat(float value, float length);

// The shortest turn from one angle to the other, above -180 and at most 180 degrees.
float DeltaAngle(float fromDegrees, float toDegrees);

// Whether the values are equal except for rounding errors. The tolerance depends on their size.
bool Approximately(float a, float b);

}  // namespace engine
