#pragma once

#include "engine/base/function_ref.h"
#include "engine/scene/component.h"

namespace engine {

// Calls a hook on all components of the object that override it. An exception ends only the hook
// that throws it. The hooks may change the tree of objects; components that are destroyed meanwhile
// are skipped.
void CallHook(const SceneObject& object, Component::Hooks hook, FunctionRef<void(Component&)> call);

// Works like CallHook, but for the object and all its descendants, including inactive ones.
void CallHookInTree(const SceneObject& root, Component::Hooks hook,
                    FunctionRef<void(Component&)> call);

}  // namespace engine
