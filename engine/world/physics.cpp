#include "engine/world/physics.h"

#include "engine/scene/scene_object.h"

namespace engine {

std::optional<RaycastHit> Physics::Raycast(const Ray& ray, LayerMask layers,
                                           float maximumDistance) const {
  std::optional<RaycastHit> nearest;
  float limit = maximumDistance;
  for (Collider* collider : colliders_) {
    if (!HasLayer(layers, collider->GetSceneObject()->GetLayer())) {
      continue;
    }
    const std::optional<float> reached = collider->GetBounds().RayDistance(ray);
    if (!reached || *reached > limit) {
      continue;
    }
    const std::optional<Collider::Surface> entry = collider->FindEntry(ray);
    if (entry && entry->distance <= limit && (!nearest || entry->distance < limit)) {
      limit = entry->distance;
      nearest = {ray.PointAt(limit), entry->normal, limit, Ref<Collider>(collider)};
    }
  }
  return nearest;
}

}  // namespace engine
