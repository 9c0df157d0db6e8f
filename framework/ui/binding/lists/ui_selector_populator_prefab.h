#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/ui/binding/lists/ui_prefab_controller.h"
#include "framework/ui/binding/ui_selector_populator.h"

namespace Brumbold::Ui {

// Keeps a copy of the object template that goes with the state. Two states with the same template
// share the copy, which stays bound to the node of the first.
class UiSelectorPopulatorPrefab final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    engine::Ref<UiDataStorageNodePrefab> prefabData;
    // May be empty.
    std::shared_ptr<UiPrefabController::Progress> progress;
    PrefabValue prefab;
    RectTransformChildValue parent;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorPrefab>& type);

  std::vector<std::string> GetStateNameList() const;

 protected:
  bool Setup() override;
  void Refresh() override;

 private:
  void DestroyInstance();
  void Spawn(const State& state);

  std::vector<State> stateList_;
  engine::Ref<engine::SceneObject> prefabReference_;
  engine::Ref<engine::SceneObject> prefabInstance_;
  UiPrefabController prefabController_;
};

}  // namespace Brumbold::Ui
