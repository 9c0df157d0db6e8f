#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/scene/routine.h"
#include "game/idle/scene_controllers.h"

namespace Brumbold::AssetManagement {
class IAssetHandle;
}
namespace Brumbold::SceneManagement {
class IScene;
}
namespace engine {
class Camera;
}

namespace Game {

class IdleController;
class IdleGame;

// Loads the stadium, and finds the controllers of the stadium, the menus and the tutorial. Until a
// controller is found, its getter returns an empty reference.
//
// Don't call the controllers' methods before Setup, because Setup enables the controllers.
class GameScene {
 public:
  explicit GameScene(IdleGame& game);
  ~GameScene();
  GameScene(const GameScene&) = delete;
  GameScene& operator=(const GameScene&) = delete;

  const engine::Ref<IFieldManager>& GetFieldManager() const { return fieldManager_; }
  const engine::Ref<IBuildingsController>& GetBuildingsController() const {
    return buildingsController_;
  }
  const engine::Ref<IDragCameraController>& GetCameraController() const {
    return cameraController_;
  }
  const engine::Ref<IDebugCameraController>& GetDebugUACameraController() const {
    return debugCameraController_;
  }
  const engine::Ref<IAdsController>& GetAdsController() const { return adsController_; }
  const engine::Ref<IGameMenuController>& GetGameMenuController() const {
    return gameMenuController_;
  }
  const engine::Ref<ITutorialController>& GetTutorialController() const {
    return tutorialController_;
  }
  // The stadium's main camera, or the engine's main camera if the stadium isn't loaded.
  engine::Ref<engine::Camera> GetMainCam() const;

  // Moves the camera to the building. With UnlockEffect::Yes, the building's unlock effect plays
  // when the camera has got there.
  enum class UnlockEffect { No, Yes };
  void FocusOnBuilding(AreaId areaId, UnlockEffect unlockEffect);

  // The following functions are only for IdleGameManager.
  using Handle = std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>;
  using Roots = std::vector<engine::Ref<engine::SceneObject>>;
  void LoadStadium(const Handle& parentHandle);
  bool HasStadium() const { return splitScene_ != nullptr; }
  void FindControllersInFirstScene(const Roots& roots);
  void Setup(const Roots& roots);
  // Deactivates all objects of the stadium.
  void DeactivateStadium();

  // ShutdownSplitScene resets the stadium, and RestartSplitScene starts it again. SwitchScene calls
  // both, and reloads the stadium's scene in between.
  void ShutdownSplitScene();
  void RestartSplitScene();
  // Replaces the stadium with the scene of this world, behind a loading screen.
  void SwitchScene(int world);

 private:
  void LoadSplitScene(int world, const Handle& parentHandle, std::function<void()> onComplete);
  void SetupSplitScene();
  // Stores the name of the current setup step, so that an error report shows which step has failed.
  void RecordSetupStep(const char* step);
  // Sets up the controllers that wait for Setup.
  void SetupStadiumControllers();
  // The loading screen disappears when all copies of its handle are gone.
  engine::Routine ReloadStadium(int world, std::shared_ptr<void> loadingScreen);

  IdleGame& game_;
  std::shared_ptr<Brumbold::SceneManagement::IScene> splitScene_;
  engine::Ref<IFieldManager> fieldManager_;
  engine::Ref<IBuildingsController> buildingsController_;
  engine::Ref<IDragCameraController> cameraController_;
  engine::Ref<IDebugCameraController> debugCameraController_;
  engine::Ref<IAdsController> adsController_;
  engine::Ref<IGameMenuController> gameMenuController_;
  engine::Ref<ITutorialController> tutorialController_;
  engine::Ref<engine::Camera> mainCam_;
  // The controllers that wait for Setup. std::nullopt after Setup, because controllers that are
  // found later are set up at once.
  std::optional<std::vector<engine::Ref<IdleController>>> controllersToSetUp_;
};

}  // namespace Game
