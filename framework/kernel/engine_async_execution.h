#pragma once

#include <array>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/scene/component.h"
#include "engine/type/type.h"
#include "framework/collections/deferred_hash_set.h"
#include "framework/kernel/coroutine_executor.h"
#include "framework/kernel/update_delegate.h"

namespace Brumbold::Execution {

// The handlers for one type of update: in each frame, late in each frame, or at each physics step.
class UpdateCollection {
 public:
  void AddDelegate(UpdateDelegate delegateToAdd);
  void RemoveDelegate(const UpdateDelegate& delegateToRemove);

  // Calls every handler. If a handler throws, the exception is reported, and the handler is called
  // again in the next update.
  void Update();

  // Whether any handler was ever added.
  bool WasUsed() const { return totalDelegates_ > 0; }

  // Information for debugging tools.
  class DebugInfo {
   public:
    explicit DebugInfo(UpdateCollection& owner) : owner_(owner) {}

    // The highest number of handlers at the end of an update, and the number of all handlers ever
    // added.
    int GetMaxDelegates() const { return owner_.maxDelegates_; }
    int GetTotalDelegates() const { return owner_.totalDelegates_; }
    std::vector<UpdateDelegate> GetDelegates() const;

   private:
    UpdateCollection& owner_;
  };

 private:
  Collections::Generic::DeferredHashSet<UpdateDelegate> delegates_;
  int maxDelegates_ = 0;
  int totalDelegates_ = 0;
};

// The per-frame dispatcher: a component below the root object that calls the update handlers of all
// framework objects.
class EngineAsyncExecution final : public engine::Component {
 public:
  ENGINE_BASES(EngineAsyncExecution, engine::Component);

  void AddUpdateDelegate(UpdateDelegate delegateToAdd, UpdateType updateType);
  void RemoveUpdateDelegate(const UpdateDelegate& delegateToRemove, UpdateType updateType);

  engine::RoutineHandle CreateCoroutineForExecutor(engine::Routine routine,
                                                   CoroutineExecutor& executor);
  // Does nothing if the executor has no running routine.
  void CancelCoroutineExecutor(CoroutineExecutor& executor);

  // Information for debugging tools.
  class DebugInfo {
   public:
    explicit DebugInfo(EngineAsyncExecution& owner) : owner_(owner) {}

    int GetMaxConcurrentCoroutines() const { return owner_.maxConcurrentCoroutines_; }
    int GetTotalSpawnedCoroutines() const { return owner_.totalSpawnedCoroutines_; }
    // Returns the executors whose routines are running.
    std::vector<const CoroutineExecutor*> GetCoroutineExecutors() const;
    // Returns nothing if there was never a handler for this type of update.
    std::optional<UpdateCollection::DebugInfo> TryGetDebugInfoForUpdateType(
        UpdateType updateType) const;

   private:
    EngineAsyncExecution& owner_;
  };

  // These functions throw NotSupportedError. Start routines on the object that needs them, not on
  // this component.
  engine::RoutineHandle StartRoutine(engine::Routine routine) override;
  void StopRoutine(const engine::RoutineHandle& routine) override;
  void StopAllRoutines() override;

  void OnFrame() override;
  void OnLateFrame() override;
  void OnFixedStep() override;
  int GetFrameOrder() const override;

 private:
  UpdateCollection& FindCollection(UpdateType updateType);

  std::array<UpdateCollection, 3> collectionsByType_;
  std::unordered_map<CoroutineExecutor*, engine::RoutineHandle> coroutinesByExecutor_;
  int maxConcurrentCoroutines_ = 0;
  int totalSpawnedCoroutines_ = 0;
};

}  // namespace Brumbold::Execution
