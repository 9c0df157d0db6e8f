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
#include "engine/world/rigid_body.h"

namespace engine {

class BodyMovement;

struct RaycastHit {
  glm::vec3 point{0};
  // A unit vector that points away from the collider.
  glm::vec3 normal{0};
  float distance = 0;
  Ref<Collider> collider;
};

// The physics of all colliders and rigid bodies that are active and enabled. Get it with
// GetService<Physics>(). Main thread only.
class Physics {
 public:
  Physics();
  Physics(const Physics&) = delete;
  Physics& operator=(const Physics&) = delete;

  // Returns the nearest collider on these layers that the ray hits.
  std::optional<RaycastHit> Raycast(
      const Ray& ray, LayerMask layers = allLayers,
      float maximumDistance = std::numeric_limits<float>::infinity()) const;

  // Sets whether objects on these two layers collide, which means that they stop each other and
  // that their contacts are reported. By default, all layers collide.
  void SetLayersCollide(int first, int second, bool collide);

  // In units per second squared.
  glm::vec3 gravity{0, -9.81f, 0};

  // Fills `found` with the colliders that stop objects on this layer and may overlap the bounds.
  void FindObstacles(const Bounds& bounds, int layer, std::vector<Collider*>& found) const;

  // Runs after each fixed step. Moves the rigid bodies, then calls hooks such as OnCollisionEnter
  // for colliders that have started or stopped touching. Ignores contacts between colliders on the
  // same object.
  void Step(float seconds);

 private:
  friend class Collider;
  friend class RigidBody;

  struct Contact {
    Ref<Collider> first;
    Ref<Collider> second;
    bool isTrigger;

    bool operator==(const Contact&) const = default;
  };
  enum class Change { Enter, Exit };

  // A collider in the current search for contacts.
  struct Candidate {
    explicit Candidate(Collider& candidate)
        : min(candidate.GetBounds().Min()),
          max(candidate.GetBounds().Max()),
          collider(&candidate) {}

    // Compare the heights last, because most objects stand on the same ground, so their heights
    // nearly always overlap.
    bool Overlaps(const Candidate& other) const {
      return min.x <= other.max.x && other.min.x <= max.x && min.z <= other.max.z &&
             other.min.z <= max.z && min.y <= other.max.y && other.min.y <= max.y;
    }

    glm::vec3 min;
    glm::vec3 max;
    Collider* collider;
  };

  LayerMask GetCollidingLayers(int layer) const;
  void UpdateContacts(const BodyMovement& movement);
  void FindContacts();
  void FindCandidates();
  void FindContactsOf(std::size_t index);
  void AddContact(Collider& first, Collider& second);
  // Tells the objects of both colliders.
  static void Report(const Contact& contact, Change change);
  static void CallContactHook(const Ref<Collider>& listener, const Ref<Collider>& other,
                              bool isTrigger, Change change);

  void Add(Collider& collider) { colliders_.push_back(&collider); }
  void Remove(Collider& collider) { std::erase(colliders_, &collider); }

  void Add(RigidBody& body) { bodies_.push_back(&body); }
  void Remove(RigidBody& body) { std::erase(bodies_, &body); }

  // Colliders and bodies remove themselves in OnDisabled, so these pointers are always valid.
  std::vector<Collider*> colliders_;
  std::vector<RigidBody*> bodies_;
  std::array<LayerMask, 32> collidingLayers_;
  std::vector<Contact> contacts_;
  // Temporary data for FindContacts. Only a member so that its memory can be reused.
  std::vector<Candidate> candidates_;
  // How many of the candidates are on objects with hooks such as OnCollisionEnter. These come first
  // in `candidates_`.
  std::size_t listenerCount_ = 0;
};

}  // namespace engine
