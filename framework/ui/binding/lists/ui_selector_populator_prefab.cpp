/*
 * Shows the prefab that belongs to the current state of a selector. Setup gives each state with a
 * data node its bound prefab and parent, and Refresh looks up the current state and replaces the
 * copy only if the prefab differs from prefabReference_. The controller lets go of an old copy
 * before it is destroyed, and is set up again for each new one.
 */
#include "framework/ui/binding/lists/ui_selector_populator_prefab.h"

#include "engine/assets/instantiate.h"
#include "engine/type/type_builder.h"
#include "engine/ui/rect_transform.h"
#include "framework/kernel/hierarchy_helper.h"
#include "framework/ui/binding/selectors/selector_matching.h"

namespace Brumbold::Ui {

void UiSelectorPopulatorPrefab::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, state, prefabData, progress);
}

void UiSelectorPopulatorPrefab::Describe(engine::TypeBuilder<UiSelectorPopulatorPrefab>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorPrefab, stateList_);
}

ENGINE_REGISTER_TYPE(UiSelectorPopulatorPrefab);

std::vector<std::string> UiSelectorPopulatorPrefab::GetStateNameList() const {
  return GetStateNames(stateList_);
}

bool UiSelectorPopulatorPrefab::Setup() {
  if (!UiSelectorPopulator::Setup()) {
    return false;
  }
  for (State& state : stateList_) {
    if (state.prefabData) {
      // The empty default means that a state whose node names no prefab shows nothing, while a
      // missing parent falls back to this component's own transform.
      state.prefab = PrefabValue(state.prefabData, state.prefabData->prefab, {});
      state.parent = RectTransformChildValue(state.prefabData, state.prefabData->parent,
                                             GetTransform().As<engine::RectTransform>());
    }
  }
  return true;
}

void UiSelectorPopulatorPrefab::Refresh() {
  const State* const state = FindState(stateList_, GetSelector()->GetCurrentStateString());
  if (state == nullptr || !state->prefabData) {
    // The new state has no prefab, so remove the copy. Unlike ShutdownInstance below, this doesn't
    // raise the data node's InstanceWasRemoved event.
    prefabController_.ReleaseInstance();
    DestroyInstance();
    // Forgetting the prefab makes a return to a state with the same prefab spawn a new copy,
    // instead of matching the old reference.
    prefabReference_ = nullptr;
  } else if (state->prefab.GetValue() != prefabReference_) {
    prefabReference_ = state->prefab.GetValue();
    prefabController_.ShutdownInstance();
    DestroyInstance();
    if (prefabReference_) {
      Spawn(*state);
    }
  }
  prefabController_.Refresh();
}

void UiSelectorPopulatorPrefab::DestroyInstance() {
  Hierarchy::HierarchyHelper::Destroy(prefabInstance_);
  prefabInstance_ = nullptr;
}

void UiSelectorPopulatorPrefab::Spawn(const State& state) {
  // The parent's value is read only at this point, so a change to it later doesn't move the
  // existing copy.
  const engine::Ref<engine::RectTransform> parent = state.parent.GetValue().GetRectTransform();
  prefabInstance_ =
      engine::Instantiate(prefabReference_, parent ? parent->GetSceneObject() : nullptr);
  if (prefabInstance_) {
    prefabController_.SetupInstance(state.prefabData, prefabInstance_, state.progress);
  }
}

}  // namespace Brumbold::Ui
