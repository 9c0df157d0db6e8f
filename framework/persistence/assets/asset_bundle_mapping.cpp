/*
 * Rebuilds a lookup map from two parallel stored lists after loading, so Find has no entries until
 * OnAfterLoad has run.
 */
#include "framework/persistence/assets/asset_bundle_mapping.h"

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"

namespace Brumbold::AssetManagement {

void AssetBundleMapping::Describe(engine::TypeBuilder<AssetBundleMapping>& type) {
  type.Base<EngineDataAsset>();
  ENGINE_MEMBERS(AssetBundleMapping, keyList_, valueList_);
}
ENGINE_REGISTER_TYPE(AssetBundleMapping);

void AssetBundleMapping::Value::Describe(engine::TypeBuilder<Value>& type) {
  ENGINE_MEMBERS(Value, bundleName, extension);
}

const AssetBundleMapping::Value* AssetBundleMapping::Find(const std::string& assetName) const {
  const auto found = map_.find(assetName);
  // Points into map_, so the result is invalid once OnAfterLoad runs again.
  return found != map_.end() ? &found->second : nullptr;
}

void AssetBundleMapping::OnAfterLoad() {
  EngineDataAsset::OnAfterLoad();
  // Checked before map_ is cleared, so a mismatch leaves the earlier entries in place.
  if (keyList_.size() != valueList_.size()) {
    throw engine::InvalidOperationError("Key and value lists do not match length");
  }
  map_.clear();
  for (std::size_t index = 0; index < keyList_.size(); ++index) {
    // For a duplicate key the last value wins: keys a, b, a with values x, y, z give a = z and b =
    // y.
    map_[keyList_[index]] = valueList_[index];
  }
}

}  // namespace Brumbold::AssetManagement
