#pragma once

#include <exception>
#include <memory>
#include <string>

#include "engine/base/ref.h"
#include "framework/kernel/asynchronous_operation.h"
#include "framework/kernel/handle.h"

namespace Brumbold::Execution {

class EngineAsyncExecution;

// A task that the per-frame dispatcher (EngineAsyncExecution) runs. The task ends when OnComplete,
// OnFailed, OnException or OnCancel is called.
class IAsyncExecutor : public IAsynchronousOperation<>, public IHandle {
 public:
  virtual bool IsExecuting() const = 0;

  void Dispose() {
    if (IsExecuting()) {
      Cancel();
    }
  }
};

// Callbacks that run when an executor ends.
template <typename TExecutor>
struct IAsyncExecutorCallbacks {
  CallbackList<TExecutor&> onCancel;
  CallbackList<TExecutor&> onComplete;
  CallbackList<TExecutor&, const std::shared_ptr<Error::IError>&> onFailed;
  CallbackList<TExecutor&, const std::exception_ptr&> onException;
};

// Base of the executors. TExecutor is the derived class. Create an executor with TExecutor::Create,
// because a shared pointer must own it.
template <typename TExecutor>
class BaseExecutor : public IAsyncExecutor, public std::enable_shared_from_this<TExecutor> {
 public:
  using Callbacks = IAsyncExecutorCallbacks<TExecutor>;

  void OnComplete() override {
    End([&] { GetCallbacks().onComplete.Run(Self()); });
  }
  void OnFailed(const std::shared_ptr<Error::IError>& error) override {
    End([&] { GetCallbacks().onFailed.Run(Self(), error); });
  }
  void OnException(const std::exception_ptr& exception) override {
    End([&] { GetCallbacks().onException.Run(Self(), exception); });
  }
  void OnCancel() override {
    End([&] { GetCallbacks().onCancel.Run(Self()); });
  }

  virtual Callbacks& GetCallbacks() = 0;

  // Lets AsyncExecutorCollection start the executor.
  class Manipulator {
   public:
    explicit Manipulator(BaseExecutor& executor) : executor_(executor) {}

    void BeginExecution(const engine::Ref<EngineAsyncExecution>& handler) {
      executor_.BeginExecution(handler);
    }

   private:
    BaseExecutor& executor_;
  };

  // Information for debugging tools.
  class DebugInfo {
   public:
    explicit DebugInfo(const BaseExecutor& executor) : executor_(executor) {}

    std::string GetInfo() const { return executor_.GetDebugInfo(); }

   private:
    const BaseExecutor& executor_;
  };

 protected:
  virtual void BeginExecution(const engine::Ref<EngineAsyncExecution>& handler) {
    executionHandler_ = handler;
  }
  // Marks the executor as ended, so that it can no longer be cancelled.
  virtual void MarkEnded() = 0;
  virtual void EndExecution() { executionHandler_ = nullptr; }

  // Describes the work that the executor does.
  virtual std::string GetDebugInfo() const = 0;

  // Returns the dispatcher that runs this executor. Empty if the executor isn't running.
  const engine::Ref<EngineAsyncExecution>& GetExecutionHandler() const { return executionHandler_; }

 private:
  // Marks the executor as ended, and calls `report`, which runs the callbacks. Then calls
  // EndExecution, even if a callback throws.
  template <typename Report>
  void End(const Report& report) {
    MarkEnded();
    try {
      report();
    } catch (...) {
      EndExecution();
      throw;
    }
    EndExecution();
  }

  TExecutor& Self() { return static_cast<TExecutor&>(*this); }

  engine::Ref<EngineAsyncExecution> executionHandler_;
};

}  // namespace Brumbold::Execution
