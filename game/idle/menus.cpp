/*
 * Passes requests for menus on to the scene's menu controller and remembers which building the
 * open menu belongs to. The controllers and the main screen are looked up on each call, and the
 * functions that open, close or test menus treat a missing one as nothing to do or nothing open.
 * Stepping to a neighbouring building asks the areas for the next ID and doesn't change the stored
 * building.
 */
#include "game/idle/menus.h"

#include "game/economy/areas.h"
#include "game/idle/game_scene.h"
#include "game/idle/hud.h"

namespace Game {

engine::Ref<IGameMenu> Menus::OpenMenu(const std::string& menuId) {
  const engine::Ref<IGameMenuController>& menus = scene_.GetGameMenuController();
  return menus ? menus->OpenMenu(menuId) : engine::Ref<IGameMenu>();
}

engine::Ref<IGameMenu> Menus::OpenPanel(AreaId areaId) {
  const engine::Ref<IBuildingsController>& buildings = scene_.GetBuildingsController();
  // Stored before the menu opens, so that code which runs during the opening already finds the
  // building. It stays stored even if the menu doesn't open.
  currentBuilding_ = buildings ? buildings->GetBuildingById(areaId) : engine::Ref<IBuilding>();
  return OpenMenu("ActivityArea");
}

engine::Ref<IGameMenu> Menus::OpenPanel(const std::string& panelId) {
  // Otherwise GetCurrentBuilding would still return the building of an earlier menu.
  currentBuilding_ = nullptr;
  return OpenMenu(panelId);
}

void Menus::OpenVideoRewardPopup(const engine::Ref<IAdPowerUpButton>& powerUp) {
  if (scene_.GetGameMenuController()) {
    scene_.GetGameMenuController()->OpenVideoRewardPopup("Video Reward", powerUp);
  }
}

void Menus::HideVideoRewardPopup() {
  if (scene_.GetGameMenuController()) {
    scene_.GetGameMenuController()->CloseMenu();
  }
}

void Menus::CloseAllMenus() {
  if (scene_.GetGameMenuController()) {
    scene_.GetGameMenuController()->ForceCloseMenu();
  }
  if (hud_.GetMainScreen() != nullptr) {
    hud_.GetMainScreen()->CloseAll();
  }
}

bool Menus::IsAnythingOpen() const {
  const engine::Ref<IGameMenuController>& menus = scene_.GetGameMenuController();
  const IMainScreen* const screen = hud_.GetMainScreen();
  return (menus && menus->IsMenuOpen()) ||
         (screen != nullptr && screen->GetCurrentMenuState() != MenuState::None);
}

engine::Ref<IBuilding> Menus::GetNextBuilding(const IBuilding& current) const {
  // Needs a buildings controller in the scene. The areas decide the order, and the controller only
  // finds the building for the resulting ID.
  return scene_.GetBuildingsController()->GetBuildingById(areas_.GetNextArea(current.GetAreaId()));
}

engine::Ref<IBuilding> Menus::GetPreviousBuilding(const IBuilding& current) const {
  return scene_.GetBuildingsController()->GetBuildingById(
      areas_.GetPreviousArea(current.GetAreaId()));
}

}  // namespace Game
