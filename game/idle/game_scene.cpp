#include "game/idle/game_scene.h"

#include <string>
#include <utility>

#include "engine/base/services.h"
#include "engine/scene/scenes.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"
#include "framework/kernel/initialiser.h"
#include "framework/kernel/managed_behaviour.h"
#include "framework/persistence/assets/asset_manager.h"
#include "game/idle/idle_controller.h"
#include "game/idle/idle_game.h"
#include "game/rules/tap_layer.h"

namespace Game {

namespace {

// Returns the place that the player taps to open the building's menu. Empty if there is none.
engine::Ref<engine::Transform> FindTapTarget(const IBuilding& building) {
  for (const engine::Ref<engine::Collider>& collider :
       building.GetBuildingObject()->GetComponentsInChildren<engine::Collider>(
           engine::Inactive::Include)) {
    const engine::Ref<engine::SceneObject>& object = collider->GetSceneObject();
    if (object->GetLayer() == tapLayer) {
      return object->GetTransform();
    }
  }
  return {};
}

// The scenes of the worlds are called IdleGame_01, IdleGame_02 and so on.
std::string GetStadiumSceneName(int world) {
  const int number = world + 1;
  return (number < 10 ? "IdleGame_0" : "IdleGame_") + std::to_string(number);
}

// Searches the object and its children, unless the controller has already been found.
template <typename Controller>
void FindInChildren(engine::Ref<Controller>& controller, const engine::SceneObject& root,
                    engine::Inactive inactive) {
  if (!controller) {
    controller = root.GetComponentInChildren<Controller>(inactive);
  }
}

// Searches only the object itself, unless the controller has already been found.
template <typename Controller>
void FindInObject(engine::Ref<Controller>& controller, const engine::SceneObject& root) {
  if (!controller) {
    controller = root.GetComponent<Controller>();
  }
}

}  // namespace

GameScene::GameScene(IdleGame& game) : game_(game) {
}

GameScene::~GameScene() = default;

engine::Ref<engine::Camera> GameScene::GetMainCam() const {
  return mainCam_ ? mainCam_ : engine::Camera::GetMain();
}

void GameScene::FocusOnBuilding(AreaId areaId, UnlockEffect unlockEffect) {
  const engine::Ref<IBuilding> building =
      buildingsController_ ? buildingsController_->GetBuildingById(areaId) : nullptr;
  if (!building || !cameraController_) {
    return;
  }
  const engine::Ref<engine::Transform> target = FindTapTarget(*building);
  if (!target) {
    return;
  }
  constexpr float panSeconds = 1;
  cameraController_->PanToTarget(target, panSeconds, [building, unlockEffect] {
    if (building && unlockEffect == UnlockEffect::Yes) {
      building->PlayUnlockEffect();
    }
  });
}

void GameScene::LoadStadium(const Handle& parentHandle) {
  controllersToSetUp_.emplace();
  LoadSplitScene(0, parentHandle, nullptr);
}

void GameScene::LoadSplitScene(int world, const Handle& parentHandle,
                               std::function<void()> onComplete) {
  const std::string name = GetStadiumSceneName(world);
  game_.GetAssetManager()->LoadAssetScene(
      name,
      [this, world, name, onComplete = std::move(onComplete)](
          const std::shared_ptr<Brumbold::SceneManagement::IScene>& scene) {
        // New objects are created in the active scene. While another world's stadium is loaded,
        // that is the game's first scene.
        if (world == 0) {
          engine::Scenes& scenes = engine::GetService<engine::Scenes>();
          scenes.SetActive(scenes.Find(name));
        }
        splitScene_ = scene;
        SetupSplitScene();
        if (onComplete) {
          onComplete();
        }
      },
      parentHandle);
}

void GameScene::SetupSplitScene() {
  mainCam_ = engine::Camera::GetMain();
  for (const engine::Ref<engine::SceneObject>& root : splitScene_->GetRootSceneObjectList()) {
    FindInChildren(fieldManager_, *root, engine::Inactive::Exclude);
    FindInChildren(buildingsController_, *root, engine::Inactive::Exclude);
    FindInChildren(cameraController_, *root, engine::Inactive::Exclude);
    FindInChildren(adsController_, *root, engine::Inactive::Exclude);
    // This controller is inactive until the debug menu switches it on.
    FindInChildren(debugCameraController_, *root, engine::Inactive::Include);
    for (const engine::Ref<IdleController>& controller :
         root->GetComponentsInChildren<IdleController>(engine::Inactive::Include)) {
      // While the game starts, only collect the controllers, because the game isn't ready for them
      // yet.
      if (controllersToSetUp_) {
        controllersToSetUp_->push_back(controller);
      } else {
        controller->Setup(&game_);
      }
    }
    for (const auto& behaviour :
         root->GetComponentsInChildren<Brumbold::ManagedBehaviour<IdleGame>>(
             engine::Inactive::Include)) {
      game_.RegisterManagedBehaviour(behaviour);
    }
  }
}

void GameScene::FindControllersInFirstScene(const Roots& roots) {
  for (const engine::Ref<engine::SceneObject>& root : roots) {
    FindInObject(gameMenuController_, *root);
    FindInObject(tutorialController_, *root);
    FindInObject(adsController_, *root);
  }
}

void GameScene::RecordSetupStep(const char* step) {
  game_.GetInitialiser()->SetInitialisationMarker(step);
}

void GameScene::Setup(const Roots& roots) {
  RecordSetupStep("AdsController.Setup");
  if (adsController_) {
    adsController_->Setup(&game_);
  }
  // In this game, the steps "BuffUiController.Setup" and "BaseCustomizationProfile" do nothing.
  // They are only recorded.
  RecordSetupStep("BuffUiController.Setup");
  RecordSetupStep("RootSceneObjectList:idleController.Setup");
  for (const engine::Ref<engine::SceneObject>& root : roots) {
    for (const engine::Ref<IdleController>& controller :
         root->GetComponentsInChildren<IdleController>(engine::Inactive::Include)) {
      controller->Setup(&game_);
    }
  }
  RecordSetupStep("BaseCustomizationProfile");
  RecordSetupStep("idleControllerSet:idleController.Setup");
  SetupStadiumControllers();
}

void GameScene::SetupStadiumControllers() {
  if (!controllersToSetUp_) {
    return;
  }
  // Without the list, SetupSplitScene sets up new controllers at once.
  const std::vector<engine::Ref<IdleController>> controllers = std::move(*controllersToSetUp_);
  controllersToSetUp_.reset();
  for (const engine::Ref<IdleController>& controller : controllers) {
    if (controller) {
      controller->Setup(&game_);
    }
  }
}

void GameScene::DeactivateStadium() {
  if (splitScene_ != nullptr) {
    for (const engine::Ref<engine::SceneObject>& root : splitScene_->GetRootSceneObjectList()) {
      root->SetActive(false);
    }
  }
}

void GameScene::ShutdownSplitScene() {
  engine::GetService<Visitors>().Shutdown();
  if (buildingsController_) {
    buildingsController_->ResetAllBuildings();
  }
  for (const engine::Ref<IdleController>& controller :
       engine::GetService<engine::Scenes>().FindComponents<IdleController>()) {
    controller->Reset();
  }
  if (adsController_) {
    adsController_->Reset();
  }
}

void GameScene::RestartSplitScene() {
  for (const engine::Ref<IdleController>& controller :
       engine::GetService<engine::Scenes>().FindComponents<IdleController>()) {
    controller->Restart();
  }
}

void GameScene::SwitchScene(int world) {
  std::shared_ptr<void> loadingScreen =
      game_.SetBusy(Template::IGamePanels::Cover::Solid, "loc_worlds_loading_message");
  ShutdownSplitScene();
  game_.StartRoutine(ReloadStadium(world, std::move(loadingScreen)));
}

engine::Routine GameScene::ReloadStadium(int world, std::shared_ptr<void> loadingScreen) {
  // Let the loading screen appear before the stadium disappears.
  co_await engine::NextFrame();
  // The scene's objects needn't be destroyed first, because they disappear together with the scene.
  splitScene_->Unload(Brumbold::SceneManagement::DestroySceneObjects::No);
  splitScene_ = nullptr;
  // The callback holds the loading screen's handle, so that the screen stays until the new stadium
  // has been loaded.
  LoadSplitScene(world, nullptr, [this, loadingScreen] { RestartSplitScene(); });
}

}  // namespace Game
