#include "engine/world/collider.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/base/services.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "engine/world/physics.h"

namespace engine {

void Collider::OnEnabled() {
  GetService<Physics>().Add(*this);
}

void Collider::OnDisabled() {
  GetService<Physics>().Remove(*this);
}

void BoxCollider::Describe(TypeBuilder<BoxCollider>& type) {
  type.Base<Collider>();
  type.Member("centre", &BoxCollider::centre);
  type.Member("size", &BoxCollider::size);
}
ENGINE_REGISTER_TYPE(BoxCollider);

Bounds BoxCollider::GetBounds() const {
  const Transform& transform = *GetTransform();
  const glm::mat3 axes(transform.GetLocalToWorld());
  const glm::vec3 half = glm::abs(size) * 0.5f;
  return {transform.ToWorld(centre),
          glm::abs(axes[0]) * half.x + glm::abs(axes[1]) * half.y + glm::abs(axes[2]) * half.z};
}

std::optional<Collider::Surface> BoxCollider::FindEntry(const Ray& ray) const {
  const glm::mat4& localToWorld = GetTransform()->GetLocalToWorld();
  if (std::abs(glm::determinant(glm::mat3(localToWorld))) < std::numeric_limits<float>::min()) {
    return std::nullopt;
  }
  const glm::mat4 worldToLocal = glm::inverse(localToWorld);
  // The direction keeps the scale, and so distances along it are those of the world.
  const Ray localRay{glm::vec3(worldToLocal * glm::vec4(ray.origin, 1)),
                     glm::mat3(worldToLocal) * ray.direction};
  const Bounds box{centre, glm::abs(size) * 0.5f};
  const std::optional<float> distance = box.RayDistance(localRay);
  if (!distance || *distance <= 0) {
    return std::nullopt;
  }
  // The face on which the point lies is the one that it is least far inside of.
  const glm::vec3 outside = glm::abs(localRay.PointAt(*distance) - centre) - box.extents;
  int axis = outside.x > outside.y ? 0 : 1;
  axis = outside[axis] > outside.z ? axis : 2;
  const glm::vec3 normal = glm::normalize(glm::transpose(glm::mat3(worldToLocal))[axis]);
  return Surface{*distance, localRay.direction[axis] > 0 ? -normal : normal};
}

void SphereCollider::Describe(TypeBuilder<SphereCollider>& type) {
  type.Base<Collider>();
  type.Member("centre", &SphereCollider::centre);
  type.Member("radius", &SphereCollider::radius);
}
ENGINE_REGISTER_TYPE(SphereCollider);

Bounds SphereCollider::GetBounds() const {
  return {GetTransform()->ToWorld(centre), glm::vec3(GetWorldRadius())};
}

std::optional<Collider::Surface> SphereCollider::FindEntry(const Ray& ray) const {
  const glm::vec3 toCentre = GetTransform()->ToWorld(centre) - ray.origin;
  const float worldRadius = GetWorldRadius();
  const float along = glm::dot(toCentre, ray.direction);
  const glm::vec3 aside = toCentre - ray.direction * along;
  const float remaining = worldRadius * worldRadius - glm::dot(aside, aside);
  if (worldRadius <= 0 || remaining < 0) {
    return std::nullopt;
  }
  const float distance = along - std::sqrt(remaining);
  if (distance <= 0) {
    return std::nullopt;
  }
  return Surface{distance, glm::normalize(ray.direction * distance - toCentre)};
}

float SphereCollider::GetWorldRadius() const {
  const glm::mat3 axes(GetTransform()->GetLocalToWorld());
  return std::abs(radius) *
         std::max({glm::length(axes[0]), glm::length(axes[1]), glm::length(axes[2])});
}

}  // namespace engine
