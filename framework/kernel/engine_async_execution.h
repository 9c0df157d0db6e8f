#pragma once

#include <array>
#include <unordered_map>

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

  int GetMaxDelegates() const { return maxDelegates_; }
  int GetTotalDelegates() const { return totalDelegates_; }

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

  const UpdateCollection& GetCollection(UpdateType updateType) const;
  int GetMaxConcurrentCoroutines() const { return maxConcurrentCoroutines_; }
  int GetTotalSpawnedCoroutines() const { return totalSpawnedCoroutines_; }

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
