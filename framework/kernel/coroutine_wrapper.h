#pragma once

#include <memory>
#include <optional>

#include "engine/scene/routine.h"

namespace Brumbold::Execution {

// A routine whose steps its owner takes himself, without the engine's frames.
class CoroutineWrapper {
 public:
  explicit CoroutineWrapper(engine::Routine routine)
      : execution_(routine ? std::make_shared<engine::RoutineExecution>(std::move(routine), nullptr)
                           : nullptr) {}

  bool IsFinished() const { return !IsUpdating(); }
  bool IsUpdating() const { return execution_ && execution_->IsRunning(); }

  // Returns what the next step has to wait for; nothing when that is just the next frame, or when
  // the routine has ended. What the routine throws ends it and reaches the caller.
  std::optional<engine::RoutineWait> Update();

  void Dispose();

 private:
  engine::RoutineHandle execution_;
};

}  // namespace Brumbold::Execution
