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

  // Runs the routine up to its next wait, and returns what it waits for. Returns an empty optional
  // if it only waits for the next frame, or has ended. Passes on the routine's exceptions.
  std::optional<engine::RoutineWait> Update();

  void Dispose();

 private:
  engine::RoutineHandle execution_;
};

}  // namespace Brumbold::Execution
