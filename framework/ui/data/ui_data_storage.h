#pragma once

#include "framework/persistence/tables/data_storage.h"
#include "framework/ui/data/ui_data_storage_asset.h"

namespace Brumbold::Ui {

// Names the container of a panel's nodes in the panel's scene.
class UiDataStorage : public DataManagement::DataStorage {
 public:
  ENGINE_BASES(UiDataStorage, DataManagement::DataStorage);

  const engine::Type& GetAssetType() const override;
  engine::Ref<UiDataStorageAsset> GetUiAsset() const { return asset_.As<UiDataStorageAsset>(); }

  void Initialise(const engine::Ref<UiManagerServices>& manager);
  // Nothing happens when the container is gone already.
  void Shutdown();
};

// Keeps a container loaded with the scene that names it.
class UiDataStorageLoader final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageLoader>& type);

  const engine::Ref<UiDataStorageAsset>& GetUiAsset() const { return asset_; }

 private:
  engine::Ref<UiDataStorageAsset> asset_;
};

}  // namespace Brumbold::Ui
