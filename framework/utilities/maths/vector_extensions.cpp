/*
 * Works out positions on a line, rounding, random offsets, interpolation and grid positions for
 * vectors. Results are returned as new values, and the inputs stay unchanged. The shorter Random
 * overloads forward to longer ones, which draw from the shared engine::Random service.
 */
#include "framework/utilities/maths/vector_extensions.h"

#include <cmath>
#include <glm/geometric.hpp>

#include "engine/base/errors.h"
#include "engine/base/random.h"
#include "engine/base/services.h"
#include "engine/maths/interpolation.h"
#include "engine/text/numbers.h"

namespace Brumbold {

float Vector3Extensions::InverseLerp(const glm::vec3& a, const glm::vec3& b,
                                     const glm::vec3& value) {
  const glm::vec3 line = b - a;
  const float squaredLength = glm::dot(line, line);
  // The dot product is the projected length times the length of the line, so dividing by the
  // squared length gives the fraction without a square root. With a = (0, 0, 0), b = (4, 0, 0) and
  // value = (1, 5, 0), this is 4 / 16 = 0.25. The check for 0 prevents a division by zero.
  return squaredLength == 0 ? 0.0f : glm::dot(value - a, line) / squaredLength;
}

bool Vector3Extensions::Approximately(const glm::vec3& a, const glm::vec3& b) {
  return engine::Approximately(a.x, b.x) && engine::Approximately(a.y, b.y) &&
         engine::Approximately(a.z, b.z);
}

glm::vec3 ExtensionMethods::RoundTo(const glm::vec3& vector, int interval) {
  if (interval <= 0) {
    throw engine::ArgumentError("interval argument must be above 0");
  }
  const float unit = static_cast<float>(interval);
  // With an interval of 5, 12.5 becomes 2.5, then 2, then 10, while 17.5 becomes 3.5, then 4, then
  // 20.
  const auto round = [unit](float value) { return engine::RoundHalfToEven(value / unit) * unit; };
  return {round(vector.x), round(vector.y), round(vector.z)};
}

glm::ivec3 ExtensionMethods::FloorToVector3Int(const glm::vec3& vector) {
  // Rounds down before the conversion, because converting to int alone would turn -0.5 into 0
  // instead of -1.
  const auto floor = [](float value) { return engine::SaturatingCast<int>(std::floor(value)); };
  return {floor(vector.x), floor(vector.y), floor(vector.z)};
}

glm::ivec3 ExtensionMethods::Random(const glm::ivec3& vector, int range, int z) {
  // The upper limit stays exclusive, so a range of 2 gives -2, -1, 0 or 1.
  return Random(vector, -range, range, z);
}

glm::ivec3 ExtensionMethods::Random(const glm::ivec3& vector, int min, int max, int z) {
  engine::Random& random = engine::GetService<engine::Random>();
  const int x = random.Range(min, max);
  const int y = random.Range(min, max);
  return vector + glm::ivec3(x, y, z);
}

glm::vec3 ExtensionMethods::Random(const glm::vec3& vector, float range) {
  return Random(vector, range, range, range);
}

glm::vec3 ExtensionMethods::Random(const glm::vec3& vector, float xRange, float yRange,
                                   float zRange) {
  engine::Random& random = engine::GetService<engine::Random>();
  // Separate statements fix the order of the draws. As arguments of one constructor call, they
  // could be evaluated in any order.
  const float x = random.Range(-xRange, xRange);
  const float y = random.Range(-yRange, yRange);
  const float z = random.Range(-zRange, zRange);
  const glm::vec3 randomOffset(x, y, z);
  return vector + randomOffset;
}

glm::vec3 ExtensionMethods::Random(const glm::vec3& vector, float min, float max) {
  engine::Random& random = engine::GetService<engine::Random>();
  const float x = random.Range(min, max);
  const float y = random.Range(min, max);
  const float z = random.Range(min, max);
  return vector + glm::vec3(x, y, z);
}

glm::vec3 ExtensionMethods::Lerp3(const glm::vec3& vectorA, const glm::vec3& vectorB,
                                  const glm::vec3& weights) {
  return {engine::Lerp(vectorA.x, vectorB.x, weights.x),
          engine::Lerp(vectorA.y, vectorB.y, weights.y),
          engine::Lerp(vectorA.z, vectorB.z, weights.z)};
}

glm::vec3 ExtensionMethods::ToVector3(const glm::ivec2& cell, int gridCols, int gridRows,
                                      float height, float halfUnit) {
  // Neighbouring cells are 1 apart, and the cell's y becomes the world's z. With 4 columns and a
  // halfUnit of 0.5, columns 1 to 4 get x = -1.5, -0.5, 0.5 and 1.5.
  return {static_cast<float>(cell.x) - static_cast<float>(gridCols) * halfUnit - halfUnit, height,
          static_cast<float>(cell.y) - static_cast<float>(gridRows) * halfUnit - halfUnit};
}

glm::vec3 ExtensionMethods::ToVector3(const glm::ivec3& vector) {
  return glm::vec3(vector);
}

}  // namespace Brumbold
