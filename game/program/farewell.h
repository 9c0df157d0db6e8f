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
  // By the steady clock, as no frames come while the window is hidden.
  std::optional<double> warnedAt_;
};

}  // namespace Game
