#pragma once

#include <string>

#include "game/idle/scene_controllers.h"

namespace Game {

class Areas;
class GameScene;
class Hud;

// Opens menus by their ID. Also stores which building and which cards the player has selected,
// because several menus need them. The functions that open a menu return an empty reference if the
// menu can't be opened.
class Menus {
 public:
  Menus(const GameScene& scene, const Hud& hud, const Areas& areas)
      : scene_(scene), hud_(hud), areas_(areas) {}
  Menus(const Menus&) = delete;
  Menus& operator=(const Menus&) = delete;

  engine::Ref<IGameMenu> OpenMenu(const std::string& menuId);
  // Opens the menu of a building.
  engine::Ref<IGameMenu> OpenPanel(AreaId areaId);
  // Opens a menu that belongs to no building.
  engine::Ref<IGameMenu> OpenPanel(const std::string& panelId);
  void OpenVideoRewardPopup(const engine::Ref<IAdPowerUpButton>& powerUp);
  void HideVideoRewardPopup();
  // Closes the open menu and all popups of the main screen.
  void CloseAllMenus();
  // Whether a menu or a popup covers the field.
  bool IsAnythingOpen() const;

  const engine::Ref<IBuilding>& GetCurrentBuilding() const { return currentBuilding_; }
  // The building of the next or previous unlocked area. Wraps around at both ends of the list.
  // Throws if the area of `current` isn't unlocked.
  engine::Ref<IBuilding> GetNextBuilding(const IBuilding& current) const;
  engine::Ref<IBuilding> GetPreviousBuilding(const IBuilding& current) const;

  PlayerIndex GetCurrentPlayer() const { return currentPlayer_; }
  void SetCurrentPlayer(PlayerIndex player) { currentPlayer_ = player; }
  PlayerIndex GetPlayerToSwap() const { return playerToSwap_; }
  void SetPlayerToSwap(PlayerIndex player) { playerToSwap_ = player; }

 private:
  const GameScene& scene_;
  const Hud& hud_;
  const Areas& areas_;
  engine::Ref<IBuilding> currentBuilding_;
  PlayerIndex currentPlayer_{};
  PlayerIndex playerToSwap_{};
};

}  // namespace Game
