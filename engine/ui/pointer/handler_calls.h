#pragma once

#include <vector>

#include "engine/base/logger.h"
#include "engine/scene/scene_object.h"

namespace engine {

// How events reach the components that implement their handler. Only those that are active and
// enabled hear anything.

template <typename Handler>
bool HasHandler(const SceneObject& object) {
  for (const Component* const component : object.GetComponents()) {
    if (dynamic_cast<const Handler*>(component) != nullptr && component->IsActiveAndEnabled()) {
      return true;
    }
  }
  return false;
}

// The object itself or the nearest one above it that has such a handler; empty without one.
template <typename Handler>
Ref<SceneObject> FindHandler(Ref<SceneObject> object) {
  while (object && !HasHandler<Handler>(*object)) {
    object = object->GetParent();
  }
  return object;
}

// Calls all handlers on the object, each under a guard of its own. They may change the object.
template <typename Handler, typename... Parameters, typename... Arguments>
void CallHandlers(const Ref<SceneObject>& object, void (Handler::*method)(Parameters...),
                  Arguments&... arguments) {
  if (!object) {
    return;
  }
  std::vector<Ref<Component>> components;
  for (Component* const component : object->GetComponents()) {
    if (dynamic_cast<Handler*>(component) != nullptr) {
      components.emplace_back(component);
    }
  }
  for (const Ref<Component>& component : components) {
    if (component && component->IsActiveAndEnabled()) {
      Guard(component, [&] { (dynamic_cast<Handler&>(*component).*method)(arguments...); });
    }
  }
}

}  // namespace engine
