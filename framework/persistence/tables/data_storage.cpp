#include "framework/persistence/tables/data_storage.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"

namespace Brumbold::DataManagement {

// Named by authored data only.
ENGINE_REGISTER_TYPE(ApplicationDataStorage);
ENGINE_REGISTER_TYPE(ConfigurationDataStorage);
ENGINE_REGISTER_TYPE(MetaDataStorage);

void RefuseRowCount(const engine::Type& type, std::size_t count) {
  throw engine::InvalidOperationError("There must be exactly 1: " + type.GetShortName() +
                                      " data entry (currently " + std::to_string(count) + ")");
}

void DataStorage::Describe(engine::TypeBuilder<DataStorage>& type) {
  type.Base<EngineBehaviour>();
  type.Member("asset", &DataStorage::asset_).Private();
}

const engine::Type& DataStorage::GetAssetType() const {
  return engine::TypeOf<DataStorageAsset>();
}

void DataStorage::Unload() {
  if (asset_) {
    asset_->Unload();
  }
}

const engine::Type& ApplicationDataStorage::GetAssetType() const {
  return engine::TypeOf<ApplicationDataStorageAsset>();
}

const engine::Type& ConfigurationDataStorage::GetAssetType() const {
  return engine::TypeOf<ConfigurationDataStorageAsset>();
}

void MetaDataStorage::Describe(engine::TypeBuilder<MetaDataStorage>& type) {
  type.Base<DataStorage>();
  type.Member("assetHash", &MetaDataStorage::assetHash_).Private();
}

const engine::Type& MetaDataStorage::GetAssetType() const {
  return engine::TypeOf<MetaDataStorageAsset>();
}

}  // namespace Brumbold::DataManagement
