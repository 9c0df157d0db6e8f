#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/instantiate.h"
#include "framework/kernel/asset_handle.h"
#include "framework/kernel/asynchronous_operation.h"
#include "framework/kernel/manager.h"
#include "framework/kernel/scene_interface.h"

namespace Brumbold {

class SceneManager;

namespace AssetManagement {

// Loads assets and scenes over several frames.
//
// A load can have other loads as children. Its finalise action runs once the load and all of its
// descendants have ended, successfully or not. Children can be added until then. Cancelling a load
// doesn't cancel its children.
class AssetManager final : public Manager {
 public:
  ENGINE_BASES(AssetManager, Manager);

  // The loaders report errors under this category.
  static constexpr std::string_view logCategory = "Brumbold.AssetManagement.AssetManager";

  using IHandle = IAssetHandle;
  using Handle = std::shared_ptr<IAssetHandle>;
  using Scene = std::shared_ptr<SceneManagement::IScene>;

  // Loads the resource with this name. All callers share the same asset.
  template <typename TAsset>
  Handle LoadAsset(const std::string& assetName,
                   DefaultAsynchronousOperation<engine::Ref<TAsset>> asynchronousOperation,
                   const Handle& parentHandle = nullptr,
                   std::function<void()> finaliseAction = nullptr,
                   PersistDeactivate persistDeactivate = PersistDeactivate::No);

  // Like LoadAsset, but the caller gets their own copy.
  template <typename TAsset>
  Handle CloneAsset(const std::string& assetName,
                    DefaultAsynchronousOperation<engine::Ref<TAsset>> asynchronousOperation,
                    const Handle& parentHandle = nullptr,
                    std::function<void()> finaliseAction = nullptr,
                    PersistDeactivate persistDeactivate = PersistDeactivate::No);

  Handle LoadAssetScene(const std::string& sceneName,
                        DefaultAsynchronousOperation<Scene> asynchronousOperation,
                        const Handle& parentHandle = nullptr,
                        std::function<void()> finaliseAction = nullptr,
                        PersistDeactivate persistDeactivate = PersistDeactivate::No);

  // Creates a parent for other loads, without an asset of its own. finaliseAction runs once all
  // children have ended. Start the first child in the same frame, because an empty group ends in
  // the next frame.
  Handle CreateAssetLoadGroup(DefaultAsynchronousOperation<> asynchronousOperation,
                              const Handle& parentHandle = nullptr,
                              std::function<void()> finaliseAction = nullptr,
                              PersistDeactivate persistDeactivate = PersistDeactivate::No);

  // Whether the asset is loaded from a bundle.
  bool IsAssetBundleAsset(const std::string& assetName) const;

  const engine::Ref<SceneManager>& GetSceneManager() const { return sceneManager_; }

  void OnInitialise() override;

 private:
  Handle Load(const std::string& assetName, const engine::Type& type,
              DefaultAsynchronousOperation<engine::Ref<engine::Object>> asynchronousOperation,
              const Handle& parentHandle, std::function<void()> finaliseAction,
              PersistDeactivate persistDeactivate);

  engine::Ref<SceneManager> sceneManager_;
};

template <typename TAsset>
AssetManager::Handle AssetManager::LoadAsset(
    const std::string& assetName,
    DefaultAsynchronousOperation<engine::Ref<TAsset>> asynchronousOperation,
    const Handle& parentHandle, std::function<void()> finaliseAction,
    PersistDeactivate persistDeactivate) {
  return Load(assetName, engine::TypeOf<TAsset>(),
              DefaultAsynchronousOperation<engine::Ref<engine::Object>>(
                  [asynchronousOperation](const engine::Ref<engine::Object>& asset) {
                    asynchronousOperation.OnComplete(asset.As<TAsset>());
                  },
                  asynchronousOperation),
              parentHandle, std::move(finaliseAction), persistDeactivate);
}

template <typename TAsset>
AssetManager::Handle AssetManager::CloneAsset(
    const std::string& assetName,
    DefaultAsynchronousOperation<engine::Ref<TAsset>> asynchronousOperation,
    const Handle& parentHandle, std::function<void()> finaliseAction,
    PersistDeactivate persistDeactivate) {
  return LoadAsset<TAsset>(assetName,
                           DefaultAsynchronousOperation<engine::Ref<TAsset>>(
                               [asynchronousOperation](const engine::Ref<TAsset>& asset) {
                                 asynchronousOperation.OnComplete(engine::InstantiateAs(asset));
                               },
                               asynchronousOperation),
                           parentHandle, std::move(finaliseAction), persistDeactivate);
}

}  // namespace AssetManagement

}  // namespace Brumbold
