#pragma once

namespace Template {

class BasicTemplateGameManager;

// What the player reads about his saved game where something is wrong with it. Both raise an error
// where nothing can be shown yet.

// The disk refuses it.
void TellOfUnsavedGame(const BasicTemplateGameManager& game);
// It was damaged, and a new one has begun.
void TellOfDamagedGame(const BasicTemplateGameManager& game);

}  // namespace Template
