#pragma once

#include <unordered_map>

#include "engine/display/mesh_batches.h"
#include "engine/world/renderer.h"

namespace engine {

// Tells which things before a camera have not changed for a while, so that they can be drawn once
// for many pictures.
class StillThings {
 public:
  // Between Begin and End come all things that matter for a picture.
  void Begin();
  // Whether the thing stands still.
  bool Add(const MeshRenderer& owner, const MeshCopy& copy);
  void End();

  // Rises whenever it is no longer the same things that stand still.
  int GetVersion() const { return version_; }

 private:
  struct Thing {
    MeshCopy copy;
    // Since it last changed.
    int stillPictures = 0;
    bool hasChanged = false;
    int lastPicture = 0;
  };

  static bool IsStill(const Thing& thing);

  // By their owners, which are only compared.
  std::unordered_map<const MeshRenderer*, Thing> things_;
  std::size_t count_ = 0;
  int picture_ = 0;
  int version_ = 0;
};

}  // namespace engine
