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

// The initialiser of a scene that loads assets. Each phase of the loading reaches every manager and
// is then published on the bus; the scene is ready when every load beneath its root handle has
// ended.
class SceneInitialiser : public Initialiser {
 public:
  static void Describe(engine::TypeBuilder<SceneInitialiser>& type);

  using SceneReference = std::shared_ptr<SceneManagement::IScene>;
  using AssetHandle = std::shared_ptr<AssetManagement::IAssetHandle>;

  // The scene of the initialiser itself.
  const SceneReference& GetScene() const { return scene_; }
  // Empty until it has been loaded, and in a scene that names none.
  const SceneReference& GetAssetScene() const { return assetScene_; }

  const engine::Ref<SceneManager>& GetSceneManager() const { return sceneManager_; }
  const engine::Ref<AssetManagement::AssetManager>& GetAssetManager() const {
    return assetManager_;
  }
  const engine::Ref<DebugManager>& GetDebugManager() const { return debugManager_; }
  // Where the managers of this scene keep their values.
  virtual engine::Ref<SaveGameManager> GetSaveGameManager() const = 0;

  // Answers whether the loading may begin, at once or later.
  virtual void PrepareLoadAssets(std::function<void(bool)> completionAction);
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
  // Runs a phase, and reports what it throws with the step that start-up had reached.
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
