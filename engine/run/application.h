#pragma once

#include <string_view>

#include "engine/base/services.h"

namespace engine {

// One run of the game: its services, and the frame that moves everything on. It has no window and
// no clock of its own; whoever drives it says how much time each frame takes.
//
// One application runs at a time, on the thread that made it.
class Application {
 public:
  Application();
  // Quits when that has not been done, then destroys all objects with their last hooks. Whatever
  // these may call must still be there.
  ~Application();
  Application(const Application&) = delete;
  Application& operator=(const Application&) = delete;

  Services& GetServices() { return services_; }

  // Loads the first scene at once; its start hooks run in the first frame.
  void Start(std::string_view firstScene);

  void RunFrame(double seconds);
  // For a picture in real time, however long the last one took: as many frames as it takes for none
  // to be too long for a match. What the player did meanwhile begins in the first of them. After a
  // halt the game does not try to make up for all of it.
  void RunPicture(double seconds);

  // The player leaves the game for a while, or comes back.
  void SetPaused(bool paused);
  void Quit();

 private:
  void AdvanceClocks(double seconds);
  void RunFixedSteps();

  Services services_;
  ServicesScope scope_;
  double untilFixedStep_ = 0;
  bool quit_ = false;
};

}  // namespace engine
