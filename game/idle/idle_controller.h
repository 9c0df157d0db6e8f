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

// A controller of the stadium. It sleeps until GameScene binds it with Setup, and hears of every
// level that the player buys from then on.
class IdleController : public engine::Component {
 public:
  ENGINE_BASES(IdleController, engine::Component);

  // Disables the component until its set-up. An override calls this one.
  void OnCreated() override;
  void OnDestroyed() override;

  // Overrides call this one first.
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
