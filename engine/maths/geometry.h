#pragma once

#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <optional>

namespace engine {

// An axis-aligned rectangle, with y upwards. Its width or height can be negative, if a calculation
// has moved opposite edges past each other.
struct Rectangle {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  static Rectangle FromEdges(float minX, float minY, float maxX, float maxY) {
    return {minX, minY, maxX - minX, maxY - minY};
  }
  static Rectangle FromCorners(const glm::vec2& min, const glm::vec2& max) {
    return FromEdges(min.x, min.y, max.x, max.y);
  }

  float MaxX() const { return x + width; }
  float MaxY() const { return y + height; }
  glm::vec2 Min() const { return {x, y}; }
  glm::vec2 Max() const { return {MaxX(), MaxY()}; }
  glm::vec2 Size() const { return {width, height}; }
  glm::vec2 Centre() const { return {x + width / 2, y + height / 2}; }

  // The lower and left edges belong to the rectangle, the upper and right ones don't.
  bool Contains(const glm::vec2& point) const;
  // Whether the rectangles have an area in common. If only their edges touch, they don't overlap.
  bool Overlaps(const Rectangle& other) const;

  bool operator==(const Rectangle&) const = default;
};

struct Ray {
  glm::vec3 origin{0};
  // A unit vector.
  glm::vec3 direction{0, 0, 1};

  glm::vec3 PointAt(float distance) const { return origin + direction * distance; }
};

// An axis-aligned box. Points on its faces are inside.
struct Bounds {
  glm::vec3 centre{0};
  // Half the size on each axis.
  glm::vec3 extents{0};

  static Bounds FromCorners(const glm::vec3& min, const glm::vec3& max) {
    return {(min + max) * 0.5f, (max - min) * 0.5f};
  }

  glm::vec3 Min() const { return centre - extents; }
  glm::vec3 Max() const { return centre + extents; }
  glm::vec3 Size() const { return extents * 2.0f; }

  bool Contains(const glm::vec3& point) const;
  bool Overlaps(const Bounds& other) const;

  // Enlarges the box so that it contains the other box or the point.
  void Enclose(const Bounds& other);
  void Enclose(const glm::vec3& point) { Enclose(Bounds{point, glm::vec3(0)}); }

  // Returns the axis-aligned box around this one after the matrix has transformed it.
  Bounds Transform(const glm::mat4& matrix) const;

  // The distance along the ray to the box: 0 if the ray starts inside, empty if it misses.
  std::optional<float> RayDistance(const Ray& ray) const;

  bool operator==(const Bounds&) const = default;
};

}  // namespace engine
