#pragma once

namespace Template {

class BasicTemplateGameManager;

// Messages to the player about problems with the saved game. Both functions throw if the game
// cannot show messages yet.

// Tells the player that the game cannot be saved.
void ShowUnsavedGameMessage(const BasicTemplateGameManager& game);
// Tells the player that their saved game was damaged and that a new one has started.
void ShowDamagedGameMessage(const BasicTemplateGameManager& game);

}  // namespace Template
