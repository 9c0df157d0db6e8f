/*
 * Checks whether a world can be entered, by comparing its data row with the current world, the
 * unlocked areas and the balance.
 */
#include "game/idle/next_stadium.h"

#include "game/idle/idle_game_manager.h"

namespace Game {

bool CanEnterWorld(const IdleGameManager& game, int world) {
  const engine::Ref<MetaDataStorageIdleWorld> row = game.GetWorld(world);
  // The row is tested first because the later conditions read it. A balance equal to the cost is
  // enough.
  return row && world != game.GetWorld() && game.GetAreaUnlocked(row->unlockDependency) &&
         game.GetCurrency() >= row->unlockCost;
}

}  // namespace Game
