#pragma once

#include "framework/persistence/tables/data_storage.h"
#include "framework/ui/data/ui_data_storage_asset.h"

namespace Brumbold::Ui {

// A component in a panel's scene that refers to the container of the panel's nodes.
class UiDataStorage : public DataManagement::DataStorage {
 public:
  ENGINE_BASES(UiDataStorage, DataManagement::DataStorage);

  const engine::Type& GetAssetType() const override;
  engine::Ref<UiDataStorageAsset> GetUiAsset() const { return asset_.As<UiDataStorageAsset>(); }

  void Initialise(const engine::Ref<UiManagerServices>& manager);
  // Shuts down the nodes in the container. Does nothing if the container has already been
  // destroyed.
  void Shutdown();
};

// Loads a container of nodes together with the scene that contains this component.
class UiDataStorageLoader final : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<UiDataStorageLoader>& type);

  const engine::Ref<UiDataStorageAsset>& GetUiAsset() const { return asset_; }

 private:
  engine::Ref<UiDataStorageAsset> asset_;
};

}  // namespace Brumbold::Ui
