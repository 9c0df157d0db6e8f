#pragma once

#include <optional>

namespace Game {

// Decides whether a window that its player closes may go.
//
// Where the disk refuses his game he is told, and can make room first: the window stays. The next
// time he has his way, whatever becomes of the game, unless he has played on.
class Farewell {
 public:
  // The game is paused by then, so that its store has everything.
  bool IsGranted();

 private:
  struct Warning {
    // Steady, as no frames come while the window is hidden.
    double time = 0;
    int lastWrite = 0;
  };

  // Counts for a while, or until the disk takes the game again.
  std::optional<Warning> warning_;
};

}  // namespace Game
