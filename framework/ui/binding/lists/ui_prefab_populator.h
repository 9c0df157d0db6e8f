#pragma once

#include <memory>
#include <string>

#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"
#include "framework/ui/binding/lists/ui_prefab_controller.h"
#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

// Keeps a copy of its node's object template at the place that the node names; by default, below
// its own object. Another template means another copy, another place moves the present one.
class UiBasePrefabPopulator : public UiPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiBasePrefabPopulator>& type);

  engine::Ref<UiDataStorageNode> GetNode() const override { return prefabData_; }
  void Register(const engine::Ref<UiDataStorageNode>& node) override {
    prefabData_ = CastNode<UiDataStorageNodePrefab>(node);
  }

 protected:
  bool Setup() override;
  void Refresh() override;

  // Overrides call the one that they override first, but for Destroy.
  virtual void Initialise();
  virtual void Destroy();
  virtual void Spawn();
  // Puts the copy below its parent, at the place that the template has by itself.
  virtual void Attach();

  const engine::Ref<UiDataStorageNodePrefab>& GetPrefabData() const { return prefabData_; }
  const engine::Ref<engine::SceneObject>& GetPrefabInstance() const { return prefabInstance_; }

 private:
  engine::Ref<UiDataStorageNodePrefab> prefabData_;
  // With which the node tells of another template. Without one, it does not.
  std::string id_;
  // Puts the copy before all its siblings.
  bool firstSibling_ = false;
  // The template for a node that has none. An object of the scene makes way for its copy.
  engine::Ref<engine::SceneObject> authoredInstance_;
  PrefabValue prefab_;
  RectTransformChildValue parent_;

  // Of the present copy.
  engine::Ref<engine::SceneObject> prefabReference_;
  RectTransformChild parentReference_;
  engine::Ref<engine::RectTransform> parentTransform_;
  engine::Ref<engine::SceneObject> prefabInstance_;
};

// Shows the other nodes that its node lists in the parts of the copy.
class UiPrefabPopulator : public UiBasePrefabPopulator {
 public:
  static void Describe(engine::TypeBuilder<UiPrefabPopulator>& type);

 protected:
  void Refresh() override;
  void Initialise() override;
  void Destroy() override;
  void Spawn() override;

 private:
  UiPrefabController controller_;
  // May be empty.
  std::shared_ptr<UiPrefabController::Progress> progress_;
};

}  // namespace Brumbold::Ui
