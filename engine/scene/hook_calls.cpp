/*
 * Collects references to the components that are due for a hook, and only then calls them, so
 * hooks can add or remove components without disturbing the loop that finds them. Components added
 * meanwhile miss this call.
 */
#include "engine/scene/hook_calls.h"

#include <vector>

#include "engine/base/logger.h"
#include "engine/scene/scene_object.h"

namespace engine {

namespace {

// Components whose object has never been active aren't created yet, so they get no hook, even
// though CallHookInTree visits inactive objects.
bool CanReceiveHook(const Component& component, Component::Hooks hook) {
  const bool overridesHook = (component.GetType().hooks & hook) != 0;
  return overridesHook && component.HasBeenCreated();
}

void CollectComponentsWithHook(const SceneObject& object, Component::Hooks hook,
                               std::vector<Ref<Component>>& found) {
  if (!object.HasHook(hook)) {
    return;
  }
  for (Component* component : object.GetComponents()) {
    if (CanReceiveHook(*component, hook)) {
      found.emplace_back(component);
    }
  }
}

// Tests HasBeenCreated again, because ComponentLife::End clears created_ before it calls
// OnDestroyed.
void CallEach(const std::vector<Ref<Component>>& components, FunctionRef<void(Component&)> call) {
  for (const Ref<Component>& component : components) {
    // An earlier call may have destroyed this component.
    if (component && component->HasBeenCreated()) {
      CatchAndLog(component, [&] { call(*component); });
    }
  }
}

}  // namespace

void CallHook(const SceneObject& object, Component::Hooks hook,
              FunctionRef<void(Component&)> call) {
  std::vector<Ref<Component>> components;
  CollectComponentsWithHook(object, hook, components);
  CallEach(components, call);
}

void CallHookInTree(const SceneObject& root, Component::Hooks hook,
                    FunctionRef<void(Component&)> call) {
  std::vector<Ref<Component>> components;
  root.VisitTree(Inactive::Include, [&](const SceneObject& object) {
    CollectComponentsWithHook(object, hook, components);
    return false;  // Continue with the next object.
  });
  // The whole tree has been visited by now, so a component that an earlier call moves out of it
  // still gets its hook.
  CallEach(components, call);
}

}  // namespace engine
