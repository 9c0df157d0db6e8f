/*
 * Measures what the engine adds to basic operations: calling components in a frame, reading
 * through a Ref, raising events, creating objects, resuming coroutines and running update
 * handlers. Most engine benchmarks do their work through BenchmarkScene, which owns an application
 * and one scene, and they fill it before the timed loop. Their counterparts make the same calls
 * directly from a vector. SumThrough and CreateAndDestroy hold the shared loop for both sides of a
 * pair, so that only the pointer type or the way of creating objects differs.
 */
#include <benchmark/benchmark.h>

#include <coroutine>
#include <functional>
#include <vector>

#include "allocation_counter.h"
#include "engine/assets/instantiate.h"
#include "engine/base/event.h"
#include "engine/base/object_heap.h"
#include "engine/base/services.h"
#include "engine/run/application.h"
#include "engine/scene/component.h"
#include "engine/scene/frame_callbacks.h"
#include "engine/scene/routine_scheduler.h"
#include "engine/scene/scenes.h"
#include "engine/type/type_builder.h"
#include "framework/kernel/engine_behaviour.h"

// Compare the results in pairs: one measures the engine, the other a plain loop that does the same.

namespace {

constexpr int componentCount = 10000;

// Does nothing in a frame except to pass its own address to DoNotOptimize, which stops the
// compiler from treating the call as empty and removing it.
class Idle : public engine::Component {
 public:
  static void Describe(engine::TypeBuilder<Idle>& type) { type.Base<Component>(); }
  void OnFrame() override { benchmark::DoNotOptimize(this); }
};

class BenchmarkScene {
 public:
  BenchmarkScene() { scenes_.CreateScene("Benchmark"); }

  engine::Ref<engine::SceneObject> Add() { return scenes_.CreateObject("Object"); }

  // Must stay above scenes_. Members are initialised in the order of their declaration, so the
  // application exists before scenes_ asks for its service and before the constructor creates the
  // scene.
  engine::Application application;

 private:
  engine::Scenes& scenes_ = engine::GetService<engine::Scenes>();
};

void PlainLoopOfVirtualCalls(benchmark::State& state) {
  BenchmarkScene park;
  std::vector<engine::Component*> components;
  for (int index = 0; index < componentCount; ++index) {
    // Turns the Ref into a plain pointer, so that the loop below pays only for the virtual call.
    components.push_back(&*park.Add()->AddComponent<Idle>());
  }
  for (auto _ : state) {
    for (engine::Component* component : components) {
      component->OnFrame();
    }
  }
}
BENCHMARK(PlainLoopOfVirtualCalls);

void FrameOverComponents(benchmark::State& state) {
  BenchmarkScene park;
  for (int index = 0; index < componentCount; ++index) {
    park.Add()->AddComponent<Idle>();
  }
  // Runs the first frame outside the timing, so that work done once for new components isn't
  // counted.
  park.application.RunFrame(0);
  for (auto _ : state) {
    park.application.RunFrame(0);
  }
}
BENCHMARK(FrameOverComponents);

struct Target final : engine::Object {
  int value = 1;
};

// Both instantiations create their targets in the same way and differ only in what the vector
// stores. The difference between their times is therefore the cost of going through a Ref.
template <typename Pointer>
void SumThrough(benchmark::State& state) {
  BenchmarkScene park;
  std::vector<Pointer> targets;
  for (int index = 0; index < componentCount; ++index) {
    targets.push_back(&*engine::GetService<engine::ObjectHeap>().Create<Target>());
  }
  for (auto _ : state) {
    int sum = 0;
    for (const Pointer& target : targets) {
      sum += target->value;
      // Forces the sum to be up to date after each addition. Otherwise the compiler could merge
      // the additions and hide the cost of the single accesses.
      benchmark::DoNotOptimize(sum);
    }
  }
}
BENCHMARK(SumThrough<Target*>);
BENCHMARK(SumThrough<engine::Ref<Target>>);

void PlainCallsOfTenFunctions(benchmark::State& state) {
  std::vector<std::function<void(int)>> functions;
  int sum = 0;
  for (int index = 0; index < 10; ++index) {
    functions.push_back([&sum](int value) { sum += value; });
  }
  for (auto _ : state) {
    for (const std::function<void(int)>& function : functions) {
      function(1);
    }
    benchmark::DoNotOptimize(sum);
  }
}
BENCHMARK(PlainCallsOfTenFunctions);

void RaiseEventWithTenHandlers(benchmark::State& state) {
  engine::EventSource<int> event;
  int sum = 0;
  for (int index = 0; index < 10; ++index) {
    event.Add([&sum](int value) { sum += value; });
  }
  // Taken after the handlers were added, so only allocations during the timed loop count. The
  // counter shows their total, not an average for each iteration, so even a single allocation is
  // visible.
  const std::size_t before = GetAllocationCount();
  for (auto _ : state) {
    event.Raise(1);
    benchmark::DoNotOptimize(sum);
  }
  state.counters["allocations"] = static_cast<double>(GetAllocationCount() - before);
}
BENCHMARK(RaiseEventWithTenHandlers);

// Starts counting at 1 because the root is the first of the hundred objects. The 99 children have
// an Idle component, the root has none.
engine::Ref<engine::SceneObject> BuildHundredObjects(BenchmarkScene& park) {
  const engine::Ref<engine::SceneObject> root = park.Add();
  for (int index = 1; index < 100; ++index) {
    const engine::Ref<engine::SceneObject> child = park.Add();
    child->AddComponent<Idle>();
    child->SetParent(root);
  }
  return root;
}

// Times create together with the call of Destroy. The frame after it runs while the timer is
// paused, so that work which Destroy leaves to the next frame is neither measured nor piled up
// over the iterations.
template <typename Create>
void CreateAndDestroy(benchmark::State& state, BenchmarkScene& park, const Create& create) {
  for (auto _ : state) {
    engine::Destroy(create());
    state.PauseTiming();
    park.application.RunFrame(0);
    state.ResumeTiming();
  }
}

void BuildHundredObjectsByHand(benchmark::State& state) {
  BenchmarkScene park;
  CreateAndDestroy(state, park, [&park] { return BuildHundredObjects(park); });
}
BENCHMARK(BuildHundredObjectsByHand);

void CloneTemplateOfHundredObjects(benchmark::State& state) {
  BenchmarkScene park;
  // Built once, before the timing. Only the copies are destroyed, so the source stays usable for
  // all iterations.
  const engine::Ref<engine::SceneObject> source = BuildHundredObjects(park);
  CreateAndDestroy(state, park, [&source] { return engine::Instantiate(source); });
}
BENCHMARK(CloneTemplateOfHundredObjects);

// The simplest possible coroutine, to compare the engine's routines with.
struct BareRoutine {
  struct promise_type {
    BareRoutine get_return_object() {
      return {std::coroutine_handle<promise_type>::from_promise(*this)};
    }
    // The coroutine stops before its body, so creating it runs none of the loop in WaitBare.
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() {}
  };
  // A plain handle that doesn't free the coroutine. Copying a BareRoutine copies only the handle,
  // so whoever creates the coroutine must call destroy exactly once.
  std::coroutine_handle<promise_type> handle;
};

BareRoutine WaitBare() {
  while (true) {
    // The first resume runs from the start of the body to this line. Each later one goes around
    // the loop once and stops here again.
    co_await std::suspend_always();
  }
}

void PlainLoopOfCoroutines(benchmark::State& state) {
  std::vector<BareRoutine> routines;
  for (int index = 0; index < componentCount; ++index) {
    routines.push_back(WaitBare());
  }
  for (auto _ : state) {
    for (const BareRoutine& routine : routines) {
      routine.handle.resume();
    }
  }
  // The coroutines never finish by themselves, so they are destroyed here while they are
  // suspended.
  for (const BareRoutine& routine : routines) {
    routine.handle.destroy();
  }
}
BENCHMARK(PlainLoopOfCoroutines);

engine::Routine Wait() {
  while (true) {
    co_await engine::NextFrame();
  }
}

void ResumeTenThousandRoutines(benchmark::State& state) {
  BenchmarkScene park;
  const engine::Ref<Idle> owner = park.Add()->AddComponent<Idle>();
  // One component owns all 10,000 routines, so the frame has a single OnFrame call and the rest of
  // its time goes to the routines and the frame itself.
  for (int index = 0; index < componentCount; ++index) {
    owner->StartRoutine(Wait());
  }
  for (auto _ : state) {
    park.application.RunFrame(0);
  }
}
BENCHMARK(ResumeTenThousandRoutines);

// The benchmarks below use two instantiations of this template. They call them alternately through
// the common interface, so that the compiler can't replace the virtual calls with direct ones.
template <int number>
class UpdateHandler : public Brumbold::EngineBehaviour {
 public:
  static void Describe(engine::TypeBuilder<UpdateHandler>& type) {
    // The word "template" is needed because the type of the builder depends on number. Without it,
    // the compiler would read the "<" as a comparison.
    type.template Base<EngineBehaviour>();
  }
  Brumbold::Execution::UpdateState OnUpdate() override {
    benchmark::DoNotOptimize(this);
    return Brumbold::Execution::UpdateState::Updating;
  }
};

constexpr int handlerCount = 1000;

std::vector<Brumbold::EngineWrapper::IObjectWrapperEvents*> AddHandlers(BenchmarkScene& park) {
  std::vector<Brumbold::EngineWrapper::IObjectWrapperEvents*> handlers;
  // Adds two handlers in each step, so 500 steps give 1000 handlers in the order 0, 1, 0, 1. The
  // count must be even: 1001 would give 1002 handlers.
  for (int index = 0; index < handlerCount; index += 2) {
    handlers.push_back(&*park.Add()->AddComponent<UpdateHandler<0>>());
    handlers.push_back(&*park.Add()->AddComponent<UpdateHandler<1>>());
  }
  return handlers;
}

void PlainLoopOfUpdateHandlers(benchmark::State& state) {
  BenchmarkScene park;
  const auto handlers = AddHandlers(park);
  for (auto _ : state) {
    for (Brumbold::EngineWrapper::IObjectWrapperEvents* handler : handlers) {
      benchmark::DoNotOptimize(handler->OnUpdate());
    }
  }
}
BENCHMARK(PlainLoopOfUpdateHandlers);

void FrameWithUpdateHandlers(benchmark::State& state) {
  BenchmarkScene park;
  // The vector that AddHandlers returns lives until the loop ends. Here the handlers are
  // registered for updates, while PlainLoopOfUpdateHandlers calls OnUpdate itself and needs no
  // registration.
  for (Brumbold::EngineWrapper::IObjectWrapperEvents* handler : AddHandlers(park)) {
    handler->RegisterForUpdate(Brumbold::Execution::UpdateType::Update);
  }
  for (auto _ : state) {
    park.application.RunFrame(0);
  }
}
BENCHMARK(FrameWithUpdateHandlers);

}  // namespace
