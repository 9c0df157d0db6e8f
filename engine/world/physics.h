#pragma once

#include <glm/vec3.hpp>
#include <limits>
#include <optional>
#include <vector>

#include "engine/maths/geometry.h"
#include "engine/object/ref.h"
#include "engine/scene/layer_mask.h"
#include "engine/world/collider.h"

namespace engine {

struct RaycastHit {
  glm::vec3 point{0};
  // Of length 1, away from the collider.
  glm::vec3 normal{0};
  float distance = 0;
  Ref<Collider> collider;
};

// The solid world: all colliders that are active and enabled. A service; main thread only.
class Physics {
 public:
  // The nearest collider of the layers that the ray runs into.
  std::optional<RaycastHit> Raycast(
      const Ray& ray, LayerMask layers = allLayers,
      float maximumDistance = std::numeric_limits<float>::infinity()) const;

 private:
  friend class Collider;

  void Add(Collider& collider) { colliders_.push_back(&collider); }
  void Remove(Collider& collider) { std::erase(colliders_, &collider); }

  // Each takes itself out before it ends.
  std::vector<Collider*> colliders_;
};

}  // namespace engine
