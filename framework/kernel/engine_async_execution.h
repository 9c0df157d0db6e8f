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

// The handlers of one update pass.
class UpdateCollection {
 public:
  void AddDelegate(UpdateDelegate delegateToAdd);
  void RemoveDelegate(const UpdateDelegate& delegateToRemove);

  // Calls every handler. What one throws is reported; it is called again in the next pass.
  void Update();

  // Whether it ever had a handler.
  bool WasUsed() const { return totalDelegates_ > 0; }

  // What a debugging tool may see of the pass.
  class DebugInfo {
   public:
    explicit DebugInfo(UpdateCollection& owner) : owner_(owner) {}

    // The most handlers that the pass had at once, and all that were ever added.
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

// The per-frame dispatcher: one component below the root object, through which all objects of the
// framework get their updates.
class EngineAsyncExecution final : public engine::Component {
 public:
  ENGINE_BASES(EngineAsyncExecution, engine::Component);

  void AddUpdateDelegate(UpdateDelegate delegateToAdd, UpdateType updateType);
  void RemoveUpdateDelegate(const UpdateDelegate& delegateToRemove, UpdateType updateType);

  engine::RoutineHandle CreateCoroutineForExecutor(engine::Routine routine,
                                                   CoroutineExecutor& executor);
  // Nothing happens when the executor has no routine here.
  void CancelCoroutineExecutor(CoroutineExecutor& executor);

  // What a debugging tool may see of the dispatcher.
  class DebugInfo {
   public:
    explicit DebugInfo(EngineAsyncExecution& owner) : owner_(owner) {}

    int GetMaxConcurrentCoroutines() const { return owner_.maxConcurrentCoroutines_; }
    int GetTotalSpawnedCoroutines() const { return owner_.totalSpawnedCoroutines_; }
    // Those whose routines are running.
    std::vector<const CoroutineExecutor*> GetCoroutineExecutors() const;
    // Empty for a pass that never had a handler.
    std::optional<UpdateCollection::DebugInfo> TryGetDebugInfoForUpdateType(
        UpdateType updateType) const;

   private:
    EngineAsyncExecution& owner_;
  };

  // Routines belong to the object that needs them, never to the dispatcher.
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
