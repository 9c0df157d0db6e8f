#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <utility>

#include "framework/kernel/execution_queue.h"
#include "framework/kernel/manager.h"

namespace Brumbold::Execution {

// Owns the queue through which other threads pass their results to the main thread, and runs the
// queued work once per frame. If a worker thread may outlive the manager, the thread must hold its
// own reference to the queue.
class ExecutionManager final : public Manager {
 public:
  ENGINE_BASES(ExecutionManager, Manager);

  const std::shared_ptr<ExecutionQueue>& GetExecutionQueue() const { return executionQueue_; }

  void EnqueueExecution(std::shared_ptr<IExecutable> execution);
  void EnqueueExecution(std::function<void()> executionAction);
  // Queues a call of `executionAction` with `value`. The overload below does the same with two
  // values.
  template <typename TValue, std::invocable<const TValue&> TAction>
  void EnqueueExecution(TValue value, TAction executionAction) {
    EnqueueExecution([value = std::move(value), executionAction = std::move(executionAction)] {
      executionAction(value);
    });
  }
  template <typename TFirstValue, typename TSecondValue,
            std::invocable<const TFirstValue&, const TSecondValue&> TAction>
  void EnqueueExecution(TFirstValue firstValue, TSecondValue secondValue, TAction executionAction) {
    EnqueueExecution([firstValue = std::move(firstValue), secondValue = std::move(secondValue),
                      executionAction = std::move(executionAction)] {
      executionAction(firstValue, secondValue);
    });
  }
  void RemoveExecution(const std::shared_ptr<IExecutable>& execution);

  void OnShutdown() override;
  void OnFrame() override;
  int GetFrameOrder() const override;

 private:
  const std::shared_ptr<ExecutionQueue> executionQueue_ = std::make_shared<ExecutionQueue>();
};

}  // namespace Brumbold::Execution
