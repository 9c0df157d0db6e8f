#include "framework/persistence/assets/asset_name_gathering.h"

#include <memory>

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
  // Start each load as a child of the previous one. This way, the first load is finalised once all
  // loads have ended.
  AssetManager::Handle previousLoad;
  for (const std::string& assetName : assetNames_) {
    const auto storeAsset = [assets, assetName](const engine::Ref<engine::Object>& asset) {
      assets->emplace(assetName, asset);
    };
    std::function<void()> finaliseAction;
    const bool isFirstLoad = previousLoad == nullptr;
    if (isFirstLoad) {
      finaliseAction = [callbacks, assets] { callbacks.OnComplete(*assets); };
    }
    previousLoad = assetManager.LoadAsset<engine::Object>(
        assetName, DefaultAsynchronousOperation<engine::Ref<engine::Object>>(storeAsset, callbacks),
        previousLoad, finaliseAction);
  }
  // Cancelling this handle only cancels the last load.
  return previousLoad;
}

}  // namespace Brumbold::AssetManagement
