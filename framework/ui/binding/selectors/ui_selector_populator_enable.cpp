/*
 * Activates the objects listed for the selector's current states and deactivates those listed only
 * for other states. Refresh does this when the state string has changed, and sorts the objects
 * into two lists before it touches any of them. The other methods edit the entries when objects
 * are removed or replaced. They don't reset previousState_, so their edits take effect at the next
 * change of state.
 */
#include "framework/ui/binding/selectors/ui_selector_populator_enable.h"

#include <algorithm>

#include "engine/type/type_builder.h"
#include "framework/ui/binding/selectors/selector_matching.h"

namespace Brumbold::Ui {

void UiSelectorPopulatorEnable::State::Describe(engine::TypeBuilder<State>& type) {
  ENGINE_MEMBERS(State, state, enableList);
}

void UiSelectorPopulatorEnable::Describe(engine::TypeBuilder<UiSelectorPopulatorEnable>& type) {
  type.Base<UiSelectorPopulator>();
  ENGINE_MEMBERS(UiSelectorPopulatorEnable, stateList_);
}

ENGINE_REGISTER_TYPE(UiSelectorPopulatorEnable);

// Drops removed objects from all entries, so that Refresh no longer touches them. Removed
// components don't matter, because the entries hold only scene objects.
void UiSelectorPopulatorEnable::Dereference(
    const std::unordered_set<engine::Ref<engine::SceneObject>>& removedObjects,
    const std::unordered_set<engine::Ref<engine::Component>>& /*removedComponents*/) {
  for (State& state : stateList_) {
    std::erase_if(state.enableList, [&removedObjects](const auto& object) {
      return removedObjects.contains(object);
    });
  }
}

void UiSelectorPopulatorEnable::ReplaceAllInstancesOfSceneObjectWith(
    const engine::Ref<engine::SceneObject>& replaceObject,
    const engine::Ref<engine::SceneObject>& withObject) {
  for (State& state : stateList_) {
    // The new object takes over every place of the old one, but its active flag isn't adjusted
    // here.
    std::replace(state.enableList.begin(), state.enableList.end(), replaceObject, withObject);
  }
}

void UiSelectorPopulatorEnable::Refresh() {
  const std::string& current = GetSelector()->GetCurrentStateString();
  // previousState_ has no value before the first refresh, so that one always continues.
  if (previousState_ == current) {
    return;
  }
  previousState_ = current;
  // The views point into previousState_, so it must not change until the loop below has used them.
  const std::vector<std::string_view> currentStates = SplitStates(*previousState_);
  std::vector<engine::Ref<engine::SceneObject>> shown;
  std::vector<engine::Ref<engine::SceneObject>> ofOtherStates;
  for (const State& state : stateList_) {
    const bool isCurrent =
        std::find(currentStates.begin(), currentStates.end(), state.state) != currentStates.end();
    // Suppose A lists x and y, B lists y and z, and the state is "A". Then `shown` is x, y and
    // `ofOtherStates` is y, z, so only z gets hidden.
    std::vector<engine::Ref<engine::SceneObject>>& objects = isCurrent ? shown : ofOtherStates;
    objects.insert(objects.end(), state.enableList.begin(), state.enableList.end());
  }
  for (const engine::Ref<engine::SceneObject>& object : shown) {
    // Entries may contain empty references, which are skipped.
    if (object) {
      object->SetActive(true);
    }
  }
  for (const engine::Ref<engine::SceneObject>& object : ofOtherStates) {
    // An object can belong to several states. Don't hide it if one of them is a current state.
    const bool isShown = std::find(shown.begin(), shown.end(), object) != shown.end();
    if (object && !isShown) {
      object->SetActive(false);
    }
  }
}

}  // namespace Brumbold::Ui
