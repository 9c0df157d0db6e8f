#pragma once

#include <exception>
#include <memory>
#include <string>

#include "engine/base/ref.h"
#include "framework/kernel/asynchronous_operation.h"
#include "framework/kernel/handle.h"

namespace Brumbold::Execution {

class EngineAsyncExecution;

// A piece of work that the per-frame dispatcher runs until it has ended. Reporting an outcome to it
// ends it.
class IAsyncExecutor : public IAsynchronousOperation<>, public IHandle {
 public:
  virtual bool IsExecuting() const = 0;

  // Cancels it, unless it has ended.
  void Dispose() {
    if (IsExecuting()) {
      Cancel();
    }
  }
};

// Run with the executor that has ended, before it lets go of the dispatcher.
template <typename TExecutor>
struct IAsyncExecutorCallbacks {
  CallbackList<TExecutor&> onCancel;
  CallbackList<TExecutor&> onComplete;
  CallbackList<TExecutor&, const std::shared_ptr<Error::IError>&> onFailed;
  CallbackList<TExecutor&, const std::exception_ptr&> onException;
};

// TExecutor is the class that derives from this one. Executors are made by its Create operations
// and held by shared pointer.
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

  // By which the collection of an object begins it.
  class Manipulator {
   public:
    explicit Manipulator(BaseExecutor& executor) : executor_(executor) {}

    void BeginExecution(const engine::Ref<EngineAsyncExecution>& handler) {
      executor_.BeginExecution(handler);
    }

   private:
    BaseExecutor& executor_;
  };

  // What a debugging tool may see of the executor.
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
  // From here on nobody can cancel the executor.
  virtual void MarkEnded() = 0;
  virtual void EndExecution() { executionHandler_ = nullptr; }

  // The text form of what is run.
  virtual std::string GetDebugInfo() const = 0;

  // The dispatcher that runs this executor; empty when none does.
  const engine::Ref<EngineAsyncExecution>& GetExecutionHandler() const { return executionHandler_; }

 private:
  // It has ended for the callbacks already. Also when one throws: nobody would end it later.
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
