#pragma once

#include <array>
#include <cmath>
#include <cstdint>
#include <glm/common.hpp>
#include <glm/vec3.hpp>
#include <optional>

#include "engine/maths/geometry.h"
#include "engine/scene/component.h"

namespace engine {

// A solid shape on a scene object. It has the object's layer and always follows its position,
// rotation and scale. Physics only uses active and enabled colliders.
class Collider : public Component {
 public:
  static void Describe(TypeBuilder<Collider>& type);

  struct Surface {
    float distance;
    // A unit vector that points outwards.
    glm::vec3 normal;
  };

  // The bounds in the world, even of a disabled collider. Cheap if nothing has changed.
  const Bounds& GetBounds() const;
  // Returns the distance at which the ray enters the shape, and the normal there. Empty if the ray
  // starts inside or misses.
  virtual std::optional<Surface> FindRayEntry(const Ray& ray) const = 0;

  // A box with rounded edges: everything that is at most `radius` away from a box. Without extents,
  // it is a ball.
  struct Solid {
    glm::vec3 centre;
    // Unit vectors.
    std::array<glm::vec3, 3> axes;
    // Half the size along each axis.
    glm::vec3 extents;
    float radius;

    bool Touches(const Solid& other) const;
    // Returns the distance to the nearest point of the surface, and the normal there. The distance
    // is negative for a point inside.
    Surface FindSurface(const glm::vec3& point) const;
  };
  // Returns the shape in the world. Empty if the shape has vanished because its size or scale is 0.
  std::optional<Solid> GetSolid() const;

  void OnEnabled() override;
  void OnDisabled() override;

  // Other objects pass through a trigger, but OnTriggerEnter and OnTriggerExit are called on both
  // objects.
  bool isTrigger = false;
  // The fraction of its speed that a rigid body keeps when it bounces off. When two colliders
  // touch, the mean of their values counts. This is also true of `friction`.
  float bounciness = 0;
  // How strongly the surface slows down objects that slide along it.
  float friction = 0.6f;

 protected:
  // The shape in the object's space: a box along the object's axes, or a ball, whose extents are 0.
  struct Shape {
    glm::vec3 centre;
    glm::vec3 extents;
    float radius;

    bool operator==(const Shape&) const = default;
  };
  virtual Shape GetShape() const = 0;
  // Returns the radius in the world. It uses the largest of the object's three scales, so that
  // balls stay round.
  float GetWorldRadius(float radius) const;

 private:
  mutable Bounds bounds_;
  // The shape and the version of the transform for which `bounds_` was calculated.
  mutable Shape measuredShape_{};
  mutable std::uint32_t measuredVersion_ = 0;
};

// The argument of OnCollisionEnter and OnCollisionExit.
struct Collision {
  // The other object's collider.
  Ref<Collider> collider;
};

class BoxCollider final : public Collider {
 public:
  static void Describe(TypeBuilder<BoxCollider>& type);

  std::optional<Surface> FindRayEntry(const Ray& ray) const override;

  // In the space of the object.
  glm::vec3 centre{0};
  glm::vec3 size{1};

 private:
  Shape GetShape() const override { return {centre, glm::abs(size) * 0.5f, 0}; }
};

class SphereCollider final : public Collider {
 public:
  static void Describe(TypeBuilder<SphereCollider>& type);

  std::optional<Surface> FindRayEntry(const Ray& ray) const override;

  // In the space of the object.
  glm::vec3 centre{0};
  float radius = 0.5f;

 private:
  Shape GetShape() const override { return {centre, glm::vec3(0), std::abs(radius)}; }
};

}  // namespace engine
