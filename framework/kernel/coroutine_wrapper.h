#pragma once

#include <memory>
#include <optional>

#include "engine/scene/routine.h"

namespace Brumbold::Execution {

// A routine that its owner runs step by step, independently of the engine's frames.
class CoroutineWrapper {
 public:
  explicit CoroutineWrapper(engine::Routine routine)
      : execution_(routine ? std::make_shared<engine::RoutineExecution>(std::move(routine), nullptr)
                           : nullptr) {}

  bool IsFinished() const { return !IsUpdating(); }
  bool IsUpdating() const { return execution_ && execution_->IsRunning(); }

  // Resumes the routine until its next wait, and returns what it waits for. Returns an empty
  // optional if the routine has ended or only waits for the next frame. If the routine throws, it
  // ends, and the caller gets the exception.
  std::optional<engine::RoutineWait> Update();

  void Dispose();

 private:
  engine::RoutineHandle execution_;
};

}  // namespace Brumbold::Execution
