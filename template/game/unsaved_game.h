#pragma once

namespace Template {

class BasicTemplateGameManager;

// Tells the player that the disk refuses his game. Raises an error where nothing can be shown yet.
void TellOfUnsavedGame(const BasicTemplateGameManager& game);

}  // namespace Template
