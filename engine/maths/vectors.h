#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace engine {

// The world is left-handed: x to the right, y up, z forward.
inline constexpr glm::vec3 rightAxis(1, 0, 0);
inline constexpr glm::vec3 upAxis(0, 1, 0);
inline constexpr glm::vec3 forwardAxis(0, 0, 1);

inline constexpr float degreesToRadians = 0.017453292f;
inline constexpr float radiansToDegrees = 57.29578f;

// Returns the vector scaled to length 1, or 0 if it is too short (1e-5 or less) to have a
// direction.
glm::vec2 Normalised(const glm::vec2& vector);
glm::vec3 Normalised(const glm::vec3& vector);

// Returns 0 to 180 degrees, or 0 if one of the vectors is too short to have a direction.
float AngleBetween(const glm::vec2& from, const glm::vec2& to);
float AngleBetween(const glm::vec3& from, const glm::vec3& to);

// Returns -180 to 180 degrees. Positive if `to` is counter-clockwise from `from` (x right, y up).
float SignedAngle(const glm::vec2& from, const glm::vec2& to);

// Interpolates the length linearly, and the direction at a constant angular speed along the
// shortest arc. The fraction is not clamped. Between opposite vectors, the direction follows an
// arbitrary arc.
glm::vec3 SlerpUnclamped(const glm::vec3& from, const glm::vec3& to, float fraction);

// Returns a unit vector that is perpendicular to `vector`, which must not be 0.
glm::vec3 AnyPerpendicular(const glm::vec3& vector);

}  // namespace engine
