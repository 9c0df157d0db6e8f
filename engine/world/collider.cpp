#include "engine/world/collider.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/services.h"
#include "engine/maths/vectors.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "engine/world/physics.h"

namespace engine {

namespace {

// Returns how far the box extends from its centre in this direction.
float GetReach(const Collider::Solid& solid, const glm::vec3& direction) {
  float reach = 0;
  for (int axis = 0; axis < 3; ++axis) {
    reach += solid.extents[axis] * std::abs(glm::dot(solid.axes[axis], direction));
  }
  return reach;
}

// Whether a plane perpendicular to the direction fits between the two boxes.
bool IsSeparatingAxis(const Collider::Solid& first, const Collider::Solid& second,
                      const glm::vec3& direction) {
  const float distance = std::abs(glm::dot(second.centre - first.centre, direction));
  // If `direction` is the cross product of two parallel edges, it is nearly 0. The tolerance then
  // keeps rounding errors from looking like a gap between the boxes.
  constexpr float tolerance = 1e-5f;
  return distance > GetReach(first, direction) + GetReach(second, direction) + tolerance;
}

glm::vec3 FindNearestPoint(const Collider::Solid& box, const glm::vec3& point) {
  glm::vec3 nearest = box.centre;
  for (int axis = 0; axis < 3; ++axis) {
    const float along = glm::dot(point - box.centre, box.axes[axis]);
    nearest += box.axes[axis] * glm::clamp(along, -box.extents[axis], box.extents[axis]);
  }
  return nearest;
}

}  // namespace

void Collider::Describe(TypeBuilder<Collider>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(Collider, isTrigger, bounciness, friction);
}

bool Collider::Solid::Touches(const Solid& other) const {
  if (radius > 0 || other.radius > 0) {
    // At least one of the two is a ball, because no collider has both a radius and extents.
    const Solid& ball = radius > 0 ? *this : other;
    const Solid& second = radius > 0 ? other : *this;
    return glm::distance(ball.centre, FindNearestPoint(second, ball.centre)) <=
           radius + other.radius;
  }
  // Separating axis theorem: two boxes don't touch if there is a gap between them along an axis of
  // either box, or along a cross product of two such axes.
  for (int axis = 0; axis < 3; ++axis) {
    if (IsSeparatingAxis(*this, other, axes[axis]) ||
        IsSeparatingAxis(*this, other, other.axes[axis])) {
      return false;
    }
    for (const glm::vec3& otherAxis : other.axes) {
      if (IsSeparatingAxis(*this, other, glm::cross(axes[axis], otherAxis))) {
        return false;
      }
    }
  }
  return true;
}

Collider::Surface Collider::Solid::FindSurface(const glm::vec3& point) const {
  const glm::vec3 outside = point - FindNearestPoint(*this, point);
  const float distance = glm::length(outside);
  constexpr float tiny = 1e-6f;
  if (distance > tiny) {
    return {distance - radius, outside / distance};
  }
  // The point is inside the box, where distances are negative. Look for the nearest face.
  Surface nearest{-std::numeric_limits<float>::infinity(), {}};
  for (int axis = 0; axis < 3; ++axis) {
    const float along = glm::dot(point - centre, axes[axis]);
    const float distanceToFace = std::abs(along) - extents[axis];
    if (distanceToFace > nearest.distance) {
      nearest = {distanceToFace, along < 0 ? -axes[axis] : axes[axis]};
    }
  }
  return {nearest.distance - radius, nearest.normal};
}

const Bounds& Collider::GetBounds() const {
  const Transform& transform = *GetTransform();
  const Shape shape = GetShape();
  const std::uint32_t version = transform.GetVersion();
  if (version != measuredVersion_ || shape != measuredShape_) {
    measuredVersion_ = version;
    measuredShape_ = shape;
    const glm::mat3 axes(transform.GetLocalToWorld());
    bounds_ = {transform.ToWorld(shape.centre),
               glm::abs(axes[0]) * shape.extents.x + glm::abs(axes[1]) * shape.extents.y +
                   glm::abs(axes[2]) * shape.extents.z + GetWorldRadius(shape.radius)};
  }
  return bounds_;
}

std::optional<Collider::Solid> Collider::GetSolid() const {
  const Transform& transform = *GetTransform();
  const Shape shape = GetShape();
  const bool isBall = shape.extents == glm::vec3(0);
  if (isBall) {
    const float radius = GetWorldRadius(shape.radius);
    if (radius <= 0) {
      return std::nullopt;
    }
    return Solid{
        transform.ToWorld(shape.centre), {rightAxis, upAxis, forwardAxis}, glm::vec3(0), radius};
  }
  const glm::mat3 sides(transform.GetLocalToWorld());
  Solid solid{transform.ToWorld(shape.centre), {}, shape.extents, 0};
  for (int axis = 0; axis < 3; ++axis) {
    const float scale = glm::length(sides[axis]);
    if (scale <= 0) {
      return std::nullopt;
    }
    solid.axes[axis] = sides[axis] / scale;
    solid.extents[axis] *= scale;
  }
  return solid;
}

float Collider::GetWorldRadius(float radius) const {
  const glm::mat3 axes(GetTransform()->GetLocalToWorld());
  return std::abs(radius) *
         std::max({glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2])});
}

void Collider::OnEnabled() {
  GetService<Physics>().Add(*this);
}

void Collider::OnDisabled() {
  GetService<Physics>().Remove(*this);
}

void BoxCollider::Describe(TypeBuilder<BoxCollider>& type) {
  type.Base<Collider>();
  ENGINE_MEMBERS(BoxCollider, centre, size);
}
ENGINE_REGISTER_TYPE(BoxCollider);

std::optional<Collider::Surface> BoxCollider::FindRayEntry(const Ray& ray) const {
  const glm::mat4& localToWorld = GetTransform()->GetLocalToWorld();
  // If the object's scale is 0 on an axis, the matrix has no inverse.
  if (std::abs(glm::determinant(glm::mat3(localToWorld))) < std::numeric_limits<float>::min()) {
    return std::nullopt;
  }
  const glm::mat4 worldToLocal = glm::inverse(localToWorld);
  // Don't normalise the direction. Its length makes up for the object's scale, so that `distance`
  // is in world units.
  const Ray localRay{glm::vec3(worldToLocal * glm::vec4(ray.origin, 1)),
                     glm::mat3(worldToLocal) * ray.direction};
  const Bounds box{centre, glm::abs(size) * 0.5f};
  const std::optional<float> distance = box.RayDistance(localRay);
  if (!distance || *distance <= 0) {
    return std::nullopt;
  }
  // Find the face through which the ray enters: the one that is closest to the entry point.
  const glm::vec3 outside = glm::abs(localRay.PointAt(*distance) - centre) - box.extents;
  int axis = outside.x > outside.y ? 0 : 1;
  axis = outside[axis] > outside.z ? axis : 2;
  const glm::vec3 normal = glm::normalize(glm::transpose(glm::mat3(worldToLocal))[axis]);
  // Of the two faces on this axis, the ray enters through the one that it moves against.
  return Surface{*distance, localRay.direction[axis] > 0 ? -normal : normal};
}

void SphereCollider::Describe(TypeBuilder<SphereCollider>& type) {
  type.Base<Collider>();
  ENGINE_MEMBERS(SphereCollider, centre, radius);
}
ENGINE_REGISTER_TYPE(SphereCollider);

std::optional<Collider::Surface> SphereCollider::FindRayEntry(const Ray& ray) const {
  const glm::vec3 toCentre = GetTransform()->ToWorld(centre) - ray.origin;
  const float worldRadius = GetWorldRadius(radius);
  // The point of the ray that is closest to the centre is halfway between entry and exit.
  const float distanceToMiddle = glm::dot(toCentre, ray.direction);
  const glm::vec3 middleToCentre = toCentre - ray.direction * distanceToMiddle;
  const float halfInsideSquared =
      worldRadius * worldRadius - glm::dot(middleToCentre, middleToCentre);
  if (worldRadius <= 0 || halfInsideSquared < 0) {
    return std::nullopt;
  }
  const float distance = distanceToMiddle - std::sqrt(halfInsideSquared);
  if (distance <= 0) {
    return std::nullopt;
  }
  return Surface{distance, glm::normalize(ray.direction * distance - toCentre)};
}

}  // namespace engine
