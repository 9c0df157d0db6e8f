#pragma once

#include <array>
#include <cstddef>
#include <deque>
#include <functional>

namespace engine {

// The steps of a frame to which other parts of the engine add their work. This way, the code that
// runs the frame doesn't depend on those parts.
enum class FrameStep : std::size_t {
  // The event system sends the frame's input to the user interface. Runs after the input was
  // sampled and before the OnStart hooks.
  PointerEvents,
  // Colliders report that they have started or stopped touching. Runs after each fixed step.
  Contacts,
  // Physics bodies move only in fixed steps, so their shown positions are interpolated between the
  // last two steps. Runs after the frame's last fixed step, even if the frame had none.
  Bodies,
  // Tweens and delayed calls. Runs after the frame callbacks and before the routines.
  Timers,
  // Navigation agents walk. Runs after the routines and before the animations.
  Agents,
  // Canvases update their layouts and graphics. Runs after the OnLateFrame hooks, and again at the
  // end of the frame, because the last routines and the destruction of objects may change canvases.
  Canvases,
};

// Stores the work for each of these steps, and runs it. Get it with GetService<FrameSteps>().
class FrameSteps {
 public:
  // Runs the work in every frame until the application ends, after the work that was added earlier.
  // Everything that the work uses must exist until then, so call this in the constructor of a
  // service.
  void Add(FrameStep step, std::function<void()> work);

  // Does nothing if the step is already running. To update all canvases at once, call
  // Run(FrameStep::Canvases) at any time.
  void Run(FrameStep step);

 private:
  struct StepWork {
    // A deque, because its elements stay in place when running work adds more work.
    std::deque<std::function<void()>> list;
    bool running = false;
  };

  std::array<StepWork, static_cast<std::size_t>(FrameStep::Canvases) + 1> stepWork_;
};

}  // namespace engine
