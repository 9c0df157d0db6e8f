#pragma once

namespace Game {

class IdleGame;

// The red badges of the buttons TEAM and PACKS. Each tells the player that there is something to
// do, and disappears as soon as it is done.

// Whether no more skill points can come in until the player spends some, and a team member can use
// them. Without the limit, the badge would almost always be there, because a new point arrives
// every 40 seconds, or faster with upgrades of the training hall.
bool IsTrainingDue(const IdleGame& game);
// Whether the player can open the free daily pack now.
bool IsFreePackReady(const IdleGame& game);

}  // namespace Game
