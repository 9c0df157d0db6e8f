/*
 * Keeps loaded assets under their names, so that a later request loads only the names still
 * missing. Each load runs through the asset manager fetched in Setup, and its completion callback
 * stores the results in the map before passing them on. Until that callback has run, lookups
 * through FindAsset don't see the new assets.
 */
#include "framework/persistence/assets/asset_cache.h"

#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"

namespace Brumbold::AssetManagement {

engine::Ref<AssetCache> AssetCache::Create(const Hierarchy::IInitialiser& initialiser) {
  const engine::Ref<AssetCache> cache = engine::CreateDataAsset<AssetCache>();
  cache->Setup(initialiser);
  return cache;
}

void AssetCache::Setup(const Hierarchy::IInitialiser& initialiser) {
  assetManager_ = initialiser.GetManager<AssetManager>();
}

AssetManager::Handle AssetCache::LoadAssets(AssetNameGathering& assetNames,
                                            DefaultAsynchronousOperation<AssetsByName> callbacks) {
  // Don't load assets again that are already cached.
  for (const auto& [assetName, asset] : assetsByName_) {
    assetNames.Remove(assetName);
  }
  const auto keepAssets = [cache = engine::Ref<AssetCache>(this),
                           callbacks](const AssetsByName& assets) {
    // The cache may have been destroyed in the meantime.
    if (cache) {
      for (const auto& [assetName, asset] : assets) {
        cache->assetsByName_[assetName] = asset;
      }
    }
    // Comes after the assets are stored, so that the caller's callback can already look them up in
    // this cache.
    callbacks.OnComplete(assets);
  };
  loadHandle_ = assetNames.LoadAssets(
      *assetManager_, DefaultAsynchronousOperation<AssetsByName>(keepAssets, callbacks));
  return loadHandle_;
}

void AssetCache::Reset() {
  EngineDataAsset::Reset();
  Helper::HandleHelper::CancelAndMakeDefault(loadHandle_);
  assetsByName_.clear();
}

void AssetCache::Dispose() {
  Reset();
  EngineDataAsset::Dispose();
}

const engine::Ref<engine::Object>* AssetCache::FindAsset(const std::string& assetName) const {
  const auto found = assetsByName_.find(assetName);
  // Points to the map's own entry, so don't keep the result across Reset, which clears the map.
  return found != assetsByName_.end() ? &found->second : nullptr;
}

}  // namespace Brumbold::AssetManagement
