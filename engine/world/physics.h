#pragma once

#include <array>
#include <glm/vec3.hpp>
#include <limits>
#include <optional>
#include <vector>

#include "engine/base/ref.h"
#include "engine/maths/geometry.h"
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
  Physics();
  Physics(const Physics&) = delete;
  Physics& operator=(const Physics&) = delete;

  // The nearest collider of the layers that the ray runs into.
  std::optional<RaycastHit> Raycast(
      const Ray& ray, LayerMask layers = allLayers,
      float maximumDistance = std::numeric_limits<float>::infinity()) const;

  // Colliders on layers that do not meet raise no contact hooks for each other. All meet at first.
  void SetLayersMeet(int first, int second, bool meet);

  // Units per second, for each second.
  glm::vec3 gravity{0, -9.81f, 0};

  // Finds out which colliders have come together or parted and tells their objects' components.
  // Runs behind each fixed step. Colliders of one object never touch.
  void UpdateContacts();

 private:
  friend class Collider;

  struct Contact {
    Ref<Collider> first;
    Ref<Collider> second;
    bool isTrigger;
  };
  enum class Change { Enter, Exit };

  std::vector<Contact> FindContacts() const;
  static bool IsSame(const Contact& one, const Contact& other) {
    return one.first == other.first && one.second == other.second &&
           one.isTrigger == other.isTrigger;
  }
  static void Report(const Contact& contact, Change change);

  void Add(Collider& collider) { colliders_.push_back(&collider); }
  void Remove(Collider& collider) { std::erase(colliders_, &collider); }

  // Each takes itself out before it ends.
  std::vector<Collider*> colliders_;
  std::array<LayerMask, 32> meetingLayers_;
  std::vector<Contact> contacts_;
};

}  // namespace engine
