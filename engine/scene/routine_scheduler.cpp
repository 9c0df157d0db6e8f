#include "engine/scene/routine_scheduler.h"

#include <algorithm>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/scene/component.h"
#include "engine/scene/frame_time.h"

namespace engine {

RoutineHandle RoutineScheduler::Add(Routine routine, const Ref<Component>& owner) {
  return running_.emplace_back(std::make_shared<RoutineExecution>(std::move(routine), owner));
}

void RoutineScheduler::RunFirstStep(RoutineExecution& execution) {
  Guard(execution.owner_, [&execution] { execution.Step(); });
}

template <typename IsDue>
void RoutineScheduler::ResumeAll(IsDue isDue) {
  // Routines that are started meanwhile stand behind this number; their first step has been taken.
  const std::size_t count = running_.size();
  for (std::size_t index = 0; index < count; ++index) {
    RoutineExecution& execution = *running_[index];
    if (execution.ended_) {
      continue;
    }
    // The list may grow and move under a step, so the execution is held for its length.
    const RoutineHandle held = running_[index];
    Guard(execution.owner_, [&] {
      try {
        if (isDue(execution)) {
          execution.Step();
        }
      } catch (...) {
        execution.Stop();
        throw;
      }
    });
  }
  std::erase_if(running_, [](const RoutineHandle& execution) { return !execution->IsRunning(); });
}

void RoutineScheduler::ResumeDue() {
  const FrameTime& now = GetService<FrameTime>();
  ResumeAll([&now](const RoutineExecution& execution) {
    if (execution.waitingSince_ >= now.frameCount) {
      return false;
    }
    switch (execution.wait_.kind) {
      case RoutineWait::Kind::NextFrame:
        return true;
      case RoutineWait::Kind::Seconds:
        return now.preciseTime >= execution.dueTime_;
      case RoutineWait::Kind::RealSeconds:
        return now.preciseUnscaledTime >= execution.dueTime_;
      case RoutineWait::Kind::Condition:
        return execution.wait_.condition();
      case RoutineWait::Kind::EndOfFrame:
        return false;
    }
    return false;
  });
}

void RoutineScheduler::ResumeAtEndOfFrame() {
  const std::size_t count = running_.size();
  std::vector<RoutineHandle> due;
  for (std::size_t index = 0; index < count; ++index) {
    if (!running_[index]->ended_ && running_[index]->wait_.kind == RoutineWait::Kind::EndOfFrame) {
      due.push_back(running_[index]);
    }
  }
  for (const RoutineHandle& execution : due) {
    if (!execution->ended_) {
      Guard(execution->owner_, [&] { execution->Step(); });
    }
  }
}

}  // namespace engine
