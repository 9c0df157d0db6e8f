#include "framework/kernel/scene_manager.h"

#include <algorithm>
#include <utility>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/performance_counter_helper.h"
#include "framework/kernel/scene_notifications.h"

namespace Brumbold {

using engine::GetService;
using engine::Scenes;

namespace {

void DeactivateRootObjects(const engine::Scene& scene) {
  for (const engine::Ref<engine::SceneObject>& root : scene.GetRootObjects()) {
    root->SetActive(false);
  }
}

}  // namespace

bool SceneManager::IsManagedSceneLoad(const std::string& sceneName) const {
  return std::find(loadingSceneNames_.begin(), loadingSceneNames_.end(), sceneName) !=
         loadingSceneNames_.end();
}

void SceneManager::SetPrepareLoadAssetsAction(PrepareLoadAssets action) {
  if (!GetInitialiser()->IsInInitialise()) {
    throw engine::InvalidOperationError(
        "PrepareLoadAssetsAction can only be assigned from Initialiser.OnInitialise");
  }
  if (prepareLoadAssets_) {
    throw engine::InvalidOperationError("PrepareLoadAssets action has already been assigned");
  }
  prepareLoadAssets_ = std::move(action);
}

void SceneManager::SetLoadAssetsAction(LoadAssets action) {
  if (!GetInitialiser()->IsInInitialise()) {
    throw engine::InvalidOperationError(
        "LoadAssetsAction can only be assigned from Initialiser.OnInitialise");
  }
  if (loadAssets_) {
    throw engine::InvalidOperationError("LoadAssets action has already been assigned");
  }
  loadAssets_ = std::move(action);
}

std::shared_ptr<SceneManager::ISceneLoadHandle> SceneManager::LoadScene(
    const std::string& sceneName) {
  if (currentState_ != State::Idle) {
    throw engine::InvalidOperationError("Cannot load a scene when SceneManager is in state " +
                                        engine::GetEnumerationName(currentState_));
  }
  if (sceneName == currentScene_->GetName()) {
    throw engine::ArgumentError("Cannot load into a scene from within itself (" + sceneName + ")");
  }
  // Keep the current scene until the new one has been loaded. SwitchScene unloads it then.
  const std::shared_ptr<engine::SceneOperation> load = GetService<Scenes>().LoadAdditive(sceneName);
  if (load == nullptr) {
    throw engine::InvalidOperationError("There is no scene \"" + sceneName + "\"");
  }
  loadingSceneNames_.push_back(sceneName);
  currentState_ = State::LoadingScene;
  const std::shared_ptr<Scene> handle = CreateManagedObject<Scene>();
  StartRoutine(SwitchScene(sceneName, handle, load));
  return handle;
}

engine::Routine SceneManager::SwitchScene(std::string sceneName, std::shared_ptr<Scene> handle,
                                          std::shared_ptr<engine::SceneOperation> load) {
  // Don't correct the spelling of "Wai", because it is part of the measurement's name.
  const auto timing = PerformanceCounterHelper::BeginTiming("WaiForSceneLoad." + sceneName);
  // Each assignment to `step` ends the measurement of the previous step.
  auto step = PerformanceCounterHelper::BeginTiming(timing, "loadingSceneOperation");
  co_await engine::Until(load);
  RemoveLoadingScene(sceneName);
  if (load->GetScene() == nullptr) {
    // Stay in the current scene. The engine has already reported the error.
    handle->Fail();
    currentState_ = State::Idle;
    co_return;
  }
  const std::shared_ptr<engine::Scene> previousScene = currentScene_;
  currentScene_ = load->GetScene();
  GetService<Scenes>().SetActive(currentScene_);
  handle->engineScene_ = currentScene_;
  handle->cancelAction_ = nullptr;
  Trigger(SceneManagement::SceneLoadedNotification(handle));

  // Wait until the new scene's initialiser has acquired and activated this manager, which happens
  // in the scene's first frame.
  step = PerformanceCounterHelper::BeginTiming(timing, "Activation");
  co_await engine::Until([this] { return currentState_ == State::Activated; });
  step = PerformanceCounterHelper::BeginTiming(timing, "UnloadUnusedAssets");
  co_await engine::Until(GetService<Scenes>().Unload(previousScene));
  EnterLoadingAssets(sceneName);
}

std::shared_ptr<SceneManager::ISceneLoadHandle> SceneManager::LoadSceneAdditive(
    const std::string& sceneName,
    std::function<void(const std::shared_ptr<IScene>&)> completionAction,
    std::function<void()> cancelAction) {
  // The queue doesn't contain the scene that is being loaded right now. That one can be requested
  // again.
  const auto isSameScene = [&sceneName](const AdditiveSceneLoader& queued) {
    const bool isCancelled = queued.scene->GetState() == Scene::State::Cancelled;
    return queued.sceneName == sceneName && !isCancelled;
  };
  if (std::any_of(additiveSceneLoaders_.begin(), additiveSceneLoaders_.end(), isSameScene)) {
    throw engine::DuplicateKeyError("An item with the same key has already been added. Key: " +
                                    sceneName);
  }
  const std::shared_ptr<Scene> scene = CreateManagedObject<Scene>(std::move(cancelAction));
  loadingSceneNames_.push_back(sceneName);
  additiveSceneLoaders_.push_back({sceneName, scene, std::move(completionAction)});
  if (!loadingAdditively_) {
    StartRoutine(RunAdditiveLoads());
  }
  return scene;
}

engine::Routine SceneManager::RunAdditiveLoads() {
  loadingAdditively_ = true;
  while (!additiveSceneLoaders_.empty()) {
    AdditiveSceneLoader loader = std::move(additiveSceneLoaders_.front());
    additiveSceneLoaders_.pop_front();
    co_await RunAdditiveLoad(std::move(loader));
  }
  loadingAdditively_ = false;
}

engine::Routine SceneManager::RunAdditiveLoad(AdditiveSceneLoader loader) {
  const auto timing =
      PerformanceCounterHelper::BeginTiming("AdditiveSceneLoader(" + loader.sceneName + ")");
  // Each assignment to `step` ends the measurement of the previous step.
  auto step = PerformanceCounterHelper::BeginTiming(timing, "loadingSceneOperation");
  std::shared_ptr<engine::Scene> loadedScene;
  const bool wasCancelledInQueue = loader.scene->GetState() == Scene::State::Cancelled;
  if (!wasCancelledInQueue) {
    const std::shared_ptr<engine::SceneOperation> load =
        GetService<Scenes>().LoadAdditive(loader.sceneName);
    if (load != nullptr) {
      co_await engine::Until(load);
      loadedScene = load->GetScene();
    } else {
      // There is no scene with this name. Wait one frame before reporting that, because
      // LoadSceneAdditive must return before the completion callback is called.
      co_await engine::NextFrame();
    }
  }
  RemoveLoadingScene(loader.sceneName);

  if (loader.scene->GetState() == Scene::State::Cancelled) {
    if (loadedScene != nullptr) {
      step = PerformanceCounterHelper::BeginTiming(timing, "UnloadSceneDueToCancel");
      // Deactivate the objects, so that they don't start. The load was cancelled, so nobody has
      // prepared what they need.
      DeactivateRootObjects(*loadedScene);
      co_await engine::Until(GetService<Scenes>().Unload(loadedScene));
    }
    co_return;
  }

  step = PerformanceCounterHelper::BeginTiming(timing, "CompletionAction");
  // An exception in the completion callback must not stop the loads that follow.
  engine::CatchAndLog(engine::Ref<engine::Object>(this),
                      [&] { CompleteAdditiveLoad(loader, loadedScene); });
}

void SceneManager::CompleteAdditiveLoad(const AdditiveSceneLoader& loader,
                                        const std::shared_ptr<engine::Scene>& loadedScene) {
  if (loadedScene == nullptr) {
    loader.scene->Fail();
    if (loader.completionAction) {
      loader.completionAction(nullptr);
    }
    return;
  }
  loader.scene->MarkLoaded(loadedScene);
  if (loader.completionAction) {
    loader.completionAction(loader.scene);
  }
  Trigger(SceneManagement::SceneLoadedNotification(loader.scene));
}

std::shared_ptr<SceneManager::IScene> SceneManager::CreateScene(
    const std::string& name, Persistence persistence,
    const std::vector<engine::Ref<engine::SceneObject>>& transferObjectList) {
  const std::shared_ptr<Scene> scene = CreateManagedObject<Scene>();
  if (persistence == Persistence::UntilShutdown) {
    PersistManagedObject(*scene);
  }
  scene->MarkLoaded(GetService<Scenes>().CreateScene(name));
  scene->TransferRootSceneObjects(transferObjectList);
  return scene;
}

void SceneManager::SetActiveScene(const std::shared_ptr<IScene>& sceneInterface) {
  const std::shared_ptr<Scene> scene = std::dynamic_pointer_cast<Scene>(sceneInterface);
  if (scene == nullptr) {
    throw engine::InvalidCastError("The scene does not belong to the scene manager.");
  }
  GetService<Scenes>().SetActive(scene->GetEngineScene());
}

void SceneManager::OnSceneLoaded(const std::shared_ptr<engine::Scene>& scene) {
  if (!IsManagedSceneLoad(scene->GetName())) {
    StartRoutine(SwitchToLoadedScene(scene));
  }
}

engine::Routine SceneManager::SwitchToLoadedScene(std::shared_ptr<engine::Scene> scene) {
  currentScene_ = std::move(scene);
  co_await engine::Until([this] { return loadAssets_ != nullptr; });
  EnterLoadingAssets(currentScene_->GetName());
}

void SceneManager::OnStart() {
  currentScene_ = GetService<Scenes>().GetActive();
  firstSceneName_ = currentScene_->GetName();
  EnterLoadingAssets(firstSceneName_);
}

void SceneManager::OnActivate(bool firstActivation) {
  Manager::OnActivate(firstActivation);
  // A new main scene has taken over. Unload the additional scenes of the previous one.
  ProcessUnloadSceneList();
  currentState_ = State::Activated;
}

void SceneManager::OnShutdown() {
  // Unload the scenes that OnDeactivate has added to the list. Usually OnActivate does that, but it
  // isn't called any more.
  ProcessUnloadSceneList();
  Manager::OnShutdown();
  // Also unload the persistent scenes, which Manager::OnShutdown has added to unloadSceneList_.
  ProcessUnloadSceneList();
}

void SceneManager::EnterLoadingAssets(const std::string& loadedSceneName) {
  const auto timing =
      PerformanceCounterHelper::BeginTiming("EnterLoadingAssets." + loadedSceneName);
  const auto proceed = [this, loadedSceneName, timing](bool success) {
    ContinueLoadingAssets(loadedSceneName, success);
    PerformanceCounterHelper::EndTiming(timing);
  };
  if (!prepareLoadAssets_) {
    constexpr bool success = true;
    proceed(success);
    return;
  }
  currentState_ = State::PreparingLoad;
  // Clear the member, because the next scene must be able to set its own function.
  const PrepareLoadAssets prepare = std::exchange(prepareLoadAssets_, nullptr);
  prepare(proceed);
}

void SceneManager::ContinueLoadingAssets(const std::string& loadedSceneName, bool success) {
  // Clear the member in any case, because the next scene must be able to set its own function.
  const LoadAssets load = std::exchange(loadAssets_, nullptr);
  if (!success) {
    // The scene stays without its assets, but another scene can be loaded now.
    currentState_ = State::Idle;
    return;
  }
  const bool hasAssets = load != nullptr;
  if (!hasAssets) {
    const std::string previousScene = EndLoading(loadedSceneName);
    Trigger(NotificationSceneTransitionComplete(previousScene, loadedSceneName));
    return;
  }
  currentState_ = State::LoadingAssets;
  Trigger(NotificationBeforeLoadSceneAssets());
  load([this, loadedSceneName] {
    const std::string previousScene = EndLoading(loadedSceneName);
    Trigger(NotificationLoadSceneAssetsComplete());
    Trigger(NotificationSceneTransitionComplete(previousScene, loadedSceneName));
  });
}

std::string SceneManager::EndLoading(const std::string& loadedSceneName) {
  currentState_ = State::Idle;
  return std::exchange(previousSceneName_, loadedSceneName);
}

void SceneManager::ProcessUnloadSceneList() {
  const std::vector<std::shared_ptr<Scene>> scenes = std::exchange(unloadSceneList_, {});
  for (const std::shared_ptr<Scene>& scene : scenes) {
    scene->UnloadInternal(SceneManagement::DestroySceneObjects::No);
  }
}

void SceneManager::RemoveLoadingScene(const std::string& sceneName) {
  const auto found = std::find(loadingSceneNames_.begin(), loadingSceneNames_.end(), sceneName);
  if (found != loadingSceneNames_.end()) {
    loadingSceneNames_.erase(found);
  }
}

}  // namespace Brumbold
