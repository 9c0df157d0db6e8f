#pragma once

namespace Game {

class IdleGameManager;

// Whether the player could move on to this world now: its gate is built, and the balance reaches
// its price.
bool CanEnterWorld(const IdleGameManager& game, int world);

}  // namespace Game
