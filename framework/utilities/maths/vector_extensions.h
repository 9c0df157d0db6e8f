#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace Brumbold {

namespace Vector3Extensions {

// Projects the value onto the line through `a` and `b`. Returns 0 at `a`, 1 at `b`, and numbers
// below 0 or above 1 beyond these points. Returns 0 if `a` equals `b`.
float InverseLerp(const glm::vec3& a, const glm::vec3& b, const glm::vec3& value);

// Whether the vectors are equal, apart from rounding errors.
bool Approximately(const glm::vec3& a, const glm::vec3& b);

}  // namespace Vector3Extensions

namespace ExtensionMethods {

// Rounds each component to the nearest multiple of the interval. Halfway values are rounded to the
// even multiple. Throws ArgumentError if the interval is 0 or less.
glm::vec3 RoundTo(const glm::vec3& vector, int interval);

glm::ivec3 FloorToVector3Int(const glm::vec3& vector);

// Add a random integer to x, another one to y, and exactly `z` to the z component. The random
// integers are from `min` to `max` - 1, or from -`range` to `range` - 1.
glm::ivec3 Random(const glm::ivec3& vector, int range, int z);
glm::ivec3 Random(const glm::ivec3& vector, int min, int max, int z);

// Add a random number to each component. The numbers are from `min` to `max`, or from -`range` to
// `range`. Both limits are inclusive.
glm::vec3 Random(const glm::vec3& vector, float range);
glm::vec3 Random(const glm::vec3& vector, float xRange, float yRange, float zRange);
glm::vec3 Random(const glm::vec3& vector, float min, float max);

// Interpolates each component with its own weight, which is clamped to 0..1.
glm::vec3 Lerp3(const glm::vec3& vectorA, const glm::vec3& vectorB, const glm::vec3& weights);

// Returns the position of a cell in a horizontal grid around the origin. The first cell is (1, 1).
glm::vec3 ToVector3(const glm::ivec2& cell, int gridCols, int gridRows, float height,
                    float halfUnit);
glm::vec3 ToVector3(const glm::ivec3& vector);

}  // namespace ExtensionMethods

}  // namespace Brumbold
