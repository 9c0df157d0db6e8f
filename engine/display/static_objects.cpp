/*
 * Compares each mesh's copy with the one it was last added with, and raises the version when a
 * mesh becomes static, stops being static or disappears while static.
 */
#include "engine/display/static_objects.h"

namespace engine {

void StaticObjects::Begin() {
  ++picture_;
  count_ = 0;
}

bool StaticObjects::Add(const MeshRenderer& owner, const MeshCopy& copy) {
  const auto [entry, isNew] = things_.try_emplace(&owner);
  Thing& thing = entry->second;
  const bool wasStatic = IsStatic(thing);
  if (isNew) {
    thing.copy = copy;
  } else if (thing.copy == copy) {
    ++thing.unchangedPictures;
  } else {
    thing.copy = copy;
    thing.unchangedPictures = 0;
    thing.hasChanged = true;
  }
  thing.lastPicture = picture_;
  ++count_;
  const bool isStatic = IsStatic(thing);
  if (isStatic != wasStatic) {
    ++version_;
  }
  return isStatic;
}

void StaticObjects::End() {
  // Equal numbers mean that nothing is gone only if each owner is added at most once per frame.
  const bool areAllStillThere = count_ == things_.size();
  if (areAllStillThere) {
    return;
  }
  std::erase_if(things_, [this](const auto& entry) {
    const Thing& thing = entry.second;
    const bool isGone = thing.lastPicture != picture_;
    if (isGone && IsStatic(thing)) {
      ++version_;
    }
    return isGone;
  });
}

bool StaticObjects::IsStatic(const Thing& thing) {
  // A mesh that has changed before will probably change again, so wait much longer before treating
  // it as static.
  const int neededPictures = thing.hasChanged ? 600 : 2;
  // A new mesh starts at 0, so its third Add with an equal copy makes it static.
  return thing.unchangedPictures >= neededPictures;
}

}  // namespace engine
