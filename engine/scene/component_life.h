#pragma once

#include <vector>

#include "engine/scene/component.h"

namespace engine {

// Calls the hooks OnCreated, OnEnabled, OnDisabled and OnDestroyed when they are due. Only for the
// code that creates, moves, enables or destroys scene objects and components.
class ComponentLife {
 public:
  // Runs the hooks that are due on the object and its descendants: OnCreated and OnEnabled, or
  // OnDisabled. All OnCreated hooks run before the first OnEnabled hook, so that by then all
  // components of the tree are ready for each other.
  static void Refresh(const SceneObject& root);

  // Runs the hooks that are due on a single component.
  static void Refresh(Component& component);

  // Runs the last hooks of a component that is being destroyed.
  static void End(Component& component);

 private:
  static void Create(Component& component);
  static void UpdateHooks(SceneObject& object);
  static void UpdateActive(Component& component);
};

}  // namespace engine
