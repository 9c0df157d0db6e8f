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
      UpdateEffect(*component);
      if (!component->sceneObject_->IsActiveInHierarchy()) {
        component->EndRoutines();
      }
    }
  }
}

void ComponentLife::Refresh(Component& component) {
  Create(component);
  UpdateEffect(component);
}

void ComponentLife::End(Component& component) {
  component.enabled_ = false;
  UpdateEffect(component);
  component.EndRoutines();
  if (component.created_) {
    component.created_ = false;
    FindHooks(*component.sceneObject_);
    Guard(Ref<Object>(&component), [&component] { component.OnDestroyed(); });
    // The hook may have started new routines.
    component.EndRoutines();
  }
}

void ComponentLife::Create(Component& component) {
  if (!component.created_ && !component.IsEnding() &&
      component.sceneObject_->IsActiveInHierarchy()) {
    component.created_ = true;
    component.sceneObject_->hooks_ |= component.type_->hooks;
    Guard(Ref<Object>(&component), [&component] { component.OnCreated(); });
  }
}

void ComponentLife::FindHooks(SceneObject& object) {
  object.hooks_ = 0;
  for (const Component* const component : object.components_) {
    object.hooks_ |= component->created_ ? component->type_->hooks : 0;
  }
}

void ComponentLife::UpdateEffect(Component& component) {
  const bool inEffect =
      component.created_ && !component.IsEnding() && component.IsActiveAndEnabled();
  if (component.inEffect_ == inEffect) {
    return;
  }
  component.inEffect_ = inEffect;
  if (inEffect) {
    GetService<FrameCallbacks>().Add(component);
    Guard(Ref<Object>(&component), [&component] { component.OnEnabled(); });
  } else {
    Guard(Ref<Object>(&component), [&component] { component.OnDisabled(); });
  }
}

}  // namespace engine
