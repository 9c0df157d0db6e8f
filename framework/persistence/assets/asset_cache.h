#pragma once

#include <optional>
#include <string>

#include "engine/base/errors.h"
#include "engine/scene/scene_object.h"
#include "framework/kernel/engine_data_asset.h"
#include "framework/persistence/assets/asset_name_gathering.h"

namespace Brumbold::Hierarchy {
class IInitialiser;
}

namespace Brumbold::AssetManagement {

// Finds loaded assets by name. Throws InvalidCastError if an asset doesn't have the requested
// class.
class IAssetCacheQuerying {
 public:
  virtual ~IAssetCacheQuerying() = default;

  bool Contains(const std::string& assetName) const { return FindAsset(assetName) != nullptr; }

  // Throws KeyNotFoundError if the asset isn't cached.
  template <typename TAsset>
  engine::Ref<TAsset> GetAsset(const std::string& assetName) const {
    if (const std::optional<engine::Ref<TAsset>> asset = TryGetAsset<TAsset>(assetName)) {
      return *asset;
    }
    throw engine::KeyNotFoundError("There is no asset '" + assetName + "' in the cache.");
  }
  template <typename TAsset>
  std::optional<engine::Ref<TAsset>> TryGetAsset(const std::string& assetName) const;

  // Like GetAsset and TryGetAsset, but return a component of the cached scene object. The reference
  // is empty if the object has no such component.
  template <typename TComponent>
  engine::Ref<TComponent> GetComponent(const std::string& assetName) const {
    return GetAsset<engine::SceneObject>(assetName)->template GetComponent<TComponent>();
  }
  template <typename TComponent>
  std::optional<engine::Ref<TComponent>> TryGetComponent(const std::string& assetName) const {
    const auto sceneObject = TryGetAsset<engine::SceneObject>(assetName);
    return sceneObject ? std::optional((*sceneObject)->template GetComponent<TComponent>())
                       : std::nullopt;
  }

 protected:
  // Returns nullptr if the asset isn't cached.
  virtual const engine::Ref<engine::Object>* FindAsset(const std::string& assetName) const = 0;
};

template <typename TAsset>
std::optional<engine::Ref<TAsset>> IAssetCacheQuerying::TryGetAsset(
    const std::string& assetName) const {
  const engine::Ref<engine::Object>* asset = FindAsset(assetName);
  if (asset == nullptr) {
    return std::nullopt;
  }
  const engine::Ref<TAsset> found = asset->As<TAsset>();
  // If the asset has been destroyed, *asset is empty. Return an empty reference then.
  if (*asset && !found) {
    throw engine::InvalidCastError("The asset '" + assetName + "' is no " +
                                   engine::TypeOf<TAsset>().GetShortName() + ".");
  }
  return found;
}

// Keeps all assets that it has loaded until it is reset or disposed.
class AssetCache final : public EngineDataAsset, public IAssetCacheQuerying {
 public:
  ENGINE_BASES(AssetCache, EngineDataAsset);

  static engine::Ref<AssetCache> Create(const Hierarchy::IInitialiser& initialiser);

  // Loads the assets that aren't cached yet. Removes cached names from assetNames, and throws
  // InvalidOperationError if none remain. The callbacks get only the newly loaded assets.
  AssetManager::Handle LoadAssets(AssetNameGathering& assetNames,
                                  DefaultAsynchronousOperation<AssetsByName> callbacks);

  void Reset() override;
  void Dispose() override;

 protected:
  const engine::Ref<engine::Object>* FindAsset(const std::string& assetName) const override;

 private:
  void Setup(const Hierarchy::IInitialiser& initialiser);

  engine::Ref<AssetManager> assetManager_;
  // The handle of the latest load, which may have ended.
  AssetManager::Handle loadHandle_;
  AssetsByName assetsByName_;
};

}  // namespace Brumbold::AssetManagement
