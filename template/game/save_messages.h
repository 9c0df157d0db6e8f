#pragma once

namespace Template {

class BasicTemplateGameManager;

// Messages to the player about problems with the saved game. Both functions throw if the game
// cannot show messages yet.

// Tells the player that the game cannot be saved.
void TellOfUnsavedGame(const BasicTemplateGameManager& game);
// Tells the player that their saved game was damaged and that a new one has started.
void TellOfDamagedGame(const BasicTemplateGameManager& game);

}  // namespace Template
