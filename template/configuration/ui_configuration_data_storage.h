#pragma once

#include "framework/ui/data/ui_data_storage.h"

namespace Template {

// UI data that configures panels but is not shown in them. This game has no such data.
class UiConfigurationDataStorageAsset final : public Brumbold::Ui::UiDataStorageAsset {
 public:
  ENGINE_BASES(UiConfigurationDataStorageAsset, Brumbold::Ui::UiDataStorageAsset);
};

class UiConfigurationDataStorage final : public Brumbold::Ui::UiDataStorage {
 public:
  ENGINE_BASES(UiConfigurationDataStorage, Brumbold::Ui::UiDataStorage);

  const engine::Type& GetAssetType() const override {
    return engine::TypeOf<UiConfigurationDataStorageAsset>();
  }
};

}  // namespace Template
