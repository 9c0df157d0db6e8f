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

// Loads assets and scenes over several frames. Every load may hang beneath another one: the
// finalise action of a handle runs once, when the load itself and all beneath it have ended in any
// way. So whoever loads a group of things learns when all of them are there. A failure reaches only
// the operation of its own load, and a cancelled handle leaves those beneath it alone.
//
// While the completion of a load runs, further loads can still be hung beneath its handle.
class AssetManager final : public Manager {
 public:
  ENGINE_BASES(AssetManager, Manager);

  // Under which the loaders report errors.
  static constexpr std::string_view logCategory = "Brumbold.AssetManagement.AssetManager";

  using IHandle = IAssetHandle;
  using Handle = std::shared_ptr<IAssetHandle>;
  using Scene = std::shared_ptr<SceneManagement::IScene>;

  // The name is that of a resource. All who load it share the asset.
  template <typename TAsset>
  Handle LoadAsset(const std::string& assetName,
                   DefaultAsynchronousOperation<engine::Ref<TAsset>> asynchronousOperation,
                   const Handle& parentHandle = nullptr,
                   std::function<void()> finaliseAction = nullptr,
                   PersistDeactivate persistDeactivate = PersistDeactivate::No);

  // The same with a copy of the asset.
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

  // A parent without an asset of its own. Its completion comes one frame later, so the first loads
  // must be hung beneath it in the frame of its creation; its finalise action tells that all have
  // ended.
  Handle CreateAssetLoadGroup(DefaultAsynchronousOperation<> asynchronousOperation,
                              const Handle& parentHandle = nullptr,
                              std::function<void()> finaliseAction = nullptr,
                              PersistDeactivate persistDeactivate = PersistDeactivate::No);

  // Whether it comes out of a bundle.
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
