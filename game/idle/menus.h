#pragma once

#include <string>

#include "game/idle/scene_controllers.h"

namespace Game {

class Areas;
class GameScene;
class Hud;

// Opens menus by their keys, and knows what these share. The results are empty when nothing opened.
class Menus {
 public:
  Menus(const GameScene& scene, const Hud& hud, const Areas& areas)
      : scene_(scene), hud_(hud), areas_(areas) {}
  Menus(const Menus&) = delete;
  Menus& operator=(const Menus&) = delete;

  engine::Ref<IGameMenu> OpenMenu(const std::string& menuId);
  // Of a building.
  engine::Ref<IGameMenu> OpenPanel(AreaId areaId);
  // Of none.
  engine::Ref<IGameMenu> OpenPanel(const std::string& panelId);
  void OpenVideoRewardPopup(const engine::Ref<IAdPowerUpButton>& powerUp);
  void HideVideoRewardPopup();
  // And all popups of the main screen.
  void CloseAllMenus();

  const engine::Ref<IBuilding>& GetCurrentBuilding() const { return currentBuilding_; }
  // Of the open areas, round the end. An error when this building's area is not open.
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
