#pragma once

#include <map>
#include <string>

#include "framework/kernel/engine_data_asset.h"

namespace Brumbold::AssetManagement {

// Tells which bundle contains each asset.
class AssetBundleMapping final : public EngineDataAsset {
 public:
  static void Describe(engine::TypeBuilder<AssetBundleMapping>& type);

  struct Value {
    static void Describe(engine::TypeBuilder<Value>& type);

    std::string bundleName;
    // The extension of the asset's name within the bundle. May be empty.
    std::string extension;
  };

  // Returns nullptr if no bundle contains the asset.
  const Value* Find(const std::string& assetName) const;

  // Throws InvalidOperationError if keyList_ and valueList_ differ in length.
  void OnAfterLoad() override;

 private:
  // The stored form of map_: a key and its value have the same index in both lists.
  std::vector<std::string> keyList_;
  std::vector<Value> valueList_;
  std::map<std::string, Value> map_;
};

}  // namespace Brumbold::AssetManagement
