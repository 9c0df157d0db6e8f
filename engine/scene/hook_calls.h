#pragma once

#include "engine/base/function_ref.h"
#include "engine/scene/component.h"

namespace engine {

// Calls a hook on those of the object's components whose classes override it. An exception ends
// only the hook that throws it. The hooks may change the tree; components that are destroyed
// meanwhile are skipped.
void CallHook(const SceneObject& object, Component::Hooks hook, FunctionRef<void(Component&)> call);

// Does the same for the object and all its descendants, including inactive ones.
void CallHookInTree(const SceneObject& root, Component::Hooks hook,
                    FunctionRef<void(Component&)> call);

}  // namespace engine
