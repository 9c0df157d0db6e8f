/*
 * Compares a world's requirements with the player's current world, areas and money.
 */
#include "game/club/next_stadium.h"

#include "game/club/idle_economy.h"
#include "game/economy/areas.h"
#include "game/economy/wallet.h"
#include "game/economy/worlds.h"

namespace Game {

bool CanEnterWorld(const IdleEconomy& game, int world) {
  const engine::Ref<MetaDataStorageIdleWorld> row = game.worlds->GetWorld(world);
  // `row` is tested first, because the last two conditions read its fields.
  return row && world != game.worlds->GetWorld() &&
         game.areas->GetAreaUnlocked(row->unlockDependency) &&
         game.wallet->GetCurrency() >= row->unlockCost;
}

}  // namespace Game
