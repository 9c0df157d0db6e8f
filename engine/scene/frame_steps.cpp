#include "engine/scene/frame_steps.h"

#include <utility>

#include "engine/base/logger.h"

namespace engine {

void FrameSteps::Add(FrameStep step, std::function<void()> work) {
  stepWork_[static_cast<std::size_t>(step)].list.push_back(std::move(work));
}

void FrameSteps::Run(FrameStep step) {
  StepWork& stepWork = stepWork_[static_cast<std::size_t>(step)];
  if (stepWork.running) {
    return;  // The work may ask for its own step again, for example to update all canvases.
  }
  stepWork.running = true;
  // Work can add more work during the loop. That invalidates the iterators of a deque, so use an
  // index, but it doesn't move the function that is running.
  for (std::size_t index = 0; index < stepWork.list.size(); ++index) {
    CatchAndLog(nullptr, stepWork.list[index]);
  }
  stepWork.running = false;
}

}  // namespace engine
