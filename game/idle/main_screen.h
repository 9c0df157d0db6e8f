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

// The panel that stays open over the stadium, as the game manager works with it.
class IMainScreen {
 public:
  virtual ~IMainScreen() = default;

  virtual const engine::Ref<UiDataPanelIdleMainMenu>& GetData() const = 0;

  virtual MenuState GetCurrentMenuState() const = 0;
  virtual void SetCurrentMenuState(MenuState state) = 0;
  void CloseAll() { SetCurrentMenuState(MenuState::None); }
  // Nothing of a screen that lies below a menu is drawn. It goes on working.
  virtual void SetDrawn(bool isDrawn) = 0;

  // These show nothing and return false while another popup shows. The action runs when the player
  // closes the popup by its button.
  virtual bool ShowPopup(const std::string& title, const engine::Ref<engine::SceneObject>& content,
                         std::function<void()> onClose) = 0;
  virtual bool ShowReview() = 0;
  // Whether there is a place to join.
  virtual bool HasDiscord() const = 0;
  virtual bool ShowJoinDiscord() = 0;
  virtual bool ShowCampaign() = 0;

  // Once the stadium's camera is there: coins of the world fly before a camera of their own.
  virtual void SetupCurrencyEarnTransform() = 0;
  virtual void BounceCurrency() = 0;

  virtual void ShowCrossPromotion(const Brumbold::Cache::CacheUrl& video,
                                  const std::string& storeLink, std::function<void()> onShown,
                                  std::function<void()> onClicked) = 0;
  virtual void HideCrossPromotion() = 0;
};

// Opens the main screen for a game manager. A service, which the program fills in; without it the
// game runs with no screen.
class MainScreenLoader {
 public:
  using OnLoaded = std::function<void(const std::shared_ptr<IMainScreen>&)>;

  std::function<void(const engine::Ref<IdleGameManager>& gameManager,
                     const std::shared_ptr<Brumbold::AssetManagement::IAssetHandle>& parentHandle,
                     OnLoaded onLoaded)>
      load;
};

}  // namespace Game
