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

// The menu behind the key "Video Reward".
class IVideoRewardPopup {
 public:
  virtual ~IVideoRewardPopup() = default;
  virtual void Show(const engine::Ref<IAdPowerUpButton>& powerUp) = 0;
};

// Opens the stadium's menus by their keys, on whose canvas it lies. At most one is open: it takes
// the place of the one before. While a menu slides, no other can open or close.
class GameMenuController final : public engine::Component, public IGameMenuController {
 public:
  static void Describe(engine::TypeBuilder<GameMenuController>& type);

  struct MenuEntry {
    static void Describe(engine::TypeBuilder<MenuEntry>& type);

    std::string key;
    // With a GameMenu on its root.
    engine::Ref<engine::SceneObject> menuPrefab;
  };

  void Setup(const engine::Ref<IdleGame>& game) override;
  const std::vector<MenuEntry>& GetMenus() const { return menuPrefabs_; }

  // The menu that is open already is returned as it is.
  engine::Ref<IGameMenu> OpenMenu(const std::string& menuId) override;
  engine::Ref<IGameMenu> OpenVideoRewardPopup(
      const std::string& menuId, const engine::Ref<IAdPowerUpButton>& powerUp) override;
  void CloseMenu() override;
  void ForceCloseMenu() override;
  // Slides without a change of the current menu. Either may be missing.
  void Transition(const engine::Ref<GameMenu>& slideIn, const engine::Ref<GameMenu>& slideOut);
  // Where the view has moved behind a menu over the whole screen.
  void RenewBackdrop() const;
  // Nothing happens for the current menu.
  void DestroyMenu(const std::string& menuId);

  // The back key serves while the close button would.
  void OnFrame() override;

  bool IsMenuOpen() const override { return static_cast<bool>(currentMenu_); }
  bool IsVideoRewardPopupOpen() const override {
    return static_cast<bool>(currentMenu_.As<IVideoRewardPopup>());
  }
  bool IsMenuFullyOpened() const { return currentMenu_ && !animating_; }
  bool IsMenuFullyClosed() const { return !currentMenu_ && !animating_; }
  const engine::Ref<GameMenu>& GetCurrentMenu() const { return currentMenu_; }
  // Of the audio source beside it. A stream of purchases is heard as one of quick notes.
  void PlayBuySound() const;
  engine::Event<engine::Ref<IGameMenu>>& TransitionDoneAction() override {
    return transitionDoneAction_;
  }
  const engine::Ref<IdleGame>& GetGame() const { return game_; }

  // What all menus show of the rules and the team.
  const engine::Ref<BuildingDataUI>& GetBuildingPictures() const { return buildingPictures_; }
  const engine::Ref<CustomisationData>& GetCustomisation() const { return customisation_; }

 private:
  // The menu of the key, made if it is needed for the first time.
  engine::Ref<GameMenu> GetMenu(const std::string& menuId, engine::KeepPose keep);
  engine::Ref<engine::SceneObject> GetMenuPrefab(const std::string& menuId) const;
  engine::Ref<GameMenu> MakeCurrent(const engine::Ref<GameMenu>& menu);
  engine::Routine Slide(engine::Ref<GameMenu> slideIn, engine::Ref<GameMenu> slideOut);
  // The world and the main screen with its offers are drawn as before the menus, or not at all.
  void ShowWorld(bool show) const;

  // Authored.
  engine::Ref<engine::RectTransform> root_;
  engine::Ref<MenuBackdrop> backdrop_;
  float transitionDuration_ = 0.3f;
  engine::AnimationCurve slideInCurve_ = engine::AnimationCurve::EaseInOut(0, 0, 1, 1);
  engine::AnimationCurve slideOutCurve_ = engine::AnimationCurve::EaseInOut(0, 0, 1, 1);
  std::vector<MenuEntry> menuPrefabs_;
  engine::Ref<BuildingDataUI> buildingPictures_;
  engine::Ref<CustomisationData> customisation_;

  engine::Ref<IdleGame> game_;
  engine::LayerMask cullingMask_ = engine::allLayers;
  engine::Ref<engine::RectTransform> canvas_;
  engine::Ref<GameMenu> currentMenu_;
  std::map<std::string, engine::Ref<GameMenu>> menuInstances_;
  bool animating_ = false;
  engine::Subscription stateChanges_;
  engine::EventSource<engine::Ref<IGameMenu>> transitionDoneAction_;
};

}  // namespace Game
