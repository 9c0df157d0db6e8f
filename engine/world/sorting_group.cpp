/*
 * Finds the nearest enabled sorting group for a scene object. Groups add themselves to a shared
 * count when enabled and leave it when disabled, so a search ends at once while the count is 0.
 */
#include "engine/world/sorting_group.h"

#include "engine/base/services.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

struct SortingGroupCount {
  int active = 0;
};

}  // namespace

void SortingGroup::Describe(TypeBuilder<SortingGroup>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(SortingGroup, sortingOrder);
}
ENGINE_REGISTER_TYPE(SortingGroup);

const SortingGroup* SortingGroup::Find(const SceneObject& object) {
  if (GetService<SortingGroupCount>().active == 0) {
    return nullptr;
  }
  Ref<SortingGroup> group = object.GetComponentInParent<SortingGroup>();
  while (group && !group->IsActiveAndEnabled()) {
    // Continue from the parent, because searching from the same object again would find the same
    // group.
    const Ref<SceneObject> parent = group->GetSceneObject()->GetParent();
    group = parent ? parent->GetComponentInParent<SortingGroup>() : nullptr;
  }
  return group.Get();
}

void SortingGroup::OnEnabled() {
  ++GetService<SortingGroupCount>().active;
}

void SortingGroup::OnDisabled() {
  --GetService<SortingGroupCount>().active;
}

}  // namespace engine
