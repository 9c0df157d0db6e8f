/*
 * Counts for how many pictures in a row each renderer has been added with an equal copy. Begin
 * opens a picture, Add compares and counts, and End drops the renderers that were not added since
 * Begin.
 */
#include "engine/display/still_things.h"

namespace engine {

void StillThings::Begin() {
  ++picture_;
  count_ = 0;
}

bool StillThings::Add(const MeshRenderer& owner, const MeshCopy& copy) {
  const auto [entry, isNew] = things_.try_emplace(&owner);
  Thing& thing = entry->second;
  const bool wasStill = IsStill(thing);
  if (!isNew && thing.copy == copy) {
    // An unchanged new thing reaches 0, 1 and 2 in its first three pictures, so it stands still
    // from the third.
    ++thing.stillPictures;
  } else {
    thing = {copy, 0, !isNew};
  }
  thing.lastPicture = picture_;
  ++count_;
  version_ += IsStill(thing) != wasStill ? 1 : 0;
  return IsStill(thing);
}

void StillThings::End() {
  // Equal counts mean that nothing is gone, provided that each owner is added at most once per
  // picture.
  if (count_ == things_.size()) {
    return;
  }
  std::erase_if(things_, [this](const auto& entry) {
    const bool isGone = entry.second.lastPicture != picture_;
    version_ += isGone && IsStill(entry.second) ? 1 : 0;
    return isGone;
  });
}

bool StillThings::IsStill(const Thing& thing) {
  // Wait much longer if the thing has changed before, because it will probably change again.
  return thing.stillPictures >= (thing.hasChanged ? 600 : 2);
}

}  // namespace engine
