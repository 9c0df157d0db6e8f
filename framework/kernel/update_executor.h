/*
 * Ties one update handler to an update type and tracks in a single state whether it is still
 * running. Create is the way to get an instance, and GetStep wraps HandleUpdate in a delegate
 * bound to that instance. IsExecuting reads the state, and MarkEnded sets it to Finished.
 */
#pragma once

#include <memory>

#include "framework/kernel/async_executor.h"
#include "framework/kernel/update_delegate.h"

namespace Brumbold::Execution {

// Calls an update handler in each update of one type, until the handler finishes or is cancelled.
class UpdateExecutor final : public BaseExecutor<UpdateExecutor> {
 public:
  struct Callbacks : BaseExecutor::Callbacks {
    explicit Callbacks(UpdateDelegate onUpdate) : onUpdate(std::move(onUpdate)) {}

    UpdateDelegate onUpdate;
  };

  static std::shared_ptr<UpdateExecutor> Create(UpdateDelegate updateDelegate,
                                                UpdateType updateType);
  static std::shared_ptr<UpdateExecutor> Create(Callbacks callbacks, UpdateType updateType);

  Callbacks& GetCallbacks() override { return callbacks_; }
  bool IsExecuting() const override { return currentUpdateState_ == UpdateState::Updating; }
  // Throws InvalidOperationError if the executor has already ended.
  bool Cancel() override;

 protected:
  void BeginExecution(const engine::Ref<EngineAsyncExecution>& handler) override;
  void MarkEnded() override { currentUpdateState_ = UpdateState::Finished; }
  void EndExecution() override;
  std::string GetDebugInfo() const override;

 private:
  // Private, so that outside code has to use Create. GetStep calls shared_from_this, which works
  // only on an object that a shared_ptr already owns.
  UpdateExecutor(Callbacks callbacks, UpdateType updateType)
      : callbacks_(std::move(callbacks)), updateType_(updateType) {}

  UpdateState HandleUpdate();
  UpdateDelegate GetStep() { return {shared_from_this(), &UpdateExecutor::HandleUpdate}; }

  Callbacks callbacks_;
  UpdateType updateType_;
  // Starts as Updating, so IsExecuting is true from construction on, even before BeginExecution.
  UpdateState currentUpdateState_ = UpdateState::Updating;
};

}  // namespace Brumbold::Execution
