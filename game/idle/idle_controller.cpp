#include "game/idle/idle_controller.h"

#include "game/economy/area_upgrades.h"
#include "game/economy/hard_currency_items.h"
#include "game/economy/production_lines.h"
#include "game/idle/idle_game.h"

namespace Game {

void IdleController::OnCreated() {
  // Disable the component until Setup is called. If the object was inactive when the scene was
  // loaded, Setup has already been called, so enable the component.
  SetEnabled(static_cast<bool>(game_));
}

void IdleController::OnDestroyed() {
  // When the game restarts, the game manager is shut down before the scene. In that case, there is
  // nothing left to disconnect from.
  if (game_ && game_->GetInitialiser()) {
    Shutdown();
  }
}

void IdleController::Setup(const engine::Ref<IdleGame>& game) {
  game_ = game;
  upgrades_ = game->productionLines->UpgradeHasChangedLevel().Subscribe(
      [this](IdleUpgrade upgrade, int level) { OnUpgradeLevelChanged(upgrade, level); });
  areaUpgrades_ = game->areaUpgrades->AreaUpgradeHasChangedLevel().Subscribe(
      [this](const std::string& upgradeId, const std::string& areaId, int level) {
        OnAreaUpgradeLevelChanged(upgradeId, areaId, level);
      });
  items_ = game->hardCurrencyItems->HardCurrencyItemHasChangedLevel().Subscribe(
      [this](const engine::Ref<MetaDataStorageIdleHardCurrencyItem>& item, int level) {
        OnHardCurrencyItemLevelChanged(item, level);
      });
  SetEnabled(true);
}

void IdleController::Shutdown() {
  upgrades_.End();
  areaUpgrades_.End();
  items_.End();
}

Brumbold::SaveGameManager& IdleController::GetSaveGameManager() const {
  return game_->GetSaveGameManager();
}

}  // namespace Game
