#pragma once

#include <unordered_map>

#include "engine/display/mesh_batches.h"
#include "engine/world/renderer.h"

namespace engine {

// Finds the meshes in a camera's view that haven't changed for a while, so that they can be drawn
// once and then reused in many frames.
class StaticObjects {
 public:
  // For each frame, call Begin, then Add for each mesh that is seen or casts a shadow, then End.
  void Begin();
  // Returns whether the mesh is static: it hasn't changed for a while.
  bool Add(const MeshRenderer& owner, const MeshCopy& copy);
  void End();

  // Increases whenever the set of static meshes changes.
  int GetVersion() const { return version_; }

 private:
  struct Thing {
    MeshCopy copy;
    // How many frames have been drawn since the mesh last changed.
    int unchangedPictures = 0;
    bool hasChanged = false;
    // The value of `picture_` when the mesh was last added.
    int lastPicture = 0;
  };

  static bool IsStatic(const Thing& thing);

  // The keys are only compared, never dereferenced, because a renderer may already be destroyed.
  std::unordered_map<const MeshRenderer*, Thing> things_;
  // How many meshes have been added in this frame.
  std::size_t count_ = 0;
  // The number of the current frame.
  int picture_ = 0;
  int version_ = 0;
};

}  // namespace engine
