#pragma once

#include <memory>
#include <string>

#include "framework/kernel/asset_handle.h"
#include "framework/ui/populators/ui_data_storage_node_image.h"

namespace Brumbold::Ui {

// Its sprite is loaded by the name of the SpriteReference that holds it.
class UiDataStorageNodeImageReference final : public UiDataStorageNodeImage {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageNodeImageReference>& type);

  // The previous sprite stays until the new one is there. A load that fails takes back both the
  // name and the sprite.
  void SetReference(const std::string& name);
  void Unset();

  void OnShutdown() override;

  // Read it here, set it above.
  StringValue imageReference;

 private:
  void CancelLoad();

  std::shared_ptr<AssetManagement::IAssetHandle> handle_;
  // Of the load that counts; what earlier ones still report does not.
  int loadNumber_ = 0;
};

}  // namespace Brumbold::Ui
