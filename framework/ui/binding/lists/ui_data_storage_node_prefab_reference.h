#pragma once

#include <string>

#include "framework/ui/binding/latest_load.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"

namespace Brumbold::Ui {

// Its template is a resource, which it loads when it is told the name.
class UiDataStorageNodePrefabReference final : public UiDataStorageNodePrefab {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodePrefabReference>& type);

  // The present template stays until the new one is there. After a failure there is none.
  void SetReference(const std::string& assetName);

  engine::Event<const engine::Ref<engine::SceneObject>&>& OnLoaded() { return onLoaded_; }

  void OnShutdown() override;

  StringValue prefabReference;

 private:
  LatestLoad load_;
  engine::EventSource<const engine::Ref<engine::SceneObject>&> onLoaded_;
};

}  // namespace Brumbold::Ui
