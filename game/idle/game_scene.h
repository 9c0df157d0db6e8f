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

// Where the game plays: loads the stadium, and finds the controllers there and in the first scene.
// Each is empty until it is found.
//
// The stadium is loaded while the game starts; its controllers sleep until Setup, and none of the
// calls to them come earlier.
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
  // The stadium's, or the engine's while there is none.
  engine::Ref<engine::Camera> GetMainCam() const;

  // Brings the building into view. Its unlock effect plays then, if it is to be shown off.
  enum class ShowOff { No, Yes };
  void FocusOnBuilding(AreaId areaId, ShowOff showOff);

  // For the game manager.
  using Handle = std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>;
  using Roots = std::vector<engine::Ref<engine::SceneObject>>;
  void LoadStadium(const Handle& parentHandle);
  bool HasStadium() const { return splitScene_ != nullptr; }
  void FindInFirstScene(const Roots& roots);
  void Setup(const Roots& roots);
  // Nothing in the stadium runs any more.
  void SwitchOffStadium();

  // Takes the stadium down, and sets it going again.
  void ShutdownSplitScene();
  void RestartSplitScene();
  // Loads the scene of the world's number anew, behind a cover.
  void SwitchScene(int world);

 private:
  void LoadSplitScene(int world, const Handle& parentHandle, std::function<void()> onComplete);
  void SetupSplitScene();
  engine::Routine ReloadStadium(int world, std::shared_ptr<void> busy);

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
  // Those that wait for Setup; nothing once it has run, when each is set up as it is found.
  std::optional<std::vector<engine::Ref<IdleController>>> idleControllerSet_;
};

}  // namespace Game
