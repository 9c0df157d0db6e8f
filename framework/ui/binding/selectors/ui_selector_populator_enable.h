#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/ui/binding/ui_selector_populator.h"

namespace Brumbold::Ui {

// Shows the objects that belong to the current state of a selector (a data node with several named
// states), and hides the objects of all other states. Some selectors can be in several states at
// once.
class UiSelectorPopulatorEnable final : public UiSelectorPopulator {
 public:
  struct State {
    static void Describe(engine::TypeBuilder<State>& type);

    std::string state;
    std::vector<engine::Ref<engine::SceneObject>> enableList;
  };

  static void Describe(engine::TypeBuilder<UiSelectorPopulatorEnable>& type);

  void Dereference(
      const std::unordered_set<engine::Ref<engine::SceneObject>>& dereferenceSceneObjectSet,
      const std::unordered_set<engine::Ref<engine::Component>>& componentList) override;
  void ReplaceAllInstancesOfSceneObjectWith(const engine::Ref<engine::SceneObject>& replaceObject,
                                            const engine::Ref<engine::SceneObject>& withObject);

 protected:
  void Refresh() override;

 private:
  std::vector<State> stateList_;
  std::optional<std::string> previousState_;
};

}  // namespace Brumbold::Ui
