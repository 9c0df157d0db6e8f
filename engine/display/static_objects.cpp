#include "engine/display/static_objects.h"

namespace engine {

void StaticObjects::Begin() {
  ++picture_;
  count_ = 0;
}

bool StaticObjects::Add(const MeshRenderer& owner, const MeshCopy& copy) {
  const auto [entry, isNew] = things_.try_emplace(&owner);
  Thing& thing = entry->second;
  const bool wasStill = IsStatic(thing);
  if (!isNew && thing.copy == copy) {
    ++thing.unchangedPictures;
  } else {
    thing = {copy, 0, !isNew};
  }
  thing.lastPicture = picture_;
  ++count_;
  version_ += IsStatic(thing) != wasStill ? 1 : 0;
  return IsStatic(thing);
}

void StaticObjects::End() {
  if (count_ == things_.size()) {
    return;
  }
  std::erase_if(things_, [this](const auto& entry) {
    const bool isGone = entry.second.lastPicture != picture_;
    version_ += isGone && IsStatic(entry.second) ? 1 : 0;
    return isGone;
  });
}

bool StaticObjects::IsStatic(const Thing& thing) {
  // A mesh that has changed before will probably change again, so wait much longer before treating
  // it as static.
  return thing.unchangedPictures >= (thing.hasChanged ? 600 : 2);
}

}  // namespace engine
