#pragma once

#include <optional>

namespace Game {

// Decides whether the window may close when the player wants to close it.
//
// If the game can't be saved, for example because the disk is full, the window stays open and tells
// the player, so that they can free some space. If they close the window again within a minute, it
// closes, and the unsaved progress is lost.
class WindowCloseGuard {
 public:
  // Pause the game first, so that the preference store contains everything that must be saved.
  bool MayClose();

 private:
  // When the player was last warned, from SteadyTime::Now(), because the game's own time stands
  // still while the window is hidden.
  std::optional<double> warnedAt_;
};

}  // namespace Game
