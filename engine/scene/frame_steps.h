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
  // Rigid bodies move, and colliders report that they have started or stopped touching. Runs after
  // each fixed step.
  Contacts,
  // Physics bodies move only in fixed steps, so their shown positions are interpolated between the
  // last two steps. Runs once in every frame, after the fixed steps.
  Bodies,
  // Tweens and delayed calls. Runs after the OnFrame hooks and before the routines.
  Timers,
  // Navigation agents walk. Runs after the routines and before the animations.
  Agents,
  // Canvases update their layouts and graphics. Runs after the OnLateFrame hooks, and again at the
  // end of the frame, because the last routines and the destruction of objects may change canvases.
  Canvases,
};

// Stores the work for each FrameStep, and runs it. Get it with GetService<FrameSteps>().
class FrameSteps {
 public:
  // Runs the work in every frame, after the work that was added earlier. Work can't be removed, so
  // everything that it uses must exist until the application ends. Services do, so call this in
  // their constructors.
  void Add(FrameStep step, std::function<void()> work);

  // Runs the work of one step now. Does nothing if the step is already running. Any code can call
  // Run(FrameStep::Canvases) to update the canvases immediately.
  void Run(FrameStep step);

 private:
  struct StepWork {
    // A deque, because work may add more work while it runs. A vector could then move the function
    // that is running.
    std::deque<std::function<void()>> list;
    bool running = false;
  };

  std::array<StepWork, static_cast<std::size_t>(FrameStep::Canvases) + 1> stepWork_;
};

}  // namespace engine
