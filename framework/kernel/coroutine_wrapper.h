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

  // Runs the next step. Returns what the routine then waits for. Returns nothing if the routine has
  // ended or only waits for the next frame. An exception ends the routine and reaches the caller.
  std::optional<engine::RoutineWait> Update();

  void Dispose();

 private:
  engine::RoutineHandle execution_;
};

}  // namespace Brumbold::Execution
