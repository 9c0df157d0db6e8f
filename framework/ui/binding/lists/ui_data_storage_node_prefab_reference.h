#pragma once

#include <string>

#include "framework/ui/binding/latest_load.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"

namespace Brumbold::Ui {

// A prefab that is loaded from the resources by its name.
class UiDataStorageNodePrefabReference final : public UiDataStorageNodePrefab {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodePrefabReference>& type);

  // Loads the prefab with this name. The previous prefab stays until the new one has loaded, and is
  // removed if loading fails.
  void SetReference(const std::string& assetName);

  engine::Event<const engine::Ref<engine::SceneObject>&>& OnLoaded() { return onLoaded_; }

  void OnShutdown() override;

  StringValue prefabReference;

 private:
  void LoadPrefab(const std::string& assetName);

  LatestLoad load_;
  engine::EventSource<const engine::Ref<engine::SceneObject>&> onLoaded_;
};

}  // namespace Brumbold::Ui
