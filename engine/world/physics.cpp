#include "engine/world/physics.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/hook_calls.h"
#include "engine/scene/scene_object.h"
#include "engine/world/body_movement.h"

namespace engine {

Physics::Physics() {
  collidingLayers_.fill(allLayers);
  FrameSteps& steps = GetService<FrameSteps>();
  steps.Add(FrameStep::Contacts, [this] { Step(GetService<FrameTime>().deltaTime); });
  steps.Add(FrameStep::Bodies, [this] {
    for (RigidBody* const body : bodies_) {
      body->Interpolate(GetService<FrameTime>().fixedStepProgress);
    }
  });
}

void Physics::SetLayersCollide(int first, int second, bool collide) {
  const int count = static_cast<int>(collidingLayers_.size());
  if (first < 0 || first >= count || second < 0 || second >= count) {
    throw ArgumentOutOfRangeError("A layer must be from 0 to 31.");
  }
  for (const auto& [layer, other] : {std::pair(first, second), std::pair(second, first)}) {
    const LayerMask bit = LayerMask(1) << other;
    collidingLayers_[layer] =
        collide ? collidingLayers_[layer] | bit : collidingLayers_[layer] & ~bit;
  }
}

LayerMask Physics::GetCollidingLayers(int layer) const {
  const std::size_t index = static_cast<std::size_t>(layer);
  return index < collidingLayers_.size() ? collidingLayers_[index] : 0;
}

void Physics::FindObstacles(const Bounds& bounds, int layer, std::vector<Collider*>& found) const {
  found.clear();
  const LayerMask collidingLayers = GetCollidingLayers(layer);
  for (Collider* const collider : colliders_) {
    if (!collider->isTrigger && HasLayer(collidingLayers, collider->GetSceneObject()->GetLayer()) &&
        collider->GetBounds().Overlaps(bounds)) {
      found.push_back(collider);
    }
  }
}

void Physics::Step(float seconds) {
  for (RigidBody* const body : bodies_) {
    body->MoveToRealPosition();
  }
  BodyMovement movement(*this, seconds);
  for (RigidBody* const body : bodies_) {
    if (!body->IsKinematic()) {
      movement.Move(*body);
    }
  }
  UpdateContacts(movement);
}

void Physics::UpdateContacts(const BodyMovement& movement) {
  const std::vector<Contact> previous = std::exchange(contacts_, {});
  FindContacts();
  // Add the contacts of bodies that touched something during the step but have already bounced off.
  for (const auto& [own, other] : movement.GetContacts()) {
    AddContact(*own, *other);
  }
  // Use a copy, because `contacts_` changes if a hook such as OnCollisionEnter calls Step.
  const std::vector<Contact> present = contacts_;
  const auto reportMissing = [](const std::vector<Contact>& from, const std::vector<Contact>& in,
                                Change change) {
    for (const Contact& contact : from) {
      if (std::none_of(in.begin(), in.end(),
                       [&contact](const Contact& other) { return IsSame(contact, other); })) {
        Report(contact, change);
      }
    }
  };
  reportMissing(previous, present, Change::Exit);
  reportMissing(present, previous, Change::Enter);
}

void Physics::FindContacts() {
  FindCandidates();
  for (std::size_t index = 0; index < listenerCount_; ++index) {
    FindContactsOf(index);
  }
}

void Physics::FindCandidates() {
  candidates_.clear();
  LayerMask relevantLayers = 0;
  for (Collider* const collider : colliders_) {
    const SceneObject& object = *collider->GetSceneObject();
    if (object.HasHook(Component::ContactHook)) {
      candidates_.emplace_back(*collider);
      relevantLayers |= GetCollidingLayers(object.GetLayer());
    }
  }
  listenerCount_ = candidates_.size();
  if (relevantLayers == 0) {
    return;
  }
  for (Collider* const collider : colliders_) {
    const SceneObject& object = *collider->GetSceneObject();
    if (HasLayer(relevantLayers, object.GetLayer()) && !object.HasHook(Component::ContactHook)) {
      candidates_.emplace_back(*collider);
    }
  }
}

void Physics::FindContactsOf(std::size_t index) {
  const Candidate candidate = candidates_[index];
  Collider& collider = *candidate.collider;
  const LayerMask collidingLayers = GetCollidingLayers(collider.GetSceneObject()->GetLayer());
  std::optional<Collider::Solid> solid;
  // Only check the candidates after this one, so that no pair is found twice.
  for (std::size_t other = index + 1; other < candidates_.size(); ++other) {
    if (!candidate.Overlaps(candidates_[other])) {
      continue;
    }
    Collider& otherCollider = *candidates_[other].collider;
    if (otherCollider.GetSceneObject() == collider.GetSceneObject() ||
        !HasLayer(collidingLayers, otherCollider.GetSceneObject()->GetLayer())) {
      continue;
    }
    if (!solid) {
      solid = collider.GetSolid();
    }
    const std::optional<Collider::Solid> otherSolid = otherCollider.GetSolid();
    if (solid && otherSolid && solid->Touches(*otherSolid)) {
      AddContact(collider, otherCollider);
    }
  }
}

void Physics::AddContact(Collider& first, Collider& second) {
  // Always use the same order, so that IsSame recognises the pair in the next step.
  const bool inOrder = first.GetInstanceId() < second.GetInstanceId();
  const Contact contact{inOrder ? &first : &second, inOrder ? &second : &first,
                        first.isTrigger || second.isTrigger};
  if (std::none_of(contacts_.begin(), contacts_.end(),
                   [&contact](const Contact& known) { return IsSame(contact, known); })) {
    contacts_.push_back(contact);
  }
}

void Physics::Report(const Contact& contact, Change change) {
  const auto notify = [&](const Ref<Collider>& listener, const Ref<Collider>& other) {
    if (!listener) {
      return;
    }
    CallHook(*listener->GetSceneObject(), Component::ContactHook, [&](Component& component) {
      if (contact.isTrigger) {
        change == Change::Enter ? component.OnTriggerEnter(other) : component.OnTriggerExit(other);
      } else {
        change == Change::Enter ? component.OnCollisionEnter({other})
                                : component.OnCollisionExit({other});
      }
    });
  };
  notify(contact.first, contact.second);
  notify(contact.second, contact.first);
}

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
    const std::optional<Collider::Surface> entry = collider->FindRayEntry(ray);
    if (entry && entry->distance <= limit && (!nearest || entry->distance < limit)) {
      limit = entry->distance;
      nearest = {ray.PointAt(limit), entry->normal, limit, Ref<Collider>(collider)};
    }
  }
  return nearest;
}

}  // namespace engine
