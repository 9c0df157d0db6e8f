#include "framework/kernel/coroutine_executor.h"

#include <utility>

#include "engine/base/errors.h"
#include "framework/base/type_helper.h"
#include "framework/kernel/engine_async_execution.h"

namespace Brumbold::Execution {

std::shared_ptr<CoroutineExecutor> CoroutineExecutor::Create(engine::Routine routine,
                                                             Callbacks callbacks) {
  return std::shared_ptr<CoroutineExecutor>(
      new CoroutineExecutor(std::move(routine), std::move(callbacks)));
}

void CoroutineExecutor::BeginExecution(const engine::Ref<EngineAsyncExecution>& handler) {
  BaseExecutor::BeginExecution(handler);
  try {
    const engine::RoutineHandle coroutine =
        handler->CreateCoroutineForExecutor(Run(shared_from_this()), *this);
    // A routine without any waits has already ended at this point.
    if (!ended_) {
      engineCoroutine_ = coroutine;
    }
  } catch (...) {
    OnException(std::current_exception());
  }
}

bool CoroutineExecutor::Cancel() {
  if (!IsExecuting()) {
    throw engine::InvalidOperationError(
        "Cannot cancel a coroutine that isn't currently executing.");
  }
  OnCancel();
  return true;
}

void CoroutineExecutor::MarkEnded() {
  ended_ = true;
  engineCoroutine_ = nullptr;
}

void CoroutineExecutor::EndExecution() {
  if (GetExecutionHandler()) {
    GetExecutionHandler()->CancelCoroutineExecutor(*this);
  }
  BaseExecutor::EndExecution();
}

std::string CoroutineExecutor::GetDebugInfo() const {
  return TypeHelper::GetDebugString(routine_);
}

engine::Routine CoroutineExecutor::Run(std::shared_ptr<CoroutineExecutor> executor) {
  try {
    co_await std::move(executor->routine_);
  } catch (...) {
    executor->OnException(std::current_exception());
    co_return;
  }
  executor->OnComplete();
}

}  // namespace Brumbold::Execution
