#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "engine/base/thread_pool.h"
#include "engine/platform/clock.h"
#include "engine/run/application.h"

namespace Game {

// A game without a window. Its clocks keep step with its frames, and each frame waits for the file
// work and the downloads that are under way. So the same seed and date give the same run, however
// fast it goes. Made before the game starts, and ended before the application.
class SteppedGame {
 public:
  struct Conditions {
    // For each second of game time.
    int frames = 60;
    // Drawn anew when absent.
    std::optional<std::uint64_t> seed;
    // The game's date at the start; now when absent.
    std::optional<engine::DateTime> date;
    // How long the device has been running.
    engine::TimeSpan sinceBoot;
    // Ends the wait for a slow server.
    std::function<bool()> isWantedToEnd = [] { return false; };
  };

  SteppedGame(engine::Application& application, Conditions conditions);

  double GetFrameSeconds() const { return 1.0 / conditions_.frames; }
  void RunFrame();
  // Lets time pass on the clocks alone.
  void SkipTime(engine::TimeSpan time) { clock_->Advance(time); }
  // The player puts the game into the background for this time. The action runs once it is there.
  void Leave(engine::TimeSpan time, const std::function<void()>& onPaused = {});
  // Saves the game.
  void Quit();

 private:
  engine::Application& application_;
  Conditions conditions_;
  engine::SimulatedClock* clock_;
  engine::ThreadPool* fileWork_;
};

}  // namespace Game
