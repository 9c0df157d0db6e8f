/*
 * Moves rigid bodies in fixed steps, tells objects when their colliders start or stop touching,
 * and answers ray and obstacle queries. The constructor hooks the work into the frame: `Step` runs
 * in the contacts stage, and bodies are interpolated in a separate one. A step first moves the
 * bodies, then builds a new contact list and compares it with the last one, so hooks are called
 * only for differences. Movement, contact search and obstacle queries share one table of layer
 * masks, which has to stay symmetric.
 */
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

// Both callbacks capture `this`, so the object has to stay at the same address for as long as they
// can run.
Physics::Physics() {
  collidingLayers_.fill(allLayers);
  FrameSteps& steps = GetService<FrameSteps>();
  // Runs after each fixed step, so `deltaTime` is the length of that step.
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
  // For layers 3 and 5, entry 3 changes bit 5 and entry 5 changes bit 3. Both must change, because
  // FindContactsOf looks up only the mask of the first collider of a pair.
  const LayerMask firstBit = LayerMask(1) << first;
  const LayerMask secondBit = LayerMask(1) << second;
  if (collide) {
    collidingLayers_[first] |= secondBit;
    collidingLayers_[second] |= firstBit;
  } else {
    collidingLayers_[first] &= ~secondBit;
    collidingLayers_[second] &= ~firstBit;
  }
}

LayerMask Physics::GetCollidingLayers(int layer) const {
  // A negative layer becomes a huge unsigned number, so the single comparison below rejects it as
  // well. Such a layer collides with nothing.
  const std::size_t index = static_cast<std::size_t>(layer);
  return index < collidingLayers_.size() ? collidingLayers_[index] : 0;
}

void Physics::FindObstacles(const Bounds& bounds, int layer, std::vector<Collider*>& found) const {
  // The result replaces what the vector held. Only layers and bounds are compared, so it can
  // include colliders of the very object that asks.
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
  // Do this for all bodies before any of them moves, because they collide with each other.
  for (RigidBody* const body : bodies_) {
    body->MoveToRealPosition();
  }
  // Collects the contacts made while bodies move, so it has to live until UpdateContacts has read
  // them. Kinematic bodies are not moved here, but their colliders still take part in the contact
  // search.
  BodyMovement movement(*this, seconds);
  for (RigidBody* const body : bodies_) {
    if (!body->IsKinematic()) {
      movement.Move(*body);
    }
  }
  UpdateContacts(movement);
}

void Physics::UpdateContacts(const BodyMovement& movement) {
  // Leaves `contacts_` empty, so that AddContact looks for duplicates within this step only. If
  // the last step had contacts A and B and this one has B and C, A gets an exit, C gets an enter
  // and B gets no call.
  const std::vector<Contact> previous = std::exchange(contacts_, {});
  FindContacts();
  // Add the contacts of bodies that touched something during the step but have already bounced off.
  for (const auto& [own, other] : movement.GetContacts()) {
    AddContact(*own, *other);
  }
  // Use a copy, because `contacts_` changes if a hook such as OnCollisionEnter calls Step.
  const std::vector<Contact> present = contacts_;
  for (const Contact& contact : previous) {
    if (std::ranges::find(present, contact) == present.end()) {
      Report(contact, Change::Exit);
    }
  }
  for (const Contact& contact : present) {
    if (std::ranges::find(previous, contact) == previous.end()) {
      Report(contact, Change::Enter);
    }
  }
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
  // Zero means that there are no listeners or that their layers collide with nothing, so no
  // further candidate could form a pair.
  if (relevantLayers == 0) {
    return;
  }
  // Other colliders only matter if a listener can touch them.
  for (Collider* const collider : colliders_) {
    const SceneObject& object = *collider->GetSceneObject();
    if (HasLayer(relevantLayers, object.GetLayer()) && !object.HasHook(Component::ContactHook)) {
      candidates_.emplace_back(*collider);
    }
  }
}

// Called for listeners only. With listeners at 0 and 1 and others at 2 to 4, index 0 is compared
// with 1 to 4 and index 1 with 2 to 4. Pairs without a listener are never tested, as nobody would
// be told.
void Physics::FindContactsOf(std::size_t index) {
  const Candidate candidate = candidates_[index];
  Collider& collider = *candidate.collider;
  const LayerMask collidingLayers = GetCollidingLayers(collider.GetSceneObject()->GetLayer());
  // Only calculated when it is needed, because few candidates overlap.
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

// Instance ids 7 and 4 are stored as 4, 7 whichever way round they are passed. `isTrigger` is part
// of the comparison too: if it changes while two colliders touch, the old kind of contact ends and
// the new kind begins.
void Physics::AddContact(Collider& first, Collider& second) {
  // Always use the same order, so that the contact equals the one of the last step.
  const bool inOrder = first.GetInstanceId() < second.GetInstanceId();
  const Contact contact{inOrder ? &first : &second, inOrder ? &second : &first,
                        first.isTrigger || second.isTrigger};
  if (std::ranges::find(contacts_, contact) == contacts_.end()) {
    contacts_.push_back(contact);
  }
}

void Physics::Report(const Contact& contact, Change change) {
  CallContactHook(contact.first, contact.second, contact.isTrigger, change);
  CallContactHook(contact.second, contact.first, contact.isTrigger, change);
}

void Physics::CallContactHook(const Ref<Collider>& listener, const Ref<Collider>& other,
                              bool isTrigger, Change change) {
  // A contact from the previous step may name a collider that no longer exists, and the first hook
  // of a report can affect the second listener. `other` is not checked here.
  if (!listener) {
    return;
  }
  const bool isEnter = change == Change::Enter;
  CallHook(*listener->GetSceneObject(), Component::ContactHook, [&](Component& component) {
    if (isTrigger && isEnter) {
      component.OnTriggerEnter(other);
    } else if (isTrigger) {
      component.OnTriggerExit(other);
    } else if (isEnter) {
      component.OnCollisionEnter({other});
    } else {
      component.OnCollisionExit({other});
    }
  });
}

std::optional<RaycastHit> Physics::Raycast(const Ray& ray, LayerMask layers,
                                           float maximumDistance) const {
  std::optional<RaycastHit> nearest;
  for (Collider* const collider : colliders_) {
    if (!HasLayer(layers, collider->GetSceneObject()->GetLayer())) {
      continue;
    }
    // The limit shrinks with each nearer hit. With a maximum of 10 and a hit at 6, a collider
    // whose bounds start at 7 is skipped without the exact test. A first hit at exactly the
    // maximum distance still counts.
    const float limit = nearest ? nearest->distance : maximumDistance;
    // Check the bounds first, because that is faster.
    const std::optional<float> boundsDistance = collider->GetBounds().RayDistance(ray);
    if (!boundsDistance || *boundsDistance > limit) {
      continue;
    }
    const std::optional<Collider::Surface> entry = collider->FindRayEntry(ray);
    // Of two colliders at the same distance, the first one counts.
    if (entry && entry->distance <= limit && (!nearest || entry->distance < limit)) {
      nearest = {ray.PointAt(entry->distance), entry->normal, entry->distance,
                 Ref<Collider>(collider)};
    }
  }
  return nearest;
}

}  // namespace engine
