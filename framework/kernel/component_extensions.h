#pragma once

#include "engine/scene/component.h"

// Functions that find other components, starting from a given component.
namespace Brumbold::ComponentExtensions {

enum class IncludeSelf { No, Yes };

template <typename TComponent>
bool HasComponent(const engine::Component& component) {
  return static_cast<bool>(component.GetComponent<TComponent>());
}
bool HasComponent(const engine::Component& component, const engine::Type& type);

// Returns the nearest TComponent, searching from the component's own scene object up to the root.
// IncludeSelf::No starts at the parent instead. Returns an empty reference if there is none.
template <typename TComponent>
engine::Ref<TComponent> GetComponentInParent(const engine::Component& component,
                                             IncludeSelf includeSelf) {
  const engine::Ref<engine::SceneObject>& self = component.GetSceneObject();
  const engine::Ref<engine::SceneObject> start =
      includeSelf == IncludeSelf::Yes ? self : self->GetParent();
  return start ? start->GetComponentInParent<TComponent>() : nullptr;
}
engine::Ref<engine::Component> GetComponentInParent(const engine::Component& component,
                                                    const engine::Type& type,
                                                    IncludeSelf includeSelf);

}  // namespace Brumbold::ComponentExtensions
