#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace engine {

// Takes components through their lives: decides which hooks are due and runs them. A service of the
// scene objects; nobody else calls it.
class ComponentLife {
 public:
  // Runs the created and enabled hooks that are due on the object and all below it, or the disabled
  // hooks. Every created hook runs before the first enabled one, so that the parts of a tree find
  // each other ready.
  static void Refresh(const SceneObject& root);

  // The same for one component.
  static void Refresh(Component& component);

  // The last hooks, on a component that is being destroyed.
  static void End(Component& component);

 private:
  static void Create(Component& component);
  static void FindHooks(SceneObject& object);
  static void UpdateEffect(Component& component);
};

}  // namespace engine
