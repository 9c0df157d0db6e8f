#include "engine/maths/geometry.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>
#include <limits>
#include <utility>

namespace engine {

bool Rectangle::Contains(const glm::vec2& point) const {
  return point.x >= x && point.x < MaxX() && point.y >= y && point.y < MaxY();
}

bool Rectangle::Overlaps(const Rectangle& other) const {
  return other.MaxX() > x && other.x < MaxX() && other.MaxY() > y && other.y < MaxY();
}

bool Bounds::Contains(const glm::vec3& point) const {
  return glm::all(glm::lessThanEqual(Min(), point)) && glm::all(glm::lessThanEqual(point, Max()));
}

bool Bounds::Overlaps(const Bounds& other) const {
  return glm::all(glm::lessThanEqual(Min(), other.Max())) &&
         glm::all(glm::lessThanEqual(other.Min(), Max()));
}

void Bounds::Enclose(const Bounds& other) {
  *this = FromCorners(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

Bounds Bounds::Transform(const glm::mat4& matrix) const {
  // Add up how far each side of the transformed box reaches along each axis.
  glm::vec3 newExtents(0);
  for (int axis = 0; axis < 3; ++axis) {
    newExtents += glm::abs(glm::vec3(matrix[axis])) * extents[axis];
  }
  return {glm::vec3(matrix * glm::vec4(centre, 1)), newExtents};
}

std::optional<float> Bounds::RayDistance(const Ray& ray) const {
  const glm::vec3 min = Min();
  const glm::vec3 max = Max();
  // The part of the ray that is between the two faces of every axis is inside the box.
  float enter = 0;
  float leave = std::numeric_limits<float>::infinity();
  for (int axis = 0; axis < 3; ++axis) {
    if (ray.direction[axis] == 0) {
      // Don't divide, because 0 / 0 would be NaN for a ray that runs along a face.
      if (ray.origin[axis] < min[axis] || ray.origin[axis] > max[axis]) {
        return std::nullopt;
      }
      continue;
    }
    float near = (min[axis] - ray.origin[axis]) / ray.direction[axis];
    float far = (max[axis] - ray.origin[axis]) / ray.direction[axis];
    if (near > far) {
      std::swap(near, far);
    }
    enter = std::max(enter, near);
    leave = std::min(leave, far);
  }
  if (enter > leave) {
    return std::nullopt;
  }
  return enter;
}

}  // namespace engine
