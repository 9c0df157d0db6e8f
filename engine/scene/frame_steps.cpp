#include "engine/scene/frame_steps.h"

#include <utility>

#include "engine/base/logger.h"

namespace engine {

void FrameSteps::Add(FrameStep step, std::function<void()> work) {
  works_[static_cast<std::size_t>(step)].list.push_back(std::move(work));
}

void FrameSteps::Run(FrameStep step) {
  Works& works = works_[static_cast<std::size_t>(step)];
  if (works.running) {
    return;
  }
  works.running = true;
  for (std::size_t index = 0; index < works.list.size(); ++index) {
    Guard(nullptr, works.list[index]);
  }
  works.running = false;
}

}  // namespace engine
