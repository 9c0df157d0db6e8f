#include "game/club/next_stadium.h"

#include "game/club/idle_economy.h"

namespace Game {

bool CanEnterWorld(const IdleEconomy& game, int world) {
  const engine::Ref<MetaDataStorageIdleWorld> row = game.GetWorld(world);
  return row && world != game.GetWorld() && game.GetAreaUnlocked(row->unlockDependency) &&
         game.GetCurrency() >= row->unlockCost;
}

}  // namespace Game
