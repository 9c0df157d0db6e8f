#include "engine/world/physics.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/hook_calls.h"
#include "engine/scene/scene_object.h"

namespace engine {

Physics::Physics() {
  meetingLayers_.fill(allLayers);
  GetService<FrameSteps>().Add(FrameStep::Contacts, [this] { UpdateContacts(); });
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

void Physics::UpdateContacts() {
  const std::vector<Contact> previous = std::exchange(contacts_, FindContacts());
  // The hooks may come back here, and change the colliders.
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

std::vector<Physics::Contact> Physics::FindContacts() const {
  std::vector<Contact> contacts;
  std::vector<bool> hears(colliders_.size());
  bool anyHears = false;
  for (std::size_t index = 0; index < colliders_.size(); ++index) {
    hears[index] = HasHook(*colliders_[index]->GetSceneObject(), Component::ContactHook);
    anyHears = anyHears || hears[index];
  }
  if (!anyHears) {
    return contacts;
  }
  std::vector<Bounds> bounds;
  bounds.reserve(colliders_.size());
  for (const Collider* collider : colliders_) {
    bounds.push_back(collider->GetBounds());
  }
  for (std::size_t index = 0; index < colliders_.size(); ++index) {
    if (!hears[index]) {
      continue;
    }
    Collider& collider = *colliders_[index];
    const std::optional<Collider::Solid> solid = collider.GetSolid();
    const std::size_t layer = static_cast<std::size_t>(collider.GetSceneObject()->GetLayer());
    if (!solid || layer >= meetingLayers_.size()) {
      continue;
    }
    for (std::size_t other = 0; other < colliders_.size(); ++other) {
      // A pair that both hear of is found from its first.
      if ((hears[other] && other <= index) || !bounds[index].Overlaps(bounds[other])) {
        continue;
      }
      Collider& met = *colliders_[other];
      if (met.GetSceneObject() == collider.GetSceneObject() ||
          !HasLayer(meetingLayers_[layer], met.GetSceneObject()->GetLayer())) {
        continue;
      }
      const std::optional<Collider::Solid> metSolid = met.GetSolid();
      if (metSolid && solid->Touches(*metSolid)) {
        // Always in the same order, so that the pair is known again.
        const bool inOrder = collider.GetInstanceId() < met.GetInstanceId();
        contacts.push_back({inOrder ? &collider : &met, inOrder ? &met : &collider,
                            collider.isTrigger || met.isTrigger});
      }
    }
  }
  return contacts;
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
