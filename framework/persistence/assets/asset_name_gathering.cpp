#include "framework/persistence/assets/asset_name_gathering.h"

#include <memory>
#include <utility>

#include "engine/base/errors.h"

namespace Brumbold::AssetManagement {

void AssetNameGathering::Add(const std::string& assetName) {
  if (!assetName.empty()) {
    assetNames_.insert(assetName);
  }
}

AssetManager::Handle AssetNameGathering::LoadAssets(
    AssetManager& assetManager, DefaultAsynchronousOperation<AssetsByName> callbacks) const {
  if (assetNames_.empty()) {
    throw engine::InvalidOperationError("Must have assets in order to load them.");
  }
  const auto assets = std::make_shared<AssetsByName>();
  // Start each load as a child of the previous one. This way, the first load's finalise action runs
  // once all loads have ended.
  std::function<void()> finaliseAction = [callbacks, assets] { callbacks.OnComplete(*assets); };
  AssetManager::Handle handle;
  for (const std::string& assetName : assetNames_) {
    handle = assetManager.LoadAsset<engine::Object>(
        assetName,
        DefaultAsynchronousOperation<engine::Ref<engine::Object>>(
            [assets, assetName](const engine::Ref<engine::Object>& asset) {
              assets->emplace(assetName, asset);
            },
            callbacks),
        handle, std::exchange(finaliseAction, nullptr));
  }
  return handle;
}

}  // namespace Brumbold::AssetManagement
