#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

namespace Brumbold {

namespace Vector3Extensions {

// Where the value, projected on the line through a and b, lies: 0 at a, 1 at b, beyond them outside
// of that range. 0 when a equals b.
float InverseLerp(const glm::vec3& a, const glm::vec3& b, const glm::vec3& value);

// Whether the two differ by rounding only, on every axis.
bool Approximately(const glm::vec3& a, const glm::vec3& b);

}  // namespace Vector3Extensions

namespace ExtensionMethods {

// Each component to a multiple of the interval, halves to the even multiple. An interval of 0 or
// less is an argument error.
glm::vec3 RoundTo(const glm::vec3& vector, int interval);

glm::ivec3 FloorToVector3Int(const glm::vec3& vector);

// The vector moved at random on x and y, the upper limit excluded, and by exactly z on z.
glm::ivec3 Random(const glm::ivec3& vector, int range, int z);
glm::ivec3 Random(const glm::ivec3& vector, int min, int max, int z);

// The vector moved at random on every axis, both limits included.
glm::vec3 Random(const glm::vec3& vector, float range);
glm::vec3 Random(const glm::vec3& vector, float xRange, float yRange, float zRange);
glm::vec3 Random(const glm::vec3& vector, float min, float max);

// Each component by its own weight, held to 0..1.
glm::vec3 Lerp3(const glm::vec3& vectorA, const glm::vec3& vectorB, const glm::vec3& weights);

// The place of a cell of a grid that lies around the origin on the ground.
glm::vec3 ToVector3(const glm::ivec2& cell, int gridCols, int gridRows, float height,
                    float halfUnit);
glm::vec3 ToVector3(const glm::ivec3& vector);

}  // namespace ExtensionMethods

}  // namespace Brumbold
