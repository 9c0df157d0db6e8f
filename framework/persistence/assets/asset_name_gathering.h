#pragma once

#include <map>
#include <set>
#include <string>

#include "framework/kernel/debug_log_type.h"
#include "framework/persistence/assets/asset_manager.h"

namespace Brumbold::AssetManagement {

using AssetsByName = std::map<std::string, engine::Ref<engine::Object>>;

// Collects the names of assets from several places, to load them all in one go.
class AssetNameGathering final : public IDebugLogType {
 public:
  // An empty name is ignored.
  void Add(const std::string& assetName);
  // Returns whether the name was there.
  bool Remove(const std::string& assetName) { return assetNames_.erase(assetName) > 0; }
  template <typename TNames>
  void RemoveRange(const TNames& assetNames) {
    for (const std::string& assetName : assetNames) {
      Remove(assetName);
    }
  }

  // Once all loads have ended, calls `callbacks.OnComplete` with the assets that could be loaded.
  // Reports each failure or cancellation to `callbacks` immediately. The returned handle can only
  // cancel one of the loads, not all of them.
  AssetManager::Handle LoadAssets(AssetManager& assetManager,
                                  DefaultAsynchronousOperation<AssetsByName> callbacks) const;

 private:
  std::set<std::string> assetNames_;
};

}  // namespace Brumbold::AssetManagement
