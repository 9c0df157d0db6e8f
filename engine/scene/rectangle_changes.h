#pragma once

#include <vector>

#include "engine/base/ref.h"

namespace engine {

class SceneObject;

// Delays the OnRectTransformChanged hooks until all rectangles in the tree of scene objects are up
// to date. A service.
class RectangleChanges {
 public:
  // While a scope exists, OnRectTransformChanged is not called. The delayed calls follow when the
  // outermost scope ends.
  class Scope {
   public:
    Scope();
    ~Scope();
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;

    void Add(const SceneObject& object) const;

   private:
    RectangleChanges& changes_;
  };

 private:
  void CallHooks();

  int depth_ = 0;
  std::vector<Ref<const SceneObject>> objects_;
};

}  // namespace engine
