#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace engine {

// A value that is not a number stays so.
inline float Clamp01(float value) {
  return value < 0 ? 0.0f : value > 1 ? 1.0f : value;
}

// For numbers and vectors.
template <typename Value>
Value LerpUnclamped(const Value& from, const Value& to, float fraction) {
  return from + (to - from) * fraction;
}

// With the fraction held to 0..1.
inline float Lerp(float from, float to, float fraction) {
  return LerpUnclamped(from, to, Clamp01(fraction));
}
inline glm::vec2 Lerp(const glm::vec2& from, const glm::vec2& to, float fraction) {
  return LerpUnclamped(from, to, Clamp01(fraction));
}
inline glm::vec3 Lerp(const glm::vec3& from, const glm::vec3& to, float fraction) {
  return LerpUnclamped(from, to, Clamp01(fraction));
}

// A cubic from one value to the other that leaves and arrives along the two slopes, given per unit
// of the fraction. Beyond 0 and 1 the cubic goes on.
template <typename Value>
Value Hermite(const Value& from, const Value& fromSlope, const Value& to, const Value& toSlope,
              float fraction) {
  const float t2 = fraction * fraction;
  const float t3 = t2 * fraction;
  return from * (2 * t3 - 3 * t2 + 1) + fromSlope * (t3 - 2 * t2 + fraction) +
         to * (3 * t2 - 2 * t3) + toSlope * (t3 - t2);
}

// Where the value lies between the two ends, held to 0..1; 0 when the ends are equal.
float InverseLerp(float from, float to, float value);

// From one end to the other with a soft start and stop. The fraction is held to 0..1.
float SmoothStep(float from, float to, float fraction);

// Moves towards the target as a critically damped spring does: without swinging, and with most of
// the way covered after the smoothing time. The velocity belongs to the moved value and is carried
// from call to call; it starts at zero.
glm::vec2 SmoothDamp(const glm::vec2& current, const glm::vec2& target, glm::vec2& velocity,
                     float smoothingTime, float deltaTime);

// Goes at most `step` nearer to the target and never past it.
float MoveTowards(float current, float target, float step);

// The value brought into 0 (included) to `length` (excluded) by whole lengths.
float Repeat(float value, float length);

// The shortest turn from one angle to the other, above -180 and at most 180 degrees.
float DeltaAngle(float fromDegrees, float toDegrees);

// Whether the two differ by rounding only: relative to their size, and next to zero by a few of the
// smallest floats.
bool Approximately(float a, float b);

}  // namespace engine
