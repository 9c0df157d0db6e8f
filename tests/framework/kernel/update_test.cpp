/*
 * Tests how objects get their updates in each frame, and how executors and routines run and end. A
 * Worker counts its calls and runs a replaceable function, so most tests add one, run a few frames
 * and compare the counters. Executors are started through the worker's asynchronous executors,
 * which ties them to it: resetting the worker cancels them. The routine tests record how an
 * executor ends as a list of event names, which shows missing, extra and repeated endings alike.
 * The last tests call a coroutine wrapper directly and need no frames.
 */
#include <functional>
#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/coroutine_executor.h"
#include "framework/kernel/coroutine_wrapper.h"
#include "framework/kernel/engine_async_execution.h"
#include "framework/kernel/engine_behaviour.h"
#include "framework/kernel/hierarchy_helper.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace UpdateTests {

using Execution::CoroutineExecutor;
using Execution::UpdateDelegate;
using Execution::UpdateExecutor;
using Execution::UpdateState;
using Execution::UpdateType;

// Counts its updates.
class Worker : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<Worker>& type) { type.Base<EngineBehaviour>(); }

  UpdateState OnUpdate() override {
    // Counts before calling the function, so that an update that throws is counted, too.
    ++updates;
    // Call a copy, because the function may replace itself.
    const std::function<UpdateState()> update = onUpdate;
    // Without a function the worker just keeps updating. Tests can therefore assign nullptr to end
    // a special behaviour without ending the updates.
    return update ? update() : UpdateState::Updating;
  }
  UpdateState OnLateUpdate() override {
    ++lateUpdates;
    return UpdateState::Updating;
  }

  std::function<UpdateState()> onUpdate;
  int updates = 0;
  int lateUpdates = 0;
};

class UpdateTest : public tests::ApplicationFixture {
 protected:
  // The scene must exist before AddWorker creates an object in it. This also holds for worker_ in
  // the derived fixture, because members of a derived class are initialised after this constructor
  // has run.
  UpdateTest() { StartEmptyScene(); }

  // Creates a worker that is updated once per frame.
  static engine::Ref<Worker> AddWorker() {
    const engine::Ref<Worker> worker =
        engine::GetService<engine::Scenes>().CreateObject("Worker")->AddComponent<Worker>();
    worker->RegisterForUpdate(UpdateType::Update);
    return worker;
  }
};

TEST_F(UpdateTest, UpdatesAnObjectUntilItReturnsFinished) {
  const engine::Ref<Worker> worker = AddWorker();
  RunFrames(2);
  worker->onUpdate = [] { return UpdateState::Finished; };
  // The first of these frames makes the third call, which returns Finished. The second frame must
  // not call the worker, so the count stays at 3 after four frames.
  RunFrames(2);
  EXPECT_EQ(worker->updates, 3) << "The third update returned Finished, so no fourth may follow.";
  EXPECT_FALSE(worker->IsRegisteredForUpdate(UpdateType::Update));
  // Returning Finished has already removed the registration, so there is nothing left to
  // unregister.
  EXPECT_THROW(worker->UnregisterForUpdate(UpdateType::Update), engine::KeyNotFoundError);
}

TEST_F(UpdateTest, AFinishedObjectCanRegisterAgain) {
  const engine::Ref<Worker> worker = AddWorker();
  worker->onUpdate = [] { return UpdateState::Finished; };
  RunFrames(1);
  EXPECT_FALSE(worker->IsRegisteredForUpdate(UpdateType::Update));
  worker->RegisterForUpdate(UpdateType::Update);
  EXPECT_TRUE(worker->IsRegisteredForUpdate(UpdateType::Update));
}

TEST_F(UpdateTest, FinishingOneTypeOfUpdateKeepsTheOthers) {
  const engine::Ref<Worker> worker = AddWorker();
  worker->RegisterForUpdate(UpdateType::LateUpdate);
  worker->onUpdate = [] { return UpdateState::Finished; };
  // The first frame ends the normal updates, while late updates go on in all four frames. This
  // gives the counts 1 and 4.
  RunFrames(4);
  EXPECT_EQ(worker->updates, 1);
  EXPECT_EQ(worker->lateUpdates, 4);
}

TEST_F(UpdateTest, ResetEndsAllTypesOfUpdates) {
  const engine::Ref<Worker> worker = AddWorker();
  worker->RegisterForUpdate(UpdateType::LateUpdate);
  RunFrames(1);
  worker->Reset();
  EXPECT_FALSE(worker->IsRegisteredForUpdate(UpdateType::Update));
  EXPECT_FALSE(worker->IsRegisteredForUpdate(UpdateType::LateUpdate));
  RunFrames(1);
  EXPECT_EQ(worker->updates, 1);
  EXPECT_EQ(worker->lateUpdates, 1);
}

TEST_F(UpdateTest, UnregisteringTwiceIsAllowedOnceTheApplicationQuits) {
  const engine::Ref<Worker> worker = AddWorker();
  worker->UnregisterForUpdate(UpdateType::Update);
  EXPECT_THROW(worker->UnregisterForUpdate(UpdateType::Update), engine::KeyNotFoundError);
  // From here on, the call that has just thrown must be accepted, although the worker is still not
  // registered.
  application_.Quit();
  EXPECT_NO_THROW(worker->UnregisterForUpdate(UpdateType::Update));
}

TEST_F(UpdateTest, AnUpdateCanStopAnotherObjectAndAddANewOne) {
  const engine::Ref<Worker> first = AddWorker();
  const engine::Ref<Worker> second = AddWorker();
  engine::Ref<Worker> third;
  first->onUpdate = [&] {
    second->UnregisterForUpdate(UpdateType::Update);
    third = AddWorker();
    return UpdateState::Updating;
  };
  RunFrames(1);
  // Otherwise the next frame would unregister the second worker again, which throws because it is
  // no longer registered.
  first->onUpdate = nullptr;
  // The first worker registered earlier and is updated earlier, so it stops the second one before
  // its turn in the same frame.
  EXPECT_EQ(second->updates, 0);
  EXPECT_EQ(third->updates, 0) << "The new object must wait for the next frame.";
  RunFrames(1);
  EXPECT_EQ(third->updates, 1);
}

TEST_F(UpdateTest, AnObjectMayUnregisterItselfAndStillReturnFinished) {
  const engine::Ref<Worker> worker = AddWorker();
  worker->onUpdate = [&] {
    // Ends all updates of the worker, including this one.
    worker->Reset();
    // Reset has already removed the registration while this update is running. The result then
    // asks to end something that is gone, which must do no harm.
    return UpdateState::Finished;
  };
  RunFrames(2);
  EXPECT_EQ(worker->updates, 1);
}

TEST_F(UpdateTest, AThrowingUpdateDoesNotStopUpdates) {
  const engine::Ref<Worker> throwing = AddWorker();
  // Registered after the throwing worker, so its count shows that an exception doesn't cut off the
  // rest of the frame.
  const engine::Ref<Worker> next = AddWorker();
  throwing->onUpdate = []() -> UpdateState { throw engine::FormatError("broken"); };
  RunFrames(2);
  EXPECT_EQ(throwing->updates, 2);
  EXPECT_EQ(next->updates, 2);
  EXPECT_EQ(TakeExceptions().size(), 2u) << "Each frame must report one exception.";
}

TEST_F(UpdateTest, ADeferredActionRunsOnceInTheNextFrame) {
  const engine::Ref<Worker> worker = AddWorker();
  int runs = 0;
  worker->onUpdate = [&] {
    worker->GetAsynchronousExecutors().DeferExecution([&runs] { ++runs; });
    return UpdateState::Updating;
  };
  RunFrames(1);
  // Otherwise the second frame would defer another action and the third would run it, so that runs
  // would end at 2.
  worker->onUpdate = nullptr;
  EXPECT_EQ(runs, 0) << "The action must not run in the frame in which it was deferred.";
  // The first of these frames runs the action, and the second shows that it isn't repeated.
  RunFrames(2);
  EXPECT_EQ(runs, 1);
}

TEST_F(UpdateTest, ACancelledDeferredActionDoesNotRun) {
  const engine::Ref<Worker> worker = AddWorker();
  bool hasRun = false;
  const std::shared_ptr<Execution::IAsyncExecutor> deferred =
      worker->GetAsynchronousExecutors().DeferExecution([&hasRun] { hasRun = true; });
  EXPECT_TRUE(deferred->Cancel());
  RunFrames(1);
  EXPECT_FALSE(hasRun);
  EXPECT_THROW(deferred->Cancel(), engine::InvalidOperationError);
}

TEST_F(UpdateTest, ResetCancelsAllExecutorsEvenIfCancelCallbacksThrow) {
  constexpr std::size_t executorCount = 3;
  const engine::Ref<Worker> worker = AddWorker();
  // Counts the calls of all three executors together. The worker's own updates are counted
  // separately in worker->updates.
  std::size_t updates = 0;
  const auto countUpdate = [&updates] {
    ++updates;
    return UpdateState::Updating;
  };
  for (std::size_t index = 0; index < executorCount; ++index) {
    const auto executor = UpdateExecutor::Create(UpdateDelegate(countUpdate), UpdateType::Update);
    // If the reset stopped at the first exception, the other executors would stay active and fewer
    // than three exceptions would be reported.
    executor->GetCallbacks().onCancel.Add([](const auto&) { throw engine::FormatError("broken"); });
    worker->GetAsynchronousExecutors().StartExecutor(executor);
  }
  RunFrames(1);
  EXPECT_EQ(updates, executorCount);
  worker->Reset();
  EXPECT_EQ(TakeExceptions().size(), executorCount);
  RunFrames(1);
  EXPECT_EQ(updates, executorCount) << "No executor may run after the reset.";
  EXPECT_EQ(worker->updates, 1) << "The reset must also end the worker's own updates.";
}

// Takes one step in each frame.
engine::Routine TakeSteps(int count, int* steps) {
  for (int step = 0; step < count; ++step) {
    // Counts before waiting, so the first step is taken as soon as the routine starts, and one
    // more frame is needed after the last step. With a count of 2, the steps happen at the start
    // and in the first frame, and the routine ends in the second. With 0 it never waits. The
    // counter must outlive the routine, which only keeps a pointer to it.
    ++*steps;
    co_await engine::NextFrame();
  }
}

engine::Routine Throw() {
  throw engine::FormatError("broken");
  // Never reached, but it makes this function a coroutine. Without it, the exception would leave
  // the call of Throw itself, before there is a routine to start.
  co_return;
}

class CoroutineExecutorTest : public UpdateTest {
 protected:
  using Events = std::vector<std::string>;

  // Starts a routine that reports its end in events_.
  std::shared_ptr<CoroutineExecutor> Start(engine::Routine routine) {
    CoroutineExecutor::Callbacks callbacks;
    callbacks.onComplete.Add([this](const auto&) { events_.push_back("complete"); });
    callbacks.onCancel.Add([this](const auto&) { events_.push_back("cancel"); });
    callbacks.onException.Add([this](const auto&...) { events_.push_back("exception"); });
    // The callbacks must be set before the executor starts, because a routine without waits ends
    // within StartExecutor.
    const auto executor = CoroutineExecutor::Create(std::move(routine), std::move(callbacks));
    worker_->GetAsynchronousExecutors().StartExecutor(executor);
    return executor;
  }

  // Tries to cancel the executor while it calls its completion callback.
  template <typename TExecutor>
  void ExpectCannotCancelDuringCompletion(const std::shared_ptr<TExecutor>& executor) {
    executor->GetCallbacks().onComplete.Add([this](TExecutor& completing) {
      events_.push_back("complete");
      // Cancelling the completing executor directly is an error, but the reset that follows must
      // pass over it silently. If it cancelled this executor, "cancel" would be recorded after
      // "complete".
      EXPECT_THROW(completing.Cancel(), engine::InvalidOperationError);
      // Cancels all executors that are still running.
      worker_->Reset();
    });
    executor->GetCallbacks().onCancel.Add([this](const auto&) { events_.push_back("cancel"); });
    worker_->GetAsynchronousExecutors().StartExecutor(executor);
    // The routine under test waits once before it ends. The additional frame would reveal a second
    // completion.
    RunFrames(2);
    EXPECT_EQ(events_, Events{"complete"});
  }

  const engine::Ref<Worker> worker_ = AddWorker();
  Events events_;
  int steps_ = 0;
};

TEST_F(CoroutineExecutorTest, ARoutineWithoutWaitsCompletesAtOnce) {
  EXPECT_FALSE(Start(TakeSteps(0, &steps_))->IsExecuting());
  EXPECT_EQ(events_, Events{"complete"});
}

TEST_F(CoroutineExecutorTest, AThrowingRoutineReportsAnException) {
  // The routine throws while it is being started, so no frame is needed. The exception replaces
  // the other endings: neither "complete" nor "cancel" may be recorded.
  EXPECT_FALSE(Start(Throw())->IsExecuting());
  EXPECT_EQ(events_, Events{"exception"});
}

TEST_F(CoroutineExecutorTest, ARoutineCompletesAfterItsLastWait) {
  constexpr int stepCount = 2;
  const std::shared_ptr<CoroutineExecutor> executor = Start(TakeSteps(stepCount, &steps_));
  EXPECT_TRUE(executor->IsExecuting());
  EXPECT_EQ(events_, Events());
  // The routine waits for the next frame after each step, so this is long enough for it to end.
  RunFrames(3);
  EXPECT_EQ(steps_, stepCount);
  EXPECT_EQ(events_, Events{"complete"});
  EXPECT_THROW(executor->Cancel(), engine::InvalidOperationError);
}

TEST_F(CoroutineExecutorTest, ResetCancelsARunningRoutine) {
  Start(TakeSteps(5, &steps_));
  worker_->Reset();
  RunFrames(2);
  EXPECT_EQ(steps_, 1) << "Only the first step runs, because it comes before the first wait.";
  EXPECT_EQ(events_, Events{"cancel"});
}

TEST_F(CoroutineExecutorTest, CannotCancelAnUpdateThatIsCompleting) {
  const UpdateDelegate finish([] { return UpdateState::Finished; });
  ExpectCannotCancelDuringCompletion(UpdateExecutor::Create(finish, UpdateType::Update));
}

TEST_F(CoroutineExecutorTest, CannotCancelARoutineThatIsCompleting) {
  ExpectCannotCancelDuringCompletion(CoroutineExecutor::Create(TakeSteps(1, &steps_), {}));
}

Execution::EngineAsyncExecution::DebugInfo GetDebugInfo() {
  // Dereferences the result of the search, so the object must already exist. Both tests that use
  // this add a worker and run a frame first.
  return Execution::EngineAsyncExecution::DebugInfo(
      *Hierarchy::HierarchyHelper::GetChildOfBrumboldRoot<Execution::EngineAsyncExecution>());
}

TEST_F(CoroutineExecutorTest, ListsRunningRoutinesForDebugging) {
  // Five steps keep the routine waiting after the single frame below. The list holds plain
  // pointers, so this reference also keeps the executor alive for the comparison.
  const std::shared_ptr<CoroutineExecutor> executor = Start(TakeSteps(5, &steps_));
  RunFrames(1);
  EXPECT_EQ(GetDebugInfo().GetCoroutineExecutors(),
            std::vector<const CoroutineExecutor*>{executor.get()});
}

TEST_F(UpdateTest, ListsUpdateHandlersForDebugging) {
  // The worker registers for updates, but nothing registers for late updates.
  AddWorker();
  RunFrames(1);
  const Execution::EngineAsyncExecution::DebugInfo info = GetDebugInfo();
  const auto updateInfo = info.TryGetDebugInfoForUpdateType(UpdateType::Update);
  ASSERT_TRUE(updateInfo);
  EXPECT_EQ(updateInfo->GetDelegates().size(), 1u);
  EXPECT_EQ(updateInfo->GetMaxDelegates(), 1);
  // A type without registrations gives an empty result, not information with an empty list.
  EXPECT_FALSE(info.TryGetDebugInfoForUpdateType(UpdateType::LateUpdate));
}

engine::Routine TakeThreeStepsWithAWaitBeforeTheLast(int* steps) {
  // The waits of the inner routine reach the caller one by one, as if they were written here.
  co_await TakeSteps(2, steps);
  co_await engine::Seconds(5);
  ++*steps;
}

TEST_F(UpdateTest, ACoroutineWrapperRunsUpToTheNextWait) {
  int steps = 0;
  Execution::CoroutineWrapper wrapper(TakeThreeStepsWithAWaitBeforeTheLast(&steps));
  // Update returns nothing while the routine only waits for the next frame.
  EXPECT_FALSE(wrapper.Update());
  EXPECT_FALSE(wrapper.Update());
  EXPECT_EQ(steps, 2);
  const std::optional<engine::RoutineWait> wait = wrapper.Update();
  ASSERT_TRUE(wait);
  EXPECT_EQ(wait->seconds, 5) << "This is how long the routine waits before its last step.";
  EXPECT_TRUE(wrapper.IsUpdating());

  // The caller decides when the wait is over. The routine then takes its last step.
  EXPECT_FALSE(wrapper.Update());
  EXPECT_EQ(steps, 3);
  // Update returns nothing both for a wait until the next frame and at the end, so only this tells
  // the two apart.
  EXPECT_TRUE(wrapper.IsFinished());
}

TEST_F(UpdateTest, ADisposedCoroutineWrapperDoesNotContinue) {
  int steps = 0;
  Execution::CoroutineWrapper wrapper(TakeThreeStepsWithAWaitBeforeTheLast(&steps));
  wrapper.Update();
  wrapper.Dispose();
  // Calling Update after Dispose is allowed, but has no effect. If the routine continued, it would
  // take its second step here.
  EXPECT_FALSE(wrapper.Update());
  EXPECT_EQ(steps, 1);
}

}  // namespace UpdateTests
}  // namespace Brumbold
