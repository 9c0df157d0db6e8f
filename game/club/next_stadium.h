#pragma once

namespace Game {

class IdleEconomy;

// Whether the player could move on to this world now: its gate is built, and the balance reaches
// its price.
bool CanEnterWorld(const IdleEconomy& game, int world);

}  // namespace Game
