#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/object_heap.h"
#include "engine/platform/input.h"
#include "engine/scene/component.h"
#include "engine/scene/frame_steps.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/routine.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace engine {
namespace FrameTests {

using Steps = std::vector<std::string>;

// Records every hook that runs.
class Recorder : public Component {
 public:
  static void Describe(TypeBuilder<Recorder>& type) { type.Base<Component>(); }

  void OnCreated() override { steps.push_back("created"); }
  void OnEnabled() override { steps.push_back("enabled"); }
  void OnStart() override { steps.push_back("start"); }
  void OnFixedStep() override { steps.push_back("fixed"); }
  void OnFrame() override {
    steps.push_back("frame");
    if (const std::function<void()> act = onFrame) {
      act();
    }
  }
  void OnAnimate() override { steps.push_back("animate"); }
  void OnLateFrame() override {
    steps.push_back("late");
    if (const std::function<void()> act = std::exchange(onLateFrame, nullptr)) {
      act();
    }
  }
  void OnDisabled() override { steps.push_back("disabled"); }
  void OnDestroyed() override { steps.push_back("destroyed"); }
  void OnApplicationPause(bool paused) override { steps.push_back(paused ? "pause" : "resume"); }

  std::function<void()> onFrame;
  std::function<void()> onLateFrame;
  static inline Steps steps;
};

class FrameTest : public tests::ApplicationFixture {
 protected:
  FrameTest() {
    StartEmptyScene();
    Recorder::steps.clear();
  }

  static Ref<Recorder> Add(const std::string& name = "Recorder") {
    return GetService<Scenes>().CreateObject(name)->AddComponent<Recorder>();
  }

  static Routine Record(std::string name, RoutineWait first, RoutineWait second) {
    Recorder::steps.push_back(name + " 1");
    co_await first;
    Recorder::steps.push_back(name + " 2");
    co_await second;
    Recorder::steps.push_back(name + " 3");
  }
};

TEST_F(FrameTest, RunsTheStepsOfAFrameInOrder) {
  for (const auto& [step, name] :
       {std::pair(FrameStep::PointerEvents, "pointer events"),
        std::pair(FrameStep::Contacts, "contacts"), std::pair(FrameStep::Canvases, "canvases")}) {
    GetService<FrameSteps>().Add(step,
                                 [name = std::string(name)] { Recorder::steps.push_back(name); });
  }
  const Ref<Recorder> recorder = Add();
  recorder->StartRoutine(Record("routine", NextFrame(), EndOfFrame()));
  Destroy(recorder->GetSceneObject());
  RunFrames(1, 0.02);
  EXPECT_EQ(Recorder::steps, (Steps{"created", "enabled", "routine 1", "pointer events", "start",
                                    "fixed", "contacts", "frame", "routine 2", "animate", "late",
                                    "canvases", "routine 3", "disabled", "destroyed", "canvases"}));
  EXPECT_FALSE(recorder);
}

TEST_F(FrameTest, SlowPicturesRunSeveralFramesButReadInputOnce) {
  const FrameTime& time = GetService<FrameTime>();
  Input& input = GetService<Input>();
  input.Queue(TouchEvent{});
  input.Queue(MouseScrollEvent{{0, 1}});
  input.Queue(ButtonEvent{InputButton::Back, true});
  int begun = 0;
  int wentDown = 0;
  float scrolled = 0;
  float longest = 0;
  Add()->onFrame = [&] {
    begun += input.GetTouches().at(0).phase == TouchPhase::Began ? 1 : 0;
    wentDown += input.WentDown(InputButton::Back) ? 1 : 0;
    scrolled += input.GetMouseScroll().y;
    longest = std::max(longest, time.deltaTime);
  };
  application_.RunFramesForPicture(0.125);
  EXPECT_EQ(time.frameCount, 4);
  EXPECT_NEAR(time.preciseTime, 0.125, 1e-9);
  EXPECT_EQ(begun, 1);
  EXPECT_EQ(wentDown, 1);
  EXPECT_EQ(scrolled, 1);

  application_.RunFramesForPicture(0.017);
  EXPECT_EQ(time.frameCount, 5);
  application_.RunFramesForPicture(60);
  EXPECT_NEAR(time.preciseTime, 0.442, 1e-9);
  EXPECT_LT(longest, 0.04f);
}

TEST_F(FrameTest, NewComponentsStartWithinTheSameFrame) {
  const Ref<Recorder> first = Add();
  first->onFrame = [&first] {
    first->onFrame = nullptr;
    Add();
  };
  RunFrames(1, 0);
  // The new component is also animated before the picture is drawn.
  EXPECT_EQ(Recorder::steps, (Steps{"created", "enabled", "start", "frame", "created", "enabled",
                                    "animate", "start", "animate", "late", "late"}));
  Recorder::steps.clear();
  RunFrames(1, 0);
  EXPECT_EQ(Recorder::steps, (Steps{"frame", "frame", "animate", "animate", "late", "late"}));
  Recorder::steps.clear();
  first->onLateFrame = [] { Add(); };
  RunFrames(1, 0);
  EXPECT_EQ(Recorder::steps, (Steps{"frame", "frame", "animate", "animate", "late", "created",
                                    "enabled", "late", "start", "animate"}));
}

TEST_F(FrameTest, DestroyedObjectsStayReadableForOneMoreFrame) {
  const Ref<Recorder> victim = Add("Victim");
  const Ref<Recorder> killer = Add();
  Ref<Recorder> later = Add();
  killer->onFrame = [&] { GetService<ObjectHeap>().DestroyNow(later->GetSceneObject()); };
  victim->onFrame = [&] { Destroy(victim->GetSceneObject()); };
  Recorder::steps.clear();
  RunFrames(1, 0);
  // "later" was destroyed before its turn in this frame. Both destroyed objects got their last
  // hooks.
  EXPECT_EQ(std::count(Recorder::steps.begin(), Recorder::steps.end(), "frame"), 2);
  EXPECT_EQ(std::count(Recorder::steps.begin(), Recorder::steps.end(), "destroyed"), 2);
  EXPECT_FALSE(victim);
  EXPECT_EQ(victim->GetName(), "Victim");

  killer->onFrame = nullptr;
  RunFrames(2);
  try {
    victim->GetName();
    ADD_FAILURE() << "The destroyed object can still be read.";
  } catch (const NullReferenceError& error) {
    EXPECT_TRUE(std::string(error.what()).ends_with(" engine::FrameTests::Recorder"))
        << error.what();
  }
}

TEST_F(FrameTest, ExceptionEndsOnlyItsOwnCallback) {
  const Ref<Recorder> thrower = Add();
  thrower->onFrame = [] { throw FormatError("broken"); };
  Add();
  Recorder::steps.clear();
  RunFrames(1, 0);
  EXPECT_EQ(Recorder::steps,
            (Steps{"start", "start", "frame", "frame", "animate", "animate", "late", "late"}));
  ASSERT_EQ(TakeExceptions().size(), 1u);
}

TEST_F(FrameTest, DisablingStopsFramesButOnlyDeactivatingStopsRoutines) {
  const Ref<Recorder> recorder = Add();
  RunFrames(1, 0);
  const RoutineHandle routine =
      recorder->StartRoutine(Record("routine", Seconds(0.15f), Seconds(100)));
  recorder->SetEnabled(false);
  Recorder::steps.clear();
  RunFrames(3);
  EXPECT_EQ(Recorder::steps, (Steps{"routine 2"}));
  EXPECT_TRUE(routine->IsRunning());

  recorder->GetSceneObject()->SetActive(false);
  EXPECT_FALSE(routine->IsRunning());
  EXPECT_THROW(recorder->StartRoutine(Record("", NextFrame(), NextFrame())), InvalidOperationError);

  recorder->GetSceneObject()->SetActive(true);
  recorder->SetEnabled(true);
  Recorder::steps.clear();
  RunFrames(1, 0);
  EXPECT_EQ(Recorder::steps, (Steps{"frame", "animate", "late"}));
}

TEST_F(FrameTest, PauseSkipsOnlyObjectsThatWereNeverActive) {
  Add()->GetSceneObject()->SetActive(false);
  const Ref<SceneObject> neverOn = GetService<Scenes>().CreateObject("Never on");
  neverOn->SetActive(false);
  neverOn->AddComponent<Recorder>();
  Recorder::steps.clear();
  application_.SetPaused(true);
  EXPECT_EQ(Recorder::steps, (Steps{"pause"}));
}

TEST_F(FrameTest, TimeScaleAffectsOnlyGameTime) {
  const Ref<Recorder> recorder = Add();
  const RoutineHandle scaled = recorder->StartRoutine(Record("a", Seconds(0.1f), NextFrame()));
  const RoutineHandle real = recorder->StartRoutine(Record("b", RealSeconds(0.1f), NextFrame()));
  GetService<FrameTime>().timeScale = 0;
  RunFrames(4);
  EXPECT_TRUE(scaled->IsRunning());
  EXPECT_FALSE(real->IsRunning());
  EXPECT_EQ(GetService<FrameTime>().time, 0);
  EXPECT_EQ(GetService<FrameTime>().frameCount, 4);
}

class RoutineTest : public FrameTest {
 protected:
  static Routine Nested(int depth) {
    if (depth == 0) {
      co_await NextFrame();
      throw FormatError("deep");
    }
    co_await Nested(depth - 1);
  }
  static Routine Catch(std::shared_ptr<std::string> result) {
    co_await Immediate();
    *result = "started";
    try {
      co_await Nested(3);
    } catch (const FormatError& error) {
      *result = error.what();
    }
  }
  static Routine Immediate() { co_return; }

  static Routine StopItself(Ref<Recorder> owner, std::shared_ptr<int> kept) {
    co_await NextFrame();
    owner->GetSceneObject()->SetActive(false);
    ++*kept;
    co_await NextFrame();
    ++*kept;
  }
};

TEST_F(RoutineTest, NestedRoutinesRunAtOnceAndForwardExceptions) {
  const std::shared_ptr<std::string> result = std::make_shared<std::string>();
  const RoutineHandle routine = Add()->StartRoutine(Catch(result));
  EXPECT_EQ(*result, "started");
  RunFrames(1);
  EXPECT_EQ(*result, "deep");
  EXPECT_FALSE(routine->IsRunning());
}

TEST_F(RoutineTest, RoutinesResumeInTheOrderTheyStarted) {
  const Ref<Recorder> recorder = Add();
  recorder->StartRoutine(Record("a", Seconds(0.25f), NextFrame()));
  recorder->StartRoutine(Record("b", NextFrame(), Seconds(0.15f)));
  recorder->StartRoutine(Record("c", RealSeconds(0.15f), EndOfFrame()));
  recorder->StartRoutine(Record("d", EndOfFrame(), Seconds(0.15f)));
  const RoutineHandle stopped = recorder->StartRoutine(Record("e", Seconds(0.05f), Seconds(0.15f)));
  const auto expectFrame = [](const Steps& expected) {
    std::erase_if(Recorder::steps, [](const std::string& step) { return step.size() != 3; });
    EXPECT_EQ(Recorder::steps, expected);
    Recorder::steps.clear();
  };
  expectFrame({"a 1", "b 1", "c 1", "d 1", "e 1"});
  RunFrames(1);
  expectFrame({"b 2", "e 2", "d 2"});
  stopped->Stop();
  RunFrames(1);
  expectFrame({"c 2", "c 3"});
  RunFrames(1);
  expectFrame({"a 2", "b 3", "d 3"});
  RunFrames(1);
  expectFrame({"a 3"});
}

TEST_F(RoutineTest, WaitsAlwaysTakeTheSameNumberOfFrames) {
  const Ref<Recorder> recorder = Add();
  for (int round = 0; round < 50; ++round) {
    const RoutineHandle routine = recorder->StartRoutine(Record("a", Seconds(0.5f), EndOfFrame()));
    Recorder::steps.clear();
    RunFrames(14, 1.0 / 30);
    EXPECT_EQ(std::ranges::count(Recorder::steps, "a 2"), 0) << round;
    RunFrames(1, 1.0 / 30);
    EXPECT_EQ(std::ranges::count(Recorder::steps, "a 2"), 1) << round;
    routine->Stop();
  }
}

TEST_F(RoutineTest, RoutineThatStopsItselfFinishesItsStep) {
  const std::shared_ptr<int> kept = std::make_shared<int>(0);
  const Ref<Recorder> recorder = Add();
  recorder->StartRoutine(StopItself(recorder, kept));
  RunFrames(4);
  EXPECT_EQ(*kept, 1);
  EXPECT_EQ(kept.use_count(), 1) << "The routine's variables must be destroyed.";
}

}  // namespace FrameTests
}  // namespace engine
