#pragma once

#include <cstdint>
#include <functional>
#include <optional>

#include "engine/base/thread_pool.h"
#include "engine/platform/clock.h"
#include "engine/run/application.h"

namespace Game {

// Runs the game without a window. The clocks only advance with the frames, and each frame waits
// until file operations and downloads have finished. The same seed and date therefore always give
// the same run, no matter how fast the computer is.
//
// Create this object before the game starts, and destroy it before the application.
class HeadlessGame {
 public:
  struct Conditions {
    // Per second of game time.
    int framesPerSecond = 60;
    // Random if empty.
    std::optional<std::uint64_t> seed;
    // The date in the game at the start. If empty, the game starts at the current date.
    std::optional<engine::DateTime> date;
    // How long the simulated device has been running when the game starts.
    engine::TimeSpan uptimeAtStart;
    // Stops waiting for a slow server when this returns true.
    std::function<bool()> shouldEnd = [] { return false; };
  };

  HeadlessGame(engine::Application& application, Conditions conditions);

  double GetFrameSeconds() const { return 1.0 / conditions_.framesPerSecond; }
  void RunFrame();
  // Advances the clocks without running a frame.
  void SkipTime(engine::TimeSpan time) { clock_->Advance(time); }
  // Puts the game into the background for this time. `onPaused` runs as soon as the game is in the
  // background.
  void PauseFor(engine::TimeSpan time, const std::function<void()>& onPaused = {});
  // Saves the game and ends it.
  void Quit();

 private:
  engine::Application& application_;
  Conditions conditions_;
  engine::SimulatedClock* clock_;
  engine::ThreadPool* threadPool_;
};

}  // namespace Game
