#pragma once

#include <memory>
#include <string>

#include "engine/ui/rect_transform.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"
#include "framework/ui/binding/lists/ui_prefab_controller.h"
#include "framework/ui/data/ui_populator.h"

namespace Brumbold::Ui {

// Shows a copy of the prefab that the data node specifies. The copy is a child of the node's
// `parent` or, if that isn't set, of this component's object. If the prefab changes, a new copy
// replaces the old one. If the parent changes, the copy moves.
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

  // Overrides call the base class first, except for Destroy, where they call it last.
  virtual void Initialise();
  virtual void Destroy();
  virtual void Spawn();
  // Moves the copy below its parent, with the local position, rotation and scale of the prefab.
  virtual void Attach();

  const engine::Ref<UiDataStorageNodePrefab>& GetPrefabData() const { return prefabData_; }
  const engine::Ref<engine::SceneObject>& GetPrefabInstance() const { return prefabInstance_; }

 private:
  // Replaces the copy by one of another prefab. If `prefab` is empty, only removes the copy.
  void ChangePrefab(const engine::Ref<engine::SceneObject>& prefab);
  void ChangeParent();

  engine::Ref<UiDataStorageNodePrefab> prefabData_;
  // Identifies this component in the data node's PrefabHasChanged event. If empty, the event isn't
  // raised.
  std::string id_;
  // Whether the prefab's copy becomes the first child of its parent.
  bool firstSibling_ = false;
  // The prefab to use if the data node has none. An object in the scene also works, but it is
  // destroyed when the first copy replaces it.
  engine::Ref<engine::SceneObject> authoredInstance_;
  PrefabValue prefab_;
  RectTransformChildValue parent_;

  // The prefab and the parent of the current copy, and the copy itself (prefabInstance_).
  engine::Ref<engine::SceneObject> prefabReference_;
  RectTransformChild parentReference_;
  engine::Ref<engine::RectTransform> parentTransform_;
  engine::Ref<engine::SceneObject> prefabInstance_;
};

// Shows a copy of a prefab, like UiBasePrefabPopulator, and fills its texts, images and other parts
// with data. The prefab's data node lists the nodes for these parts.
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
  // If empty, progress bars in the prefab show each new value immediately.
  std::shared_ptr<UiPrefabController::Progress> progress_;
};

}  // namespace Brumbold::Ui
