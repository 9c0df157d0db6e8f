#include "engine/scene/component_life.h"

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/scene/frame_callbacks.h"
#include "engine/scene/scene_object.h"

namespace engine {

void ComponentLife::Refresh(const SceneObject& root) {
  // Copy the components first, because the hooks may change the tree.
  std::vector<Ref<Component>> components;
  root.VisitTree(Inactive::Include, [&components](const SceneObject& object) {
    components.insert(components.end(), object.GetComponents().begin(),
                      object.GetComponents().end());
    return false;  // Continue with the next object.
  });
  // Create all components before the first one is enabled, so that by then they are ready for each
  // other. The hooks may also destroy components, whose references are then false.
  for (const Ref<Component>& component : components) {
    if (component) {
      Create(*component);
    }
  }
  for (const Ref<Component>& component : components) {
    if (!component) {
      continue;
    }
    UpdateActive(*component);
    if (!component->sceneObject_->IsActiveInHierarchy()) {
      component->EndRoutines();
    }
  }
}

void ComponentLife::Refresh(Component& component) {
  Create(component);
  UpdateActive(component);
}

void ComponentLife::End(Component& component) {
  // IsEnabled already returns false in the last hooks.
  component.enabled_ = false;
  UpdateActive(component);
  component.EndRoutines();
  if (!component.created_) {
    return;
  }
  component.created_ = false;
  UpdateHooks(*component.sceneObject_);
  CatchAndLog(Ref<Object>(&component), [&component] { component.OnDestroyed(); });
  // The hook may have started new routines.
  component.EndRoutines();
}

void ComponentLife::Create(Component& component) {
  if (component.created_ || component.HasDestructionStarted() ||
      !component.sceneObject_->IsActiveInHierarchy()) {
    return;
  }
  component.created_ = true;
  // Lets callers skip objects without a component that overrides the hook.
  component.sceneObject_->hooks_ |= component.type_->hooks;
  CatchAndLog(Ref<Object>(&component), [&component] { component.OnCreated(); });
}

void ComponentLife::UpdateHooks(SceneObject& object) {
  object.hooks_ = 0;
  for (const Component* const component : object.components_) {
    if (component->created_) {
      object.hooks_ |= component->type_->hooks;
    }
  }
}

void ComponentLife::UpdateActive(Component& component) {
  const bool isActive =
      component.created_ && !component.HasDestructionStarted() && component.IsActiveAndEnabled();
  if (component.isActive_ == isActive) {
    return;
  }
  component.isActive_ = isActive;
  if (isActive) {
    GetService<FrameCallbacks>().Add(component);
    CatchAndLog(Ref<Object>(&component), [&component] { component.OnEnabled(); });
  } else {
    // FrameCallbacks skips inactive components, and removes them from its lists at its next Sweep.
    CatchAndLog(Ref<Object>(&component), [&component] { component.OnDisabled(); });
  }
}

}  // namespace engine
