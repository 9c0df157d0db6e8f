#pragma once

namespace Game {

class IdleEconomy;

// Whether the player can move on to this world now: the area that the world requires is unlocked,
// and there is enough money.
bool CanEnterWorld(const IdleEconomy& game, int world);

}  // namespace Game
