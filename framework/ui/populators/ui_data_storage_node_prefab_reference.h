#pragma once

#include <memory>
#include <string>

#include "framework/kernel/asset_handle.h"
#include "framework/ui/populators/ui_data_storage_node_prefab.h"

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
  void CancelLoad();

  // Empty when none runs.
  std::shared_ptr<AssetManagement::IAssetHandle> handle_;
  // Of the load that counts; what earlier ones still report does not.
  int loadNumber_ = 0;
  engine::EventSource<const engine::Ref<engine::SceneObject>&> onLoaded_;
};

}  // namespace Brumbold::Ui
