#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/ui/binding/lists/ui_prefab_controller.h"
#include "framework/ui/binding/ui_selector_populator.h"

namespace Brumbold::Ui {

// Shows a different prefab for each state of a selector (a data node with several named states). If
// the next state has the same prefab, the current copy stays, and keeps showing the data of the
// previous state.
class UiSelectorPopulatorPrefab final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    engine::Ref<UiDataStorageNodePrefab> prefabData;
    // If empty, progress bars in the prefab show each new value immediately.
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
