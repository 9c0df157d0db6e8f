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
    return false;
  });
  for (const Ref<Component>& component : components) {
    if (component) {
      Create(*component);
    }
  }
  for (const Ref<Component>& component : components) {
    if (component) {
      UpdateActive(*component);
      if (!component->sceneObject_->IsActiveInHierarchy()) {
        component->EndRoutines();
      }
    }
  }
}

void ComponentLife::Refresh(Component& component) {
  Create(component);
  UpdateActive(component);
}

void ComponentLife::End(Component& component) {
  component.enabled_ = false;
  UpdateActive(component);
  component.EndRoutines();
  if (component.created_) {
    component.created_ = false;
    UpdateHooks(*component.sceneObject_);
    CatchAndLog(Ref<Object>(&component), [&component] { component.OnDestroyed(); });
    // The hook may have started new routines.
    component.EndRoutines();
  }
}

void ComponentLife::Create(Component& component) {
  if (!component.created_ && !component.HasDestructionStarted() &&
      component.sceneObject_->IsActiveInHierarchy()) {
    component.created_ = true;
    component.sceneObject_->hooks_ |= component.type_->hooks;
    CatchAndLog(Ref<Object>(&component), [&component] { component.OnCreated(); });
  }
}

void ComponentLife::UpdateHooks(SceneObject& object) {
  object.hooks_ = 0;
  for (const Component* const component : object.components_) {
    object.hooks_ |= component->created_ ? component->type_->hooks : 0;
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
    CatchAndLog(Ref<Object>(&component), [&component] { component.OnDisabled(); });
  }
}

}  // namespace engine
