#pragma once

#include <map>
#include <string>

#include "framework/kernel/engine_data_asset.h"

namespace Brumbold::AssetManagement {

// Which bundle holds each asset.
class AssetBundleMapping final : public EngineDataAsset {
 public:
  static void Describe(engine::TypeBuilder<AssetBundleMapping>& type);

  struct Value {
    static void Describe(engine::TypeBuilder<Value>& type);

    std::string bundleName;
    // Of the asset within the bundle; empty for none.
    std::string extension;
  };

  // Nullptr when no bundle has it.
  const Value* Find(const std::string& assetName) const;

  // An invalid-operation error when the lists differ in length.
  void OnAfterLoad() override;

 private:
  // Side by side, as they are stored.
  std::vector<std::string> keyList_;
  std::vector<Value> valueList_;
  std::map<std::string, Value> map_;
};

}  // namespace Brumbold::AssetManagement
