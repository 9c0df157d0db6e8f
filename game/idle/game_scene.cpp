#include "game/idle/game_scene.h"

#include <string>
#include <type_traits>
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

engine::Routine PlayUnlockEffectAfter(float seconds, engine::Ref<IBuilding> building) {
  co_await engine::RealSeconds(seconds);
  if (building) {
    building->PlayUnlockEffect();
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
  for (const engine::Ref<engine::Collider>& collider :
       building->GetBuildingObject()->GetComponentsInChildren<engine::Collider>(
           engine::Inactive::Include)) {
    if (collider->GetSceneObject()->GetLayer() == tapLayer) {
      constexpr float seconds = 1;
      const engine::Ref<engine::Transform> place = collider->GetSceneObject()->GetTransform();
      if (unlockEffect == UnlockEffect::Yes) {
        building->AppearAfter(seconds);
        game_.StartRoutine(PlayUnlockEffectAfter(seconds, building));
      }
      // Don't pan if the camera already shows the whole stadium, because panning would only bring
      // the woods around it into view.
      if (cameraController_->IsZoomedClose() ||
          !cameraController_->PointOnScreen(place->GetPosition())) {
        cameraController_->PanToTarget(place, seconds, nullptr);
      }
      return;
    }
  }
}

void GameScene::LoadStadium(const Handle& parentHandle) {
  idleControllerSet_.emplace();
  LoadSplitScene(0, parentHandle, nullptr);
}

void GameScene::LoadSplitScene(int world, const Handle& parentHandle,
                               std::function<void()> onComplete) {
  const std::string number = std::to_string(world + 1);
  const std::string name = "IdleGame_" + std::string(number.size() < 2 ? "0" : "") + number;
  game_.GetAssetManager()->LoadAssetScene(
      name,
      [this, world, name, onComplete = std::move(onComplete)](
          const std::shared_ptr<Brumbold::SceneManagement::IScene>& scene) {
        engine::Scenes& scenes = engine::GetService<engine::Scenes>();
        if (world == 0) {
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
  const auto find = [](auto& controller, const engine::Ref<engine::SceneObject>& root,
                       engine::Inactive inactive) {
    using Controller = std::remove_pointer_t<decltype(controller.Get())>;
    if (!controller) {
      controller = root->GetComponentInChildren<Controller>(inactive);
    }
  };
  for (const engine::Ref<engine::SceneObject>& root : splitScene_->GetRootSceneObjectList()) {
    find(fieldManager_, root, engine::Inactive::Exclude);
    find(buildingsController_, root, engine::Inactive::Exclude);
    find(cameraController_, root, engine::Inactive::Exclude);
    find(adsController_, root, engine::Inactive::Exclude);
    find(debugCameraController_, root, engine::Inactive::Include);
    for (const engine::Ref<IdleController>& controller :
         root->GetComponentsInChildren<IdleController>(engine::Inactive::Include)) {
      if (idleControllerSet_) {
        idleControllerSet_->push_back(controller);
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
  const auto find = [](auto& controller, const engine::Ref<engine::SceneObject>& root) {
    using Controller = std::remove_pointer_t<decltype(controller.Get())>;
    if (!controller) {
      controller = root->GetComponent<Controller>();
    }
  };
  for (const engine::Ref<engine::SceneObject>& root : roots) {
    find(gameMenuController_, root);
    find(tutorialController_, root);
    find(adsController_, root);
  }
}

void GameScene::Setup(const Roots& roots) {
  const auto mark = [this](const char* step) {
    game_.GetInitialiser()->SetInitialisationMarker(step);
  };
  mark("AdsController.Setup");
  if (adsController_) {
    adsController_->Setup(&game_);
  }
  // `mark` stores the name of the current setup step for error reports. In this game, the steps
  // "BuffUiController.Setup" and "BaseCustomizationProfile" do nothing.
  mark("BuffUiController.Setup");
  mark("RootSceneObjectList:idleController.Setup");
  for (const engine::Ref<engine::SceneObject>& root : roots) {
    for (const engine::Ref<IdleController>& controller :
         root->GetComponentsInChildren<IdleController>(engine::Inactive::Include)) {
      controller->Setup(&game_);
    }
  }
  mark("BaseCustomizationProfile");
  mark("idleControllerSet:idleController.Setup");
  for (const engine::Ref<IdleController>& controller :
       std::exchange(idleControllerSet_, std::nullopt)
           .value_or(std::vector<engine::Ref<IdleController>>())) {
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
  std::shared_ptr<void> busy =
      game_.SetBusy(Template::IGamePanels::Cover::Solid, "loc_worlds_loading_message");
  ShutdownSplitScene();
  game_.StartRoutine(ReloadStadium(world, std::move(busy)));
}

engine::Routine GameScene::ReloadStadium(int world, std::shared_ptr<void> busy) {
  co_await engine::NextFrame();
  splitScene_->Unload(Brumbold::SceneManagement::DestroySceneObjects::No);
  splitScene_ = nullptr;
  LoadSplitScene(world, nullptr, [this, busy] { RestartSplitScene(); });
}

}  // namespace Game
