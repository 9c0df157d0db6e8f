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

// A solid shape on a scene object, with the object's layer. It moves, turns and grows with its
// object at once. Physics finds it while it is active and enabled.
class Collider : public Component {
 public:
  static void Describe(TypeBuilder<Collider>& type);

  struct Surface {
    float distance;
    // Of length 1, outwards.
    glm::vec3 normal;
  };

  // In the world; of a disabled collider too. Cheap while nothing has changed.
  const Bounds& GetBounds() const;
  // Where the ray enters the shape. A ray that begins inside does not.
  virtual std::optional<Surface> FindEntry(const Ray& ray) const = 0;

  // A box with its faces along the axes, and everything that is no further away from it than the
  // radius.
  struct Solid {
    glm::vec3 centre;
    // Of length 1 each.
    std::array<glm::vec3, 3> axes;
    // Half the size along each axis.
    glm::vec3 extents;
    float radius;

    bool Touches(const Solid& other) const;
    // The nearest point of the surface, seen from there; within the shape its distance is below 0.
    Surface FindSurface(const glm::vec3& point) const;
  };
  // In the world. Empty when the scale or the size leaves nothing of the shape.
  std::optional<Solid> GetSolid() const;

  void OnEnabled() override;
  void OnDisabled() override;

  // Others pass through a trigger; the two still learn of it.
  bool isTrigger = false;
  // What a rigid body keeps of its speed when it bounces off, and how strongly the surface holds
  // what slides along it. Of two colliders the mean counts.
  float bounciness = 0;
  float friction = 0.6f;

 protected:
  // A box along the axes of the object, or a ball without extents; in the object's space.
  struct Shape {
    glm::vec3 centre;
    glm::vec3 extents;
    float radius;

    bool operator==(const Shape&) const = default;
  };
  virtual Shape GetShape() const = 0;
  // Round things stay round: the largest of the object's three scales counts.
  float GetWorldRadius(float radius) const;

 private:
  mutable Bounds bounds_;
  // For which the bounds were measured.
  mutable Shape measuredShape_{};
  mutable std::uint32_t measuredVersion_ = 0;
};

// Two colliders that touch, as the components on one of them see it.
struct Collision {
  // The other one.
  Ref<Collider> collider;
};

class BoxCollider final : public Collider {
 public:
  static void Describe(TypeBuilder<BoxCollider>& type);

  std::optional<Surface> FindEntry(const Ray& ray) const override;

  // In the space of the object.
  glm::vec3 centre{0};
  glm::vec3 size{1};

 private:
  Shape GetShape() const override { return {centre, glm::abs(size) * 0.5f, 0}; }
};

class SphereCollider final : public Collider {
 public:
  static void Describe(TypeBuilder<SphereCollider>& type);

  std::optional<Surface> FindEntry(const Ray& ray) const override;

  // In the space of the object.
  glm::vec3 centre{0};
  float radius = 0.5f;

 private:
  Shape GetShape() const override { return {centre, glm::vec3(0), std::abs(radius)}; }
};

}  // namespace engine
