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

using Execution::UpdateState;
using Execution::UpdateType;

class Worker : public EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<Worker>& type) { type.Base<EngineBehaviour>(); }

  UpdateState OnUpdate() override {
    ++updates;
    // Copied, because the function may replace itself.
    const std::function<UpdateState()> update = onUpdate;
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
  UpdateTest() { StartEmptyScene(); }

  static engine::Ref<Worker> Add() {
    const engine::Ref<Worker> worker =
        engine::GetService<engine::Scenes>().CreateObject("Worker")->AddComponent<Worker>();
    worker->RegisterForUpdate(UpdateType::Update);
    return worker;
  }
};

TEST_F(UpdateTest, UpdatesUntilFinishedOrUnregistered) {
  const engine::Ref<Worker> worker = Add();
  worker->RegisterForUpdate(UpdateType::LateUpdate);
  RunFrames(2);
  worker->onUpdate = [] { return UpdateState::Finished; };
  RunFrames(2);
  EXPECT_EQ(worker->updates, 3);
  EXPECT_EQ(worker->lateUpdates, 4);
  EXPECT_FALSE(worker->IsRegisteredForUpdate(UpdateType::Update));
  EXPECT_THROW(worker->UnregisterForUpdate(UpdateType::Update), engine::KeyNotFoundError);
  worker->RegisterForUpdate(UpdateType::Update);
  worker->Reset();
  EXPECT_FALSE(worker->IsRegisteredForUpdate(UpdateType::LateUpdate));
  RunFrames(1);
  EXPECT_EQ(worker->updates, 3);

  application_.Quit();
  worker->UnregisterForUpdate(UpdateType::Update);
}

TEST_F(UpdateTest, HandlersCanRegisterAndUnregisterOthers) {
  const engine::Ref<Worker> first = Add();
  const engine::Ref<Worker> second = Add();
  engine::Ref<Worker> third;
  first->onUpdate = [&] {
    first->onUpdate = nullptr;
    second->UnregisterForUpdate(UpdateType::Update);
    third = Add();
    return UpdateState::Updating;
  };
  RunFrames(1);
  EXPECT_EQ(second->updates, 0);
  EXPECT_EQ(third->updates, 0);
  RunFrames(1);
  EXPECT_EQ(third->updates, 1);

  // A handler may unregister itself and still return Finished.
  third->onUpdate = [&] {
    third->Reset();
    return UpdateState::Finished;
  };
  RunFrames(2);
  EXPECT_EQ(third->updates, 2);
}

TEST_F(UpdateTest, ADeferredActionRunsOnceInTheNextPass) {
  const engine::Ref<Worker> worker = Add();
  int runs = 0;
  worker->onUpdate = [&] {
    worker->onUpdate = nullptr;
    worker->GetAsynchronousExecutors().DeferExecution([&runs] { ++runs; });
    return UpdateState::Updating;
  };
  RunFrames(1);
  EXPECT_EQ(runs, 0);
  RunFrames(2);
  EXPECT_EQ(runs, 1);

  const std::shared_ptr<Execution::IAsyncExecutor> cancelled =
      worker->GetAsynchronousExecutors().DeferExecution([&runs] { ++runs; });
  EXPECT_TRUE(cancelled->Cancel());
  RunFrames(1);
  EXPECT_EQ(runs, 1);
  EXPECT_THROW(cancelled->Cancel(), engine::InvalidOperationError);
}

TEST_F(UpdateTest, AThrowingHandlerDoesNotStopUpdates) {
  const engine::Ref<Worker> worker = Add();
  const engine::Ref<Worker> behind = Add();
  worker->onUpdate = []() -> UpdateState { throw engine::FormatError("broken"); };
  RunFrames(2);
  EXPECT_EQ(worker->updates, 2);
  EXPECT_EQ(behind->updates, 2);
  EXPECT_EQ(TakeExceptions().size(), 2u);
}

TEST_F(UpdateTest, ResetStopsEverythingDespiteThrowingCallbacks) {
  const engine::Ref<Worker> worker = Add();
  int updates = 0;
  for (int index = 0; index < 3; ++index) {
    const auto executor = Execution::UpdateExecutor::Create(Execution::UpdateDelegate([&updates] {
                                                              ++updates;
                                                              return UpdateState::Updating;
                                                            }),
                                                            UpdateType::Update);
    executor->GetCallbacks().onCancel.Add([](const auto&) { throw engine::FormatError("broken"); });
    worker->GetAsynchronousExecutors().StartExecutor(executor);
  }
  RunFrames(1);
  worker->Reset();
  EXPECT_EQ(TakeExceptions().size(), 3u);
  RunFrames(1);
  EXPECT_EQ(updates, 3);
  EXPECT_EQ(worker->updates, 1);
}

engine::Routine Count(int frames, int* steps) {
  for (int frame = 0; frame < frames; ++frame) {
    ++*steps;
    co_await engine::NextFrame();
  }
  if (frames < 0) {
    throw engine::FormatError("broken");
  }
}

TEST_F(UpdateTest, ARoutineReportsHowItEnds) {
  const engine::Ref<Worker> worker = Add();
  std::string ends;
  int steps = 0;
  const auto start = [&](int frames) {
    Execution::CoroutineExecutor::Callbacks callbacks;
    callbacks.onComplete.Add([&ends](const auto&) { ends += "complete "; });
    callbacks.onCancel.Add([&ends](const auto&) { ends += "cancel "; });
    callbacks.onException.Add([&ends](const auto&...) { ends += "exception "; });
    const auto executor =
        Execution::CoroutineExecutor::Create(Count(frames, &steps), std::move(callbacks));
    worker->GetAsynchronousExecutors().StartExecutor(executor);
    return executor;
  };
  EXPECT_FALSE(start(0)->IsExecuting());
  EXPECT_FALSE(start(-1)->IsExecuting());
  EXPECT_EQ(ends, "complete exception ");
  const auto ending = start(2);
  RunFrames(3);
  EXPECT_EQ(steps, 2);
  EXPECT_THROW(ending->Cancel(), engine::InvalidOperationError);
  start(5);
  worker->Reset();
  RunFrames(2);
  EXPECT_EQ(steps, 3);
  EXPECT_EQ(ends, "complete exception complete cancel ");
}

TEST_F(UpdateTest, ListsRunningExecutorsForDebugging) {
  const engine::Ref<Worker> worker = Add();
  int steps = 0;
  const auto executor = Execution::CoroutineExecutor::Create(Count(5, &steps), {});
  worker->GetAsynchronousExecutors().StartExecutor(executor);
  RunFrames(1);
  const Execution::EngineAsyncExecution::DebugInfo info(
      *Hierarchy::HierarchyHelper::GetChildOfBrumboldRoot<Execution::EngineAsyncExecution>());
  EXPECT_EQ(info.GetCoroutineExecutors(),
            (std::vector<const Execution::CoroutineExecutor*>{executor.get()}));
  const auto pass = info.TryGetDebugInfoForUpdateType(UpdateType::Update);
  ASSERT_TRUE(pass);
  EXPECT_EQ(pass->GetDelegates().size(), 1u);
  EXPECT_EQ(pass->GetMaxDelegates(), 1);
  EXPECT_FALSE(info.TryGetDebugInfoForUpdateType(UpdateType::LateUpdate));
}

TEST_F(UpdateTest, CannotCancelAnExecutorThatIsCompleting) {
  const engine::Ref<Worker> worker = Add();
  std::string ends;
  const auto start = [&](const auto& executor) {
    executor->GetCallbacks().onComplete.Add([&](auto& ended) {
      ends += "complete ";
      EXPECT_THROW(ended.Cancel(), engine::InvalidOperationError);
      worker->Reset();
    });
    executor->GetCallbacks().onCancel.Add([&](const auto&) { ends += "cancel "; });
    worker->GetAsynchronousExecutors().StartExecutor(executor);
    RunFrames(2);
  };
  int steps = 0;
  start(Execution::UpdateExecutor::Create(
      Execution::UpdateDelegate([] { return UpdateState::Finished; }), UpdateType::Update));
  start(Execution::CoroutineExecutor::Create(Count(1, &steps), {}));
  EXPECT_EQ(ends, "complete complete ");
}

engine::Routine CountAndWait(int* steps) {
  co_await Count(2, steps);
  co_await engine::Seconds(5);
  ++*steps;
}

TEST_F(UpdateTest, ARoutineCanBeSteppedByHand) {
  int steps = 0;
  Execution::CoroutineWrapper wrapper(CountAndWait(&steps));
  EXPECT_FALSE(wrapper.Update());
  EXPECT_FALSE(wrapper.Update());
  EXPECT_EQ(steps, 2);
  const std::optional<engine::RoutineWait> wait = wrapper.Update();
  ASSERT_TRUE(wait);
  EXPECT_EQ(wait->seconds, 5);
  EXPECT_TRUE(wrapper.IsUpdating());
  EXPECT_FALSE(wrapper.Update());
  EXPECT_EQ(steps, 3);
  EXPECT_TRUE(wrapper.IsFinished());

  Execution::CoroutineWrapper dropped(CountAndWait(&steps));
  dropped.Update();
  dropped.Dispose();
  EXPECT_FALSE(dropped.Update());
  EXPECT_EQ(steps, 4);
}

}  // namespace UpdateTests
}  // namespace Brumbold
