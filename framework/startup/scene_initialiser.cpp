/*
 * Controls how a scene loads its assets and tells the managers about each step. OnInitialise gives
 * the scene manager two callbacks, one that decides whether loading may begin and one that starts
 * it. LoadAssets then creates a root handle, with or without an asset scene, and managers attach
 * their own loads to it. When everything below the root has ended, the completion phases run. Each
 * phase goes through RunPhase, so that an exception is reported before it travels on.
 */
#include "framework/startup/scene_initialiser.h"

#include <utility>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/debug_manager.h"
#include "framework/kernel/engine_scene_helper.h"
#include "framework/kernel/notification_manager.h"
#include "framework/kernel/scene_manager.h"
#include "framework/kernel/scene_notifications.h"
#include "framework/persistence/assets/asset_manager.h"
#include "framework/persistence/save/save_game_manager.h"

namespace Brumbold::Hierarchy {

namespace {

// Wraps the scene that contains the SceneInitialiser, so that this scene can be used as an IScene.
// Only the scene manager may unload it.
class InitialiserScene final : public SceneManagement::IScene {
 public:
  // Shares ownership, so the engine's scene object exists at least as long as this wrapper.
  explicit InitialiserScene(std::shared_ptr<engine::Scene> engineScene)
      : engineScene_(std::move(engineScene)) {}

  std::string GetName() const override { return engineScene_->GetName(); }
  std::vector<engine::Ref<engine::SceneObject>> GetRootSceneObjectList() const override {
    return engineScene_->GetRootObjects();
  }
  void TransferRootSceneObjects(
      const std::vector<engine::Ref<engine::SceneObject>>& rootSceneObjectList) override {
    SceneManagement::TransferRootSceneObjects(engineScene_, rootSceneObjectList);
  }
  engine::Ref<engine::SceneObject> CreateSceneObject(const std::string& name) override {
    return SceneManagement::CreateRootSceneObject(engineScene_, name);
  }

  // Code that holds this scene as an IScene can't use this function or the two below it, because
  // all three throw.
  void Unload(SceneManagement::DestroySceneObjects) override {
    throw engine::InvalidOperationError("Cannot manually unload an initialiser scene");
  }
  void Persist() override {
    throw engine::NotImplementedError("Persist not implemented on initialiser scene");
  }
  void SetActive(bool) override {
    throw engine::NotImplementedError("Enable not implemented on initialiser scene");
  }

 private:
  std::shared_ptr<engine::Scene> engineScene_;
};

}  // namespace

void SceneInitialiser::Describe(engine::TypeBuilder<SceneInitialiser>& type) {
  type.Base<Initialiser>();
  // Only these two members are described. The others are filled in while the scene is created,
  // initialised and loaded.
  ENGINE_MEMBERS(SceneInitialiser, assetSceneName_, makeAssetSceneActive_);
}

// Allows loading at once. An override may keep completionAction and call it later.
void SceneInitialiser::PrepareLoadAssets(std::function<void(bool)> completionAction) {
  completionAction(true);
}

// This and the next two functions pass the phase on to the managers. An override has to call the
// base version, or the managers won't hear of the phase.
void SceneInitialiser::OnLoadSceneAssets(const AssetHandle& parentHandle) {
  for (const engine::Ref<BaseManager>& manager : GetAcquiredManagers()) {
    manager->OnLoadSceneAssets(parentHandle);
  }
}

void SceneInitialiser::OnAssetSceneLoaded(const SceneReference& scene,
                                          const AssetHandle& parentHandle) {
  // Happens before the managers are called, so their OnAssetSceneLoaded runs after the switch.
  if (makeAssetSceneActive_) {
    sceneManager_->SetActiveScene(scene);
  }
  for (const engine::Ref<BaseManager>& manager : GetAcquiredManagers()) {
    manager->OnAssetSceneLoaded(scene, parentHandle);
  }
}

void SceneInitialiser::OnAssetLoadingComplete(const SceneReference& scene) {
  for (const engine::Ref<BaseManager>& manager : GetAcquiredManagers()) {
    manager->OnAssetLoadingComplete(scene);
  }
}

void SceneInitialiser::OnInitialise() {
  Initialiser::OnInitialise();
  sceneManager_ = AcquireManager<SceneManager>();
  assetManager_ = AcquireManager<AssetManagement::AssetManager>();
  debugManager_ = AcquireManager<DebugManager>();
  // Both callbacks hold a plain `this`, so the initialiser must still exist whenever the scene
  // manager calls them.
  sceneManager_->SetPrepareLoadAssetsAction([this](std::function<void(bool)> completionAction) {
    PrepareLoadAssets(std::move(completionAction));
  });
  sceneManager_->SetLoadAssetsAction(
      [this](std::function<void()> completionAction) { LoadAssets(std::move(completionAction)); });
}

void SceneInitialiser::OnDeactivate() {
  // Still null if there is no asset scene or it hasn't finished loading. Listeners then get no
  // unload notification, just as they got none for loading.
  if (assetScene_ != nullptr) {
    GetNotificationManager()->Trigger(NotificationAssetSceneUnloaded(assetScene_));
  }
  Initialiser::OnDeactivate();
}

void SceneInitialiser::OnCreated() {
  Initialiser::OnCreated();
  // Find the shared pointer to this object's scene, because InitialiserScene keeps one.
  const engine::Scene* const ownScene = GetSceneObject()->GetScene();
  // GetScene gives only a plain pointer, so this looks for the loaded scene with the same address.
  // If there is no match, scene_ stays null.
  for (const std::shared_ptr<engine::Scene>& scene :
       engine::GetService<engine::Scenes>().GetLoaded()) {
    if (scene.get() == ownScene) {
      scene_ = std::make_shared<InitialiserScene>(scene);
    }
  }
}

// Starts all loading of the scene. completionAction is called when the whole tree of loads has
// ended, not when this function returns.
void SceneInitialiser::LoadAssets(std::function<void()> completionAction) {
  const bool hasAssetScene = !assetSceneName_.empty();
  // Runs once rootHandle_ and all loads below it have ended.
  const auto finish = [this, hasAssetScene, completionAction = std::move(completionAction)] {
    // completionAction comes first and outside RunPhase, so an exception from it isn't reported
    // here and prevents both phases. OnAssetLoadingComplete is skipped without an asset scene, but
    // OnLoadingComplete runs in both cases.
    completionAction();
    if (hasAssetScene) {
      RunPhase([this] { OnAssetLoadingComplete(assetScene_); });
    }
    RunPhase([this] { OnLoadingComplete(); });
  };
  const AssetHandle noParent;
  if (hasAssetScene) {
    rootHandle_ = assetManager_->LoadAssetScene(
        assetSceneName_, [this](const SceneReference& scene) { HandleAssetSceneLoaded(scene); },
        noParent, finish);
  } else {
    // An empty group takes the place of the asset scene, so that managers still have a parent for
    // their loads and `finish` has something to wait for.
    rootHandle_ = assetManager_->CreateAssetLoadGroup({}, noParent, finish);
  }
  // The scene and its managers now add their own loads below rootHandle_.
  RunPhase([this] { OnLoadSceneAssets(rootHandle_); });
  // Listeners are told after the managers, and get the same handle as parent for their loads. If a
  // manager throws, this line isn't reached.
  GetNotificationManager()->Trigger(NotificationLoadSceneAssets(rootHandle_));
}

void SceneInitialiser::HandleAssetSceneLoaded(const SceneReference& scene) {
  // Set before the phase runs, so that GetAssetScene already returns the scene to overrides and
  // managers. The phase also needs rootHandle_, which LoadAssets assigns only when LoadAssetScene
  // has returned, so this callback must come after that.
  assetScene_ = scene;
  RunPhase([this] { OnAssetSceneLoaded(assetScene_, rootHandle_); });
  GetNotificationManager()->Trigger(NotificationAssetSceneLoaded(assetScene_));
}

void SceneInitialiser::RunPhase(const std::function<void()>& phase) {
  try {
    phase();
  } catch (...) {
    // The exception must be fetched inside the catch block, where it is still current. Throwing it
    // again stops the caller, so later phases and notifications don't run after a failure.
    InitialisationException(std::current_exception());
    throw;
  }
}

}  // namespace Brumbold::Hierarchy
