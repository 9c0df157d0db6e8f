#include "game/rules/tuning_storage.h"

#include "engine/type/type_builder.h"

namespace Game {

// Register these two types, because data files refer to them by name.
ENGINE_REGISTER_TYPE(MetaDataStorageIdle);
ENGINE_REGISTER_TYPE(MetaDataStorageIdleAsset);

const engine::Type& MetaDataStorageIdle::GetAssetType() const {
  return engine::TypeOf<MetaDataStorageIdleAsset>();
}

const engine::Type& MetaDataStorageIdleAsset::GetBaseNodeType() const {
  return engine::TypeOf<MetaDataStorageNodeIdle>();
}

std::vector<std::string> MetaDataStorageIdleAsset::GetNamePrefixList() const {
  return {"DataStorage", "MetaDataStorageIdle"};
}

}  // namespace Game
