#pragma once

#include <unordered_set>

#include "framework/ui/data/ui_data_storage_node_selector.h"
#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

// Base class of UI components that show the state of a selector, which is a data node with several
// named states.
class UiSelectorPopulator : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiSelectorPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return selectorData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override {
    selectorData_ = CastNode<UiDataStorageNodeSelector>(node);
  }

  // Drops all references to objects and components that are about to be destroyed. Most subclasses
  // don't support this and throw a NotImplementedError.
  virtual void Dereference(
      const std::unordered_set<engine::Ref<engine::SceneObject>>& dereferenceSceneObjectSet,
      const std::unordered_set<engine::Ref<engine::Component>>& componentList);

 protected:
  bool Setup() override { return static_cast<bool>(selectorData_); }

  const engine::Ref<UiDataStorageNodeSelector>& GetSelector() const { return selectorData_; }

 private:
  engine::Ref<UiDataStorageNodeSelector> selectorData_;
};

}  // namespace Brumbold::Ui
