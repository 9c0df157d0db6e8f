#pragma once

#include <string_view>

#include "engine/base/services.h"

namespace engine {

// One run of the game. Owns the services and runs the frames. Works without a window and without a
// clock: the caller says how much time passes in each frame.
//
// Only one application can run at a time, on the thread that has created it.
class Application {
 public:
  Application();
  // Quits if that hasn't happened yet, then destroys all objects. Their OnDestroyed hooks run here,
  // so everything that these hooks use must still exist.
  ~Application();
  Application(const Application&) = delete;
  Application& operator=(const Application&) = delete;

  Services& GetServices() { return services_; }

  // Loads the first scene at once; its start hooks run in the first frame.
  void Start(std::string_view firstScene);

  void RunFrame(double seconds);
  // Advances the game by the real time since the last picture on the screen. A long time is split
  // into several frames, because a match needs short ones. After a very long interruption, some of
  // the time is skipped.
  void RunFramesForPicture(double seconds);

  // Call this when the player leaves the game for a while, and when they come back.
  void SetPaused(bool paused);
  void Quit();

 private:
  void AdvanceClocks(double seconds);
  void RunFixedSteps();

  Services services_;
  ServicesScope scope_;
  double timeSinceFixedStep_ = 0;
  bool quit_ = false;
};

}  // namespace engine
