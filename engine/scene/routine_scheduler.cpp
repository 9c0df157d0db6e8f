#include "engine/scene/routine_scheduler.h"

#include <algorithm>

#include "engine/base/logger.h"
#include "engine/base/services.h"
#include "engine/scene/component.h"
#include "engine/scene/frame_time.h"

namespace engine {

namespace {

bool IsDue(const RoutineWait& wait, double dueTime, const FrameTime& now) {
  switch (wait.kind) {
    case RoutineWait::Kind::NextFrame:
      return true;
    case RoutineWait::Kind::Seconds:
      return now.preciseTime >= dueTime;
    case RoutineWait::Kind::RealSeconds:
      return now.preciseUnscaledTime >= dueTime;
    case RoutineWait::Kind::Condition:
      return wait.condition();
    case RoutineWait::Kind::EndOfFrame:
      return false;  // ResumeAtEndOfFrame resumes these routines.
  }
  return false;
}

}  // namespace

RoutineHandle RoutineScheduler::Add(Routine routine, const Ref<Component>& owner) {
  const RoutineHandle execution = std::make_shared<RoutineExecution>(std::move(routine), owner);
  execution->number_ = ++lastNumber_;
  awake_.push_back(execution);
  return execution;
}

void RoutineScheduler::RunFirstStep(RoutineExecution& execution) {
  CatchAndLog(execution.owner_, [&execution] { execution.Step(); });
}

const RoutineWait* RoutineScheduler::Step(RoutineExecution& execution) {
  execution.Step();
  return execution.IsRunning() ? &execution.wait_ : nullptr;
}

void RoutineScheduler::ResumeDue() {
  WakeSleepers();
  const FrameTime& now = GetService<FrameTime>();
  // Skip routines that are started during this loop. They are at the end of the list, and have
  // already run in this frame.
  const std::size_t count = awake_.size();
  for (std::size_t index = 0; index < count; ++index) {
    // Copy the handle, so that the routine exists until it returns, even if it is removed from the
    // list.
    const RoutineHandle execution = awake_[index];
    const bool hasRunInThisFrame = execution->waitStartFrame_ >= now.frameCount;
    if (!execution->ended_ && !hasRunInThisFrame) {
      ResumeIfDue(*execution, now);
    }
  }
  PutToSleep();
}

void RoutineScheduler::ResumeIfDue(RoutineExecution& execution, const FrameTime& now) {
  CatchAndLog(execution.owner_, [&execution, &now] {
    try {
      if (IsDue(execution.wait_, execution.dueTime_, now)) {
        execution.Step();
      }
    } catch (...) {
      // If the condition of a wait throws, end the routine. Otherwise, it would throw again in
      // every frame.
      execution.Stop();
      throw;
    }
  });
}

void RoutineScheduler::ResumeAtEndOfFrame() {
  // Copy the handles first, because the routines may start others, which changes awake_.
  std::vector<RoutineHandle> due;
  for (const RoutineHandle& execution : awake_) {
    if (!execution->ended_ && execution->wait_.kind == RoutineWait::Kind::EndOfFrame) {
      due.push_back(execution);
    }
  }
  for (const RoutineHandle& execution : due) {
    // An earlier routine may have stopped this one.
    if (!execution->ended_) {
      CatchAndLog(execution->owner_, [&] { execution->Step(); });
    }
  }
}

void RoutineScheduler::WakeSleepers() {
  const FrameTime& now = GetService<FrameTime>();
  const auto oldCount = static_cast<std::ptrdiff_t>(awake_.size());
  gameTime_.Wake(now.preciseTime, awake_);
  realTime_.Wake(now.preciseUnscaledTime, awake_);
  const auto firstWoken = awake_.begin() + oldCount;
  if (firstWoken == awake_.end()) {
    return;
  }
  // Only the woken routines need sorting: the others are already in the right order.
  const auto startedEarlier = [](const RoutineHandle& first, const RoutineHandle& second) {
    return first->number_ < second->number_;
  };
  std::sort(firstWoken, awake_.end(), startedEarlier);
  std::inplace_merge(awake_.begin(), firstWoken, awake_.end(), startedEarlier);
}

void RoutineScheduler::PutToSleep() {
  // Removes the routines that have ended, and moves those that wait for a time to the sleepers.
  std::erase_if(awake_, [this](const RoutineHandle& execution) {
    if (execution->ended_) {
      return true;
    }
    if (execution->wait_.kind == RoutineWait::Kind::Seconds) {
      gameTime_.Add(execution);
      return true;
    }
    if (execution->wait_.kind == RoutineWait::Kind::RealSeconds) {
      realTime_.Add(execution);
      return true;
    }
    return false;
  });
}

bool RoutineScheduler::Sleepers::IsLater(const RoutineHandle& first, const RoutineHandle& second) {
  return first->dueTime_ > second->dueTime_;
}

void RoutineScheduler::Sleepers::Add(RoutineHandle execution) {
  // Routines that were stopped stay in the heap until their time comes. Remove them only when the
  // heap has doubled, because this visits all its routines.
  if (heap_.size() >= cleanUpSize_) {
    std::erase_if(heap_, [](const RoutineHandle& sleeper) { return !sleeper->IsRunning(); });
    std::make_heap(heap_.begin(), heap_.end(), IsLater);
    cleanUpSize_ = std::max(minimumCleanUpSize, heap_.size() * 2);
  }
  heap_.push_back(std::move(execution));
  std::push_heap(heap_.begin(), heap_.end(), IsLater);
}

void RoutineScheduler::Sleepers::Wake(double now, std::vector<RoutineHandle>& woken) {
  while (!heap_.empty() && heap_.front()->dueTime_ <= now) {
    std::pop_heap(heap_.begin(), heap_.end(), IsLater);
    woken.push_back(std::move(heap_.back()));
    heap_.pop_back();
  }
}

}  // namespace engine
