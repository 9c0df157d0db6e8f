#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/scenes.h"
#include "engine/type/enumeration.h"
#include "framework/kernel/managed_object.h"
#include "framework/kernel/manager.h"
#include "framework/kernel/scene_interface.h"

namespace Brumbold {

// Switches between main scenes, and loads additional scenes beside the main one. Additional scenes
// are loaded one at a time, in the order of the requests.
class SceneManager final : public Manager {
 public:
  ENGINE_BASES(SceneManager, Manager);

  static constexpr std::string_view logCategory = "Brumbold.SceneManager";

  // The steps of switching to another main scene. WaitingForActivation is never entered.
  enum class State {
    Idle = 0,
    LoadingScene = 1,
    WaitingForActivation = 2,
    Activated = 3,
    PreparingLoad = 4,
    LoadingAssets = 5
  };

  using IScene = SceneManagement::IScene;
  using ISceneLoadHandle = SceneManagement::ISceneLoadHandle;
  class Scene;

  using PrepareLoadAssets = std::function<void(std::function<void(bool)>)>;
  using LoadAssets = std::function<void(std::function<void()>)>;

  State GetState() const { return currentState_; }
  bool IsBusy() const { return currentState_ != State::Idle; }
  // The scene that the game started with. A restart returns to it.
  const std::string& GetFirstSceneName() const { return firstSceneName_; }
  // Whether this manager is loading a scene with this name.
  bool IsManagedSceneLoad(const std::string& sceneName) const;

  // Set the functions that load the assets of a main scene: PrepareLoadAssets reports whether the
  // assets can be loaded, and LoadAssets loads them. Call each setter at most once per scene, in
  // OnInitialise of the component that starts the scene (Initialiser).
  void SetPrepareLoadAssetsAction(PrepareLoadAssets action);
  void SetLoadAssetsAction(LoadAssets action);

  // Replaces the main scene, even if the returned handle is cancelled.
  std::shared_ptr<ISceneLoadHandle> LoadScene(const std::string& sceneName);

  // Loads a scene in addition to the current ones. completionAction gets nullptr if the scene could
  // not be loaded. If the load is cancelled, only cancelAction is called.
  std::shared_ptr<ISceneLoadHandle> LoadSceneAdditive(
      const std::string& sceneName,
      std::function<void(const std::shared_ptr<IScene>&)> completionAction,
      std::function<void()> cancelAction = nullptr);

  enum class Persistence { UntilNextScene, UntilShutdown };
  std::shared_ptr<IScene> CreateScene(
      const std::string& name, Persistence persistence,
      const std::vector<engine::Ref<engine::SceneObject>>& transferObjectList);

  // Accepts only scenes that this manager has loaded or created.
  void SetActiveScene(const std::shared_ptr<IScene>& sceneInterface);

  // Call this after loading a main scene without LoadScene. Waits until the scene's initialiser has
  // called SetLoadAssetsAction, and then loads the scene's assets. Only tests call this function.
  void OnSceneLoaded(const std::shared_ptr<engine::Scene>& scene);

  void OnStart() override;
  void OnActivate(bool firstActivation) override;
  void OnShutdown() override;

 private:
  struct AdditiveSceneLoader {
    std::string sceneName;
    std::shared_ptr<Scene> scene;
    std::function<void(const std::shared_ptr<IScene>&)> completionAction;
  };

  engine::Routine SwitchScene(std::string sceneName, std::shared_ptr<Scene> handle,
                              std::shared_ptr<engine::SceneOperation> load);
  // Runs the loads in additiveSceneLoaders_ until there are no more.
  engine::Routine RunAdditiveLoads();
  engine::Routine RunAdditiveLoad(AdditiveSceneLoader loader);
  // Reports the end of a load that wasn't cancelled. loadedScene is nullptr if the load failed.
  void CompleteAdditiveLoad(const AdditiveSceneLoader& loader,
                            const std::shared_ptr<engine::Scene>& loadedScene);
  engine::Routine SwitchToLoadedScene(std::shared_ptr<engine::Scene> scene);
  void EnterLoadingAssets(const std::string& loadedSceneName);
  void ContinueLoadingAssets(const std::string& loadedSceneName, bool success);
  // Ends the loading and returns the name of the previous scene. Call this before sending
  // notifications, because a listener may already load the next scene.
  std::string EndLoading(const std::string& loadedSceneName);
  void ProcessUnloadSceneList();
  void RemoveLoadingScene(const std::string& sceneName);

  State currentState_ = State::Idle;
  std::shared_ptr<engine::Scene> currentScene_;
  PrepareLoadAssets prepareLoadAssets_;
  LoadAssets loadAssets_;
  std::vector<std::shared_ptr<Scene>> unloadSceneList_;
  std::string previousSceneName_;
  // The names of the scenes being loaded, main and additional, in the order of the requests.
  std::vector<std::string> loadingSceneNames_;
  std::string firstSceneName_;
  // The additional scenes that wait for their turn. The one that is being loaded isn't included.
  std::deque<AdditiveSceneLoader> additiveSceneLoaders_;
  // Whether RunAdditiveLoads is running.
  bool loadingAdditively_ = false;
};

// A scene that the manager has loaded or created, or is still loading. Unless it is persistent, it
// is unloaded when the next main scene takes over.
class SceneManager::Scene final : public ManagedObject<SceneManager>,
                                  public SceneManagement::IScene,
                                  public SceneManagement::ISceneLoadHandle,
                                  public std::enable_shared_from_this<Scene> {
 public:
  enum class State { Loading = 0, Loaded = 1, Unloaded = 2, Cancelled = 3, Failed = 4 };

  explicit Scene(std::function<void()> cancelAction = nullptr)
      : cancelAction_(std::move(cancelAction)) {}

  State GetState() const { return state_; }
  const std::shared_ptr<engine::Scene>& GetEngineScene() const { return engineScene_; }
  std::string ToString() const;

  std::string GetName() const override;
  std::vector<engine::Ref<engine::SceneObject>> GetRootSceneObjectList() const override;
  void TransferRootSceneObjects(
      const std::vector<engine::Ref<engine::SceneObject>>& rootSceneObjectList) override;
  engine::Ref<engine::SceneObject> CreateSceneObject(const std::string& name) override;
  void Unload(SceneManagement::DestroySceneObjects destroySceneObjects) override;
  void Persist() override;
  void SetActive(bool active) override;

  // Only a scene that is still being loaded can be cancelled.
  bool Cancel() override;

  void OnShutdown() override;

 private:
  friend class SceneManager;

  void MarkLoaded(std::shared_ptr<engine::Scene> engineScene);
  void Fail();
  void DeactivateRootObjects();
  // Activates the objects that DeactivateRootObjects has deactivated.
  void ReactivateRootObjects();
  void UnloadInternal(SceneManagement::DestroySceneObjects destroySceneObjects);

  std::shared_ptr<engine::Scene> engineScene_;
  State state_ = State::Loading;
  std::function<void()> cancelAction_;
  bool isActive_ = true;
  std::vector<engine::Ref<engine::SceneObject>> disabledRootObjects_;
};

ENGINE_ENUMERATION(SceneManager::State, Idle, LoadingScene, WaitingForActivation, Activated,
                   PreparingLoad, LoadingAssets);
ENGINE_ENUMERATION(SceneManager::Scene::State, Loading, Loaded, Unloaded, Cancelled, Failed);

}  // namespace Brumbold
