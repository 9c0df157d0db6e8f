/*
 * Dispatches the engine's frame, late-frame and fixed-step callbacks to registered handlers, and
 * runs routines on behalf of executors. Each callback finds the collection for its update type and
 * calls the handlers in it one after another. Running routines are stored by executor, so
 * cancelling needs only the executor and not the routine's handle. The counters feed the debug
 * views, and the total of added handlers also tells whether a collection was ever used.
 */
#include "framework/kernel/engine_async_execution.h"

#include <algorithm>
#include <string>

#include "engine/base/errors.h"
#include "engine/base/logger.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/frame_order.h"

namespace Brumbold::Execution {

namespace {

[[noreturn]] void ThrowRoutinesNotSupported() {
  throw engine::NotSupportedError("Method is not supported in the Brumbold engine.");
}

}  // namespace

void UpdateCollection::AddDelegate(UpdateDelegate delegateToAdd) {
  delegates_.Add(std::move(delegateToAdd));
  // This total never goes down, so WasUsed stays true after the last handler is removed.
  ++totalDelegates_;
}

void UpdateCollection::RemoveDelegate(const UpdateDelegate& delegateToRemove) {
  delegates_.Remove(delegateToRemove);
}

void UpdateCollection::Update() {
  for (const UpdateDelegate& handler : delegates_) {
    // If one handler throws, the others must still run.
    engine::CatchAndLog(nullptr, [&] {
      if (handler() == UpdateState::Finished) {
        // This is safe, because the set keeps its items until the loop ends.
        delegates_.Remove(handler);
      }
    });
  }
  // Sampled once per update, so a handler that is added and removed between two updates doesn't
  // raise the maximum.
  maxDelegates_ = std::max(maxDelegates_, delegates_.Count());
}

std::vector<UpdateDelegate> UpdateCollection::DebugInfo::GetDelegates() const {
  std::vector<UpdateDelegate> delegates;
  for (const UpdateDelegate& handler : owner_.delegates_) {
    delegates.push_back(handler);
  }
  return delegates;
}

void EngineAsyncExecution::AddUpdateDelegate(UpdateDelegate delegateToAdd, UpdateType updateType) {
  FindCollection(updateType).AddDelegate(std::move(delegateToAdd));
}

void EngineAsyncExecution::RemoveUpdateDelegate(const UpdateDelegate& delegateToRemove,
                                                UpdateType updateType) {
  UpdateCollection& collection = FindCollection(updateType);
  // This tests for earlier use, not for membership: after one AddDelegate the check passes, even
  // if the collection is empty by now.
  if (!collection.WasUsed()) {
    throw engine::KeyNotFoundError("No handler was ever added for this type of update.");
  }
  collection.RemoveDelegate(delegateToRemove);
}

engine::RoutineHandle EngineAsyncExecution::CreateCoroutineForExecutor(
    engine::Routine routine, CoroutineExecutor& executor) {
  ++totalSpawnedCoroutines_;
  // The call must name Component, because this class's own StartRoutine override throws.
  const engine::RoutineHandle handle = Component::StartRoutine(std::move(routine));
  // A routine without any waits has already ended at this point.
  if (handle->IsRunning()) {
    coroutinesByExecutor_[&executor] = handle;
    maxConcurrentCoroutines_ =
        std::max(maxConcurrentCoroutines_, static_cast<int>(coroutinesByExecutor_.size()));
  }
  return handle;
}

void EngineAsyncExecution::CancelCoroutineExecutor(CoroutineExecutor& executor) {
  // The entry leaves the map before the routine is stopped, so a nested call for the same executor
  // during Stop finds nothing to do.
  if (const auto node = coroutinesByExecutor_.extract(&executor)) {
    node.mapped()->Stop();
  }
}

std::vector<const CoroutineExecutor*> EngineAsyncExecution::DebugInfo::GetCoroutineExecutors()
    const {
  std::vector<const CoroutineExecutor*> executors;
  for (const auto& [executor, routine] : owner_.coroutinesByExecutor_) {
    executors.push_back(executor);
  }
  return executors;
}

std::optional<UpdateCollection::DebugInfo>
EngineAsyncExecution::DebugInfo::TryGetDebugInfoForUpdateType(UpdateType updateType) const {
  UpdateCollection& collection = owner_.FindCollection(updateType);
  if (!collection.WasUsed()) {
    return std::nullopt;
  }
  return UpdateCollection::DebugInfo(collection);
}

engine::RoutineHandle EngineAsyncExecution::StartRoutine(engine::Routine) {
  ThrowRoutinesNotSupported();
}

void EngineAsyncExecution::StopRoutine(const engine::RoutineHandle&) {
  ThrowRoutinesNotSupported();
}

void EngineAsyncExecution::StopAllRoutines() {
  ThrowRoutinesNotSupported();
}

void EngineAsyncExecution::OnFrame() {
  FindCollection(UpdateType::Update).Update();
}

void EngineAsyncExecution::OnLateFrame() {
  FindCollection(UpdateType::LateUpdate).Update();
}

void EngineAsyncExecution::OnFixedStep() {
  FindCollection(UpdateType::FixedUpdate).Update();
}

int EngineAsyncExecution::GetFrameOrder() const {
  return UpdateDispatchOrder;
}

UpdateCollection& EngineAsyncExecution::FindCollection(UpdateType updateType) {
  // The enum value is the array index. With three collections, 0 to 2 are accepted, while 3
  // throws. A negative value would become a huge index and throw too.
  const std::size_t index = static_cast<std::size_t>(updateType);
  if (index >= collectionsByType_.size()) {
    throw engine::ArgumentError("Unexpected update-type " + std::to_string(index));
  }
  return collectionsByType_[index];
}

}  // namespace Brumbold::Execution
