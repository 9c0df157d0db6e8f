#pragma once

#include <functional>
#include <memory>
#include <string>

#include "framework/kernel/asset_handle.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/scene_interface.h"

namespace Brumbold {

class DebugManager;
class SaveGameManager;
class SceneManager;

namespace AssetManagement {
class AssetManager;
}

namespace Hierarchy {

// Initialises a scene that loads assets, and tells every manager about each phase of the loading.
class SceneInitialiser : public Initialiser {
 public:
  static void Describe(engine::TypeBuilder<SceneInitialiser>& type);

  using SceneReference = std::shared_ptr<SceneManagement::IScene>;
  using AssetHandle = std::shared_ptr<AssetManagement::IAssetHandle>;

  // The scene that contains this initialiser.
  const SceneReference& GetScene() const { return scene_; }
  // The asset scene: an additional scene that this initialiser loads. Null until it has loaded, or
  // if there is none.
  const SceneReference& GetAssetScene() const { return assetScene_; }

  const engine::Ref<SceneManager>& GetSceneManager() const { return sceneManager_; }
  const engine::Ref<AssetManagement::AssetManager>& GetAssetManager() const {
    return assetManager_;
  }
  const engine::Ref<DebugManager>& GetDebugManager() const { return debugManager_; }
  // Returns the manager that saves the values of this scene's managers.
  virtual engine::Ref<SaveGameManager> GetSaveGameManager() const = 0;

  // Decides whether loading may begin, and passes the decision to completionAction, now or later.
  virtual void PrepareLoadAssets(std::function<void(bool)> completionAction);
  // Pass parentHandle to further loads, so that the scene waits for them.
  virtual void OnLoadSceneAssets(const AssetHandle& parentHandle);
  virtual void OnAssetSceneLoaded(const SceneReference& scene, const AssetHandle& parentHandle);
  virtual void OnAssetLoadingComplete(const SceneReference& scene);
  virtual void OnLoadingComplete() {}

  void OnInitialise() override;
  void OnDeactivate() override;
  void OnCreated() override;

 private:
  void LoadAssets(std::function<void()> completionAction);
  void HandleAssetSceneLoaded(const SceneReference& scene);
  // Runs one phase of the loading. If the phase throws, reports the exception together with the
  // current start-up step, and throws it again.
  void RunPhase(const std::function<void()>& phase);

  std::string assetSceneName_;
  bool makeAssetSceneActive_ = true;
  SceneReference scene_;
  SceneReference assetScene_;
  AssetHandle rootHandle_;
  engine::Ref<SceneManager> sceneManager_;
  engine::Ref<AssetManagement::AssetManager> assetManager_;
  engine::Ref<DebugManager> debugManager_;
};

}  // namespace Hierarchy

}  // namespace Brumbold
