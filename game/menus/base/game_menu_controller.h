#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/animation/animation_curve.h"
#include "engine/scene/layer_mask.h"
#include "engine/ui/rect_transform.h"
#include "game/menus/base/game_menu.h"
#include "game/rules/building_data_ui.h"
#include "game/rules/customisation_data.h"

namespace engine {
class Canvas;
}

namespace Game {

class MenuBackdrop;

// The popup that offers a reward for watching a video. Its key in GameMenuController is "Video
// Reward".
class IVideoRewardPopup {
 public:
  virtual ~IVideoRewardPopup() = default;
  virtual void Show(const engine::Ref<IAdPowerUpButton>& powerUp) = 0;
};

// Opens the stadium's menus by key. Opening a menu closes the previous one. While a menu slides in
// or out, OpenMenu and CloseMenu do nothing.
class GameMenuController final : public engine::Component, public IGameMenuController {
 public:
  static void Describe(engine::TypeBuilder<GameMenuController>& type);

  struct MenuEntry {
    static void Describe(engine::TypeBuilder<MenuEntry>& type);

    std::string key;
    // Needs a GameMenu on its root object.
    engine::Ref<engine::SceneObject> menuPrefab;
  };

  void Setup(const engine::Ref<IdleGame>& game) override;
  const std::vector<MenuEntry>& GetMenus() const { return menuPrefabs_; }

  // If the menu is already open, only returns it.
  engine::Ref<IGameMenu> OpenMenu(const std::string& menuId) override;
  engine::Ref<IGameMenu> OpenVideoRewardPopup(
      const std::string& menuId, const engine::Ref<IAdPowerUpButton>& powerUp) override;
  void CloseMenu() override;
  void ForceCloseMenu() override;
  // Slides one menu in and another one out. Either may be null. Unlike OpenMenu, doesn't change the
  // current menu.
  void Transition(const engine::Ref<GameMenu>& slideIn, const engine::Ref<GameMenu>& slideOut);
  // Takes a new screenshot of the stadium for the backdrop. Needed when the camera has moved while
  // a full-screen menu is open.
  void RenewBackdrop() const;
  // Does nothing if the menu is currently open.
  void DestroyMenu(const std::string& menuId);

  // Handles the back key. Ignores it while the menu's close button is hidden or disabled.
  void OnFrame() override;

  bool IsMenuOpen() const override { return static_cast<bool>(currentMenu_); }
  bool IsVideoRewardPopupOpen() const override {
    return static_cast<bool>(currentMenu_.As<IVideoRewardPopup>());
  }
  bool IsMenuFullyOpened() const { return currentMenu_ && !animating_; }
  bool IsMenuFullyClosed() const { return !currentMenu_ && !animating_; }
  const engine::Ref<GameMenu>& GetCurrentMenu() const { return currentMenu_; }
  // Plays the AudioSource on this object. Doesn't interrupt a sound that has only just started, so
  // that rapid purchases are heard as separate notes.
  void PlayBuySound() const;
  engine::Event<engine::Ref<IGameMenu>>& TransitionDoneAction() override {
    return transitionDoneAction_;
  }
  const engine::Ref<IdleGame>& GetGame() const { return game_; }

  // Pictures and colours that all menus share.
  const engine::Ref<BuildingDataUI>& GetBuildingPictures() const { return buildingPictures_; }
  const engine::Ref<CustomisationData>& GetCustomisation() const { return customisation_; }

 private:
  // Returns the menu with this key, and creates it if necessary.
  engine::Ref<GameMenu> GetMenu(const std::string& menuId, engine::KeepPose keep);
  engine::Ref<GameMenu> CreateMenu(const std::string& menuId) const;
  engine::Ref<engine::SceneObject> GetMenuPrefab(const std::string& menuId) const;
  engine::Ref<GameMenu> MakeCurrent(const engine::Ref<GameMenu>& menu);
  engine::Routine Slide(engine::Ref<GameMenu> slideIn, engine::Ref<GameMenu> slideOut);
  // Covers the stadium with the backdrop, and then stops drawing the stadium.
  void CoverWorld();
  // Shows or hides the stadium, the main screen and its video offers.
  void ShowWorld(bool show) const;

  // Set by the prefab.
  engine::Ref<engine::RectTransform> root_;
  engine::Ref<MenuBackdrop> backdrop_;
  float transitionDuration_ = 0.3f;
  engine::AnimationCurve slideInCurve_ = engine::AnimationCurve::EaseInOut(0, 0, 1, 1);
  engine::AnimationCurve slideOutCurve_ = engine::AnimationCurve::EaseInOut(0, 0, 1, 1);
  std::vector<MenuEntry> menuPrefabs_;
  engine::Ref<BuildingDataUI> buildingPictures_;
  engine::Ref<CustomisationData> customisation_;

  engine::Ref<IdleGame> game_;
  // The layers that the main camera draws while no menu hides the stadium.
  engine::LayerMask cullingMask_ = engine::allLayers;
  engine::Ref<engine::RectTransform> canvas_;
  engine::Ref<GameMenu> currentMenu_;
  // The menus that have been created so far, by key. They stay when they are closed.
  std::map<std::string, engine::Ref<GameMenu>> menuInstances_;
  // Whether a menu is sliding in or out.
  bool animating_ = false;
  engine::Subscription stateChanges_;
  engine::EventSource<engine::Ref<IGameMenu>> transitionDoneAction_;
};

}  // namespace Game
