#pragma once

#include <memory>

#include "engine/scene/routine.h"
#include "framework/kernel/async_executor.h"

namespace Brumbold::Execution {

// Runs a coroutine, which may take several frames, until it ends or is cancelled.
class CoroutineExecutor final : public BaseExecutor<CoroutineExecutor> {
 public:
  static std::shared_ptr<CoroutineExecutor> Create(engine::Routine routine, Callbacks callbacks);

  Callbacks& GetCallbacks() override { return callbacks_; }
  bool IsExecuting() const override { return engineCoroutine_ != nullptr; }
  // Throws InvalidOperationError if the coroutine isn't running.
  bool Cancel() override;

 protected:
  // Reports exceptions of the coroutine through OnException, instead of throwing them.
  void BeginExecution(const engine::Ref<EngineAsyncExecution>& handler) override;
  void MarkEnded() override;
  void EndExecution() override;
  std::string GetDebugInfo() const override;

 private:
  CoroutineExecutor(engine::Routine routine, Callbacks callbacks)
      : routine_(std::move(routine)), callbacks_(std::move(callbacks)) {}

  static engine::Routine Run(std::shared_ptr<CoroutineExecutor> executor);

  engine::Routine routine_;
  Callbacks callbacks_;
  engine::RoutineHandle engineCoroutine_;
  bool ended_ = false;
};

}  // namespace Brumbold::Execution
