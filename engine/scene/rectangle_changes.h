#pragma once

#include <vector>

#include "engine/base/ref.h"

namespace engine {

class SceneObject;

// Holds back the hooks that tell of changed rectangles until the tree and all rectangles in it
// agree again. A service.
class RectangleChanges {
 public:
  // The hooks run when the outermost scope ends.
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
