#pragma once

#include <vector>

#include "engine/base/logger.h"
#include "engine/scene/scene_object.h"

namespace engine {

// Functions that pass events to the components that handle them. Only active and enabled components
// receive events.

template <typename Handler>
bool HasHandler(const SceneObject& object) {
  for (const Component* const component : object.GetComponents()) {
    if (dynamic_cast<const Handler*>(component) != nullptr && component->IsActiveAndEnabled()) {
      return true;
    }
  }
  return false;
}

// Returns the nearest object with a handler of this type: the given object or one above it. Empty
// if there is none.
template <typename Handler>
Ref<SceneObject> FindHandler(Ref<SceneObject> object) {
  while (object && !HasHandler<Handler>(*object)) {
    object = object->GetParent();
  }
  return object;
}

// Calls all handlers on the object. If one throws, the others are still called. Handlers may change
// the object.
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
      CatchAndLog(component, [&] { (dynamic_cast<Handler&>(*component).*method)(arguments...); });
    }
  }
}

}  // namespace engine
