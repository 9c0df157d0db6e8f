#pragma once

#include <array>
#include <cstddef>
#include <deque>
#include <functional>

namespace engine {

// The parts of a frame that belong to subjects which the frame itself knows nothing about.
enum class FrameStep : std::size_t {
  // The event system passes the frame's input on; after its sampling, before the start hooks.
  PointerEvents,
  // Colliders meet and part; after each fixed step.
  Contacts,
  // What moves in fixed steps is shown where it is between two of them; after the last one, also in
  // a frame without any.
  Bodies,
  // Values that move by themselves, and delayed calls; after the frame callbacks, before the
  // routines.
  Timers,
  // Agents walk; between the routines and the animations.
  Agents,
  // Layouts and graphics are brought up to date; between the late callbacks and the routines that
  // wait for the end of the frame, and again for what these and the frame's destructions change.
  Canvases,
};

// What runs in these steps. A service.
class FrameSteps {
 public:
  // The work runs in every frame from then on, in the order of the additions, each under a guard of
  // its own. It must live as long as the application: the constructor of a service is the place to
  // add it.
  void Add(FrameStep step, std::function<void()> work);

  // Out of turn, Run(FrameStep::Canvases) brings all canvases up to date at once. From within the
  // same step it does nothing.
  void Run(FrameStep step);

 private:
  struct Works {
    // Stays in place while work adds more.
    std::deque<std::function<void()>> list;
    bool running = false;
  };

  std::array<Works, static_cast<std::size_t>(FrameStep::Canvases) + 1> works_;
};

}  // namespace engine
