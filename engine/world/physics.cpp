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
  meetingLayers_.fill(allLayers);
  FrameSteps& steps = GetService<FrameSteps>();
  steps.Add(FrameStep::Contacts, [this] { Step(GetService<FrameTime>().deltaTime); });
  steps.Add(FrameStep::Bodies, [this] {
    for (RigidBody* const body : bodies_) {
      body->ShowBetweenSteps(GetService<FrameTime>().betweenFixedSteps);
    }
  });
}

void Physics::SetLayersMeet(int first, int second, bool meet) {
  const int count = static_cast<int>(meetingLayers_.size());
  if (first < 0 || first >= count || second < 0 || second >= count) {
    throw ArgumentOutOfRangeError("There are only the layers 0 to 31.");
  }
  for (const auto& [layer, other] : {std::pair(first, second), std::pair(second, first)}) {
    const LayerMask bit = LayerMask(1) << other;
    meetingLayers_[layer] = meet ? meetingLayers_[layer] | bit : meetingLayers_[layer] & ~bit;
  }
}

LayerMask Physics::GetMeetingLayers(int layer) const {
  const std::size_t index = static_cast<std::size_t>(layer);
  return index < meetingLayers_.size() ? meetingLayers_[index] : 0;
}

void Physics::FindSolid(const Bounds& bounds, int layer, std::vector<Collider*>& found) const {
  found.clear();
  const LayerMask meeting = GetMeetingLayers(layer);
  for (Collider* const collider : colliders_) {
    if (!collider->isTrigger && HasLayer(meeting, collider->GetSceneObject()->GetLayer()) &&
        collider->GetBounds().Overlaps(bounds)) {
      found.push_back(collider);
    }
  }
}

void Physics::Step(float seconds) {
  for (RigidBody* const body : bodies_) {
    body->CatchUp();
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
  // Add the contacts of bodies that have already bounced off again during the step.
  for (const auto& [own, other] : movement.GetMeetings()) {
    AddContact(*own, *other);
  }
  // Use a copy, because the hooks may change the colliders and call this again.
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
  for (std::size_t index = 0; index < hearingCount_; ++index) {
    FindContactsOf(index);
  }
}

void Physics::FindCandidates() {
  candidates_.clear();
  LayerMask heardLayers = 0;
  for (Collider* const collider : colliders_) {
    const SceneObject& object = *collider->GetSceneObject();
    if (object.HasHook(Component::ContactHook)) {
      candidates_.emplace_back(*collider);
      heardLayers |= GetMeetingLayers(object.GetLayer());
    }
  }
  hearingCount_ = candidates_.size();
  if (heardLayers == 0) {
    return;
  }
  for (Collider* const collider : colliders_) {
    const SceneObject& object = *collider->GetSceneObject();
    if (HasLayer(heardLayers, object.GetLayer()) && !object.HasHook(Component::ContactHook)) {
      candidates_.emplace_back(*collider);
    }
  }
}

void Physics::FindContactsOf(std::size_t index) {
  const Candidate hearing = candidates_[index];
  Collider& collider = *hearing.collider;
  const LayerMask meeting = GetMeetingLayers(collider.GetSceneObject()->GetLayer());
  std::optional<Collider::Solid> solid;
  // Only check the candidates after this one, so that no pair is found twice.
  for (std::size_t other = index + 1; other < candidates_.size(); ++other) {
    if (!hearing.Overlaps(candidates_[other])) {
      continue;
    }
    Collider& met = *candidates_[other].collider;
    if (met.GetSceneObject() == collider.GetSceneObject() ||
        !HasLayer(meeting, met.GetSceneObject()->GetLayer())) {
      continue;
    }
    if (!solid) {
      solid = collider.GetSolid();
    }
    const std::optional<Collider::Solid> metSolid = met.GetSolid();
    if (solid && metSolid && solid->Touches(*metSolid)) {
      AddContact(collider, met);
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
  const auto tell = [&](const Ref<Collider>& listener, const Ref<Collider>& other) {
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
  tell(contact.first, contact.second);
  tell(contact.second, contact.first);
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
    const std::optional<Collider::Surface> entry = collider->FindEntry(ray);
    if (entry && entry->distance <= limit && (!nearest || entry->distance < limit)) {
      limit = entry->distance;
      nearest = {ray.PointAt(limit), entry->normal, limit, Ref<Collider>(collider)};
    }
  }
  return nearest;
}

}  // namespace engine
