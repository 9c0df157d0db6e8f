#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/ref.h"
#include "framework/kernel/asset_handle.h"
#include "game/nodes/idle_selectors.h"

namespace Brumbold::Cache {
class CacheUrl;
}
namespace engine {
class SceneObject;
}

namespace Game {

class IdleGameManager;
class UiDataPanelIdleMainMenu;

// The main screen, which is always open over the stadium. The game manager uses it through this
// interface. MainMenuPanel implements it.
class IMainScreen {
 public:
  virtual ~IMainScreen() = default;

  virtual const engine::Ref<UiDataPanelIdleMainMenu>& GetData() const = 0;

  virtual MenuState GetCurrentMenuState() const = 0;
  virtual void SetCurrentMenuState(MenuState state) = 0;
  void CloseAll() { SetCurrentMenuState(MenuState::None); }
  // Hides the screen while a menu covers it. A hidden screen keeps working.
  virtual void SetDrawn(bool isDrawn) = 0;

  // The functions that open a popup return false and show nothing if another popup is already open.
  // onClose runs if the player presses the popup's close button.
  virtual bool ShowPopup(const std::string& title, const engine::Ref<engine::SceneObject>& content,
                         std::function<void()> onClose) = 0;
  virtual bool ShowReview() = 0;
  // Whether the configuration has a Discord link.
  virtual bool HasDiscord() const = 0;
  virtual bool ShowJoinDiscord() = 0;
  virtual bool ShowCampaign() = 0;

  // Creates the camera for coins that fly out of the stadium. Call this once the stadium's camera
  // exists.
  virtual void SetupCurrencyEarnTransform() = 0;
  virtual void BounceCurrency() = 0;

  virtual void ShowCrossPromotion(const Brumbold::Cache::CacheUrl& video,
                                  const std::string& storeLink, std::function<void()> onShown,
                                  std::function<void()> onClicked) = 0;
  virtual void HideCrossPromotion() = 0;
};

// A service that loads the main screen for a game manager. If its function `load` is not set, the
// game has no main screen.
class MainScreenLoader {
 public:
  using OnLoaded = std::function<void(const std::shared_ptr<IMainScreen>&)>;

  std::function<void(const engine::Ref<IdleGameManager>& gameManager,
                     const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle,
                     OnLoaded onLoaded)>
      load;
};

}  // namespace Game
