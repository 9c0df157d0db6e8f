#pragma once

#include "engine/base/function_ref.h"
#include "engine/scene/component.h"

namespace engine {

// Calls a hook on the object's components whose classes override it, each under a guard of its own.
// The hooks may change the tree; a component that ends meanwhile is left out.
void CallHook(const SceneObject& object, Component::Hooks hook, FunctionRef<void(Component&)> call);

// The same for the object and all below it, inactive ones included.
void CallHookInTree(const SceneObject& root, Component::Hooks hook,
                    FunctionRef<void(Component&)> call);

}  // namespace engine
