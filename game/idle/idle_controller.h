#pragma once

#include <string>

#include "engine/base/event.h"
#include "engine/scene/component.h"
#include "game/rules/upgrades.h"

namespace Brumbold {
class SaveGameManager;
}

namespace Game {

class IdleGame;
class MetaDataStorageIdleHardCurrencyItem;

// The base class of components that use IdleGame. They are disabled until GameScene passes the game
// to Setup. From then on, they are notified of each upgrade that the player buys.
class IdleController : public engine::Component {
 public:
  ENGINE_BASES(IdleController, engine::Component);

  // Disables the component until Setup. Overrides must call the base class's function.
  void OnCreated() override;
  void OnDestroyed() override;

  // Overrides must call the base class's function first.
  virtual void Setup(const engine::Ref<IdleGame>& game);
  virtual void Shutdown();

  const engine::Ref<IdleGame>& GetGame() const { return game_; }
  Brumbold::SaveGameManager& GetSaveGameManager() const;

  virtual void Reset() = 0;
  virtual void Restart() = 0;
  virtual void RefreshData() = 0;
  virtual void OnUpgradeLevelChanged(IdleUpgrade /*upgrade*/, int /*level*/) {}
  virtual void OnAreaUpgradeLevelChanged(const std::string& /*upgradeId*/,
                                         const std::string& /*areaId*/, int /*level*/) {}
  virtual void OnHardCurrencyItemLevelChanged(
      const engine::Ref<MetaDataStorageIdleHardCurrencyItem>& /*item*/, int /*level*/) {}

 private:
  engine::Ref<IdleGame> game_;
  engine::Subscription upgrades_;
  engine::Subscription areaUpgrades_;
  engine::Subscription items_;
};

}  // namespace Game
