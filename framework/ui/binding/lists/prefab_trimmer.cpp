/*
 * Strips the listed objects from a prefab copy as soon as it is created, in two passes. The first
 * gathers everything below these objects into sets and passes them to the listed cells and
 * selectors. The second deactivates and destroys the objects. The passes must stay in this order,
 * because the first one still has to walk through the components that the second one destroys.
 */
#include "framework/ui/binding/lists/prefab_trimmer.h"

#include "engine/base/object_heap.h"
#include "engine/type/type_builder.h"

namespace Brumbold::Ui {

namespace {

// These are sets because a part can be reached twice, for example if both an object and its parent
// are listed.
struct PrefabParts {
  std::unordered_set<engine::Ref<engine::SceneObject>> sceneObjects;
  std::unordered_set<engine::Ref<engine::Component>> components;
  std::unordered_set<engine::Ref<UiPopulator>> populators;
};

// Returns these objects, their children and all their components.
PrefabParts CollectParts(const std::vector<engine::Ref<engine::Object>>& objects) {
  PrefabParts parts;
  for (const engine::Ref<engine::Object>& object : objects) {
    const engine::Ref<engine::SceneObject> root = object.As<engine::SceneObject>();
    if (!root) {
      continue;
    }
    // Inactive children count too, since they are destroyed together with their root.
    for (const engine::Ref<engine::Component>& component :
         root->GetComponentsInChildren<engine::Component>(engine::Inactive::Include)) {
      parts.sceneObjects.insert(component->GetSceneObject());
      parts.components.insert(component);
      if (const engine::Ref<UiPopulator> populator = component.As<UiPopulator>()) {
        parts.populators.insert(populator);
      }
    }
  }
  return parts;
}

}  // namespace

void PrefabTrimmer::Describe(engine::TypeBuilder<PrefabTrimmer>& type) {
  type.Base<Component>();
  ENGINE_MEMBERS(PrefabTrimmer, destroyObjectList_, cellDereferenceList_, selectorDereferenceList_);
}
ENGINE_REGISTER_TYPE(PrefabTrimmer);

void PrefabTrimmer::OnCreated() {
  DropReferences();
  DestroyObjects();
}

void PrefabTrimmer::DropReferences() const {
  // Dereference removes the references to these parts.
  const PrefabParts removedParts = CollectParts(destroyObjectList_);
  // Cells only need the populators, as their element list holds nothing else. Selectors get the
  // scene objects and the components.
  for (const engine::Ref<UiCellPopulator>& cell : cellDereferenceList_) {
    cell->Dereference(removedParts.populators);
  }
  for (const engine::Ref<UiSelectorPopulator>& selector : selectorDereferenceList_) {
    selector->Dereference(removedParts.sceneObjects, removedParts.components);
  }
}

void PrefabTrimmer::DestroyObjects() const {
  for (const engine::Ref<engine::Object>& object : destroyObjectList_) {
    // Deactivate the object, or its components would still start in this frame.
    if (const engine::Ref<engine::SceneObject> root = object.As<engine::SceneObject>()) {
      root->SetActive(false);
    }
    engine::Destroy(object);
  }
}

}  // namespace Brumbold::Ui
