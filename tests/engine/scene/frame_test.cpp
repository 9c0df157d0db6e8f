/*
 * Runs whole frames of an application and checks in which order components, routines and object
 * destruction take their turns. A component appends each of its callbacks to one static list,
 * routines append to the same list, and the tests compare that list with the expected sequence.
 * The list outlives a test, so the fixture clears it after starting its empty scene. Tests with
 * fixed time steps count on their waits ending in a certain frame, so changing a frame length or a
 * wait can change which frame that is.
 */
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
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace engine {
namespace FrameTests {

using Steps = std::vector<std::string>;

// Records every hook that runs, such as "start". If the object has a name, it comes first: "Ball
// start".
class Recorder : public Component {
 public:
  static void Describe(TypeBuilder<Recorder>& type) { type.Base<Component>(); }

  void OnCreated() override { Record("created"); }
  void OnEnabled() override { Record("enabled"); }
  void OnStart() override { Record("start"); }
  void OnFixedStep() override { Record("fixed"); }
  // The step is recorded before the hook runs, so whatever the hook causes comes after it in the
  // list. In the test with "Old" and "New", "Old frame" therefore precedes "New created". It also
  // means that a hook that throws still leaves its "frame" step behind.
  void OnFrame() override {
    Record("frame");
    if (onFrame) {
      onFrame();
    }
  }
  void OnAnimate() override { Record("animate"); }
  void OnLateFrame() override {
    Record("late");
    if (onLateFrame) {
      onLateFrame();
    }
  }
  void OnDisabled() override { Record("disabled"); }
  void OnDestroyed() override { Record("destroyed"); }
  void OnApplicationPause(bool paused) override { Record(paused ? "pause" : "resume"); }

  // Empty unless a test sets it, and calling an empty std::function throws, hence the check in
  // OnFrame. A lambda that captures local variables by reference may only run while the test that
  // owns them is still running.
  std::function<void()> onFrame;
  std::function<void()> onLateFrame;

  // All recorders share this list, because the tests compare the order of steps across several
  // objects and routines.
  static inline Steps steps;

 private:
  void Record(const std::string& step) {
    steps.push_back(GetName().empty() ? step : GetName() + " " + step);
  }
};

class FrameTest : public tests::ApplicationFixture {
 protected:
  FrameTest() {
    StartEmptyScene();
    Recorder::steps.clear();
  }

  // The "created" and "enabled" steps are recorded during this call, while "start" waits for a
  // later point in a frame. An object without a name gives bare steps such as "start".
  static Ref<Recorder> AddRecorder(const std::string& objectName = "") {
    return GetService<Scenes>().CreateObject(objectName)->AddComponent<Recorder>();
  }

  // Runs a frame without a fixed step, because no time passes, and returns what it has recorded.
  Steps RecordFrame() {
    // Drops what was recorded between frames, such as "created" after AddRecorder or "disabled"
    // after SetEnabled(false). The expected lists of the callers therefore contain only steps of
    // the frame itself.
    Recorder::steps.clear();
    RunFrames(1, 0);
    return Recorder::steps;
  }

  // Records the three parts of a routine that waits twice.
  static Routine RecordParts(RoutineWait first, RoutineWait second) {
    // Part 1 runs inside StartRoutine, before that call returns. Tests that call RecordFrame
    // afterwards clear it away and see part 2 at the earliest.
    Recorder::steps.push_back("routine part 1");
    co_await first;
    Recorder::steps.push_back("routine part 2");
    co_await second;
    Recorder::steps.push_back("routine part 3");
  }
};

TEST_F(FrameTest, RunsTheStepsOfAFrameInOrder) {
  FrameSteps& frameSteps = GetService<FrameSteps>();
  // These three steps have no callback in Recorder, so each one gets a function that adds a line
  // to the same list. Their places among the callbacks are then visible in one sequence.
  frameSteps.Add(FrameStep::PointerEvents, [] { Recorder::steps.push_back("pointer events"); });
  frameSteps.Add(FrameStep::Contacts, [] { Recorder::steps.push_back("contacts"); });
  frameSteps.Add(FrameStep::Canvases, [] { Recorder::steps.push_back("canvases"); });
  const Ref<Recorder> recorder = AddRecorder();
  // The routine records a part at its start and after each of these waits.
  recorder->StartRoutine(RecordParts(NextFrame(), EndOfFrame()));
  Destroy(recorder->GetSceneObject());  // Takes effect at the end of the frame.
  // Long enough for exactly one fixed step.
  RunFrames(1, GetService<FrameTime>().fixedDeltaTime);
  // The canvases are updated again at the end, because the destroyed objects may belong to them.
  EXPECT_EQ(Recorder::steps,
            (Steps{"created", "enabled", "routine part 1", "pointer events", "start", "fixed",
                   "contacts", "frame", "routine part 2", "animate", "late", "canvases",
                   "routine part 3", "disabled", "destroyed", "canvases"}));
  // The Ref itself was not changed. It tests as false because its target has been destroyed.
  EXPECT_FALSE(recorder);
}

// Application::RunFramesForPicture splits the time between two pictures into frames of at most
// 1/30 s, and skips any time beyond 0.3 s.
class FramesForPictureTest : public FrameTest {
 protected:
  FramesForPictureTest() {
    // Runs in each frame and keeps the largest delta, so a single frame that is too long can't
    // hide among shorter ones. The members it uses are initialized before the constructor's body
    // runs.
    AddRecorder()->onFrame = [this] { longestFrame_ = std::max(longestFrame_, time_.deltaTime); };
  }

  const FrameTime& time_ = GetService<FrameTime>();
  float longestFrame_ = 0;
};

// 0.017 s is below the limit of 1/30 s, about 0.033 s, so nothing has to be split.
TEST_F(FramesForPictureTest, ShortTimeIsASingleFrame) {
  application_.RunFramesForPicture(0.017);
  EXPECT_EQ(time_.frameCount, 1);
  EXPECT_NEAR(time_.preciseTime, 0.017, 1e-9);
}

TEST_F(FramesForPictureTest, LongTimeIsSplitIntoEqualFrames) {
  application_.RunFramesForPicture(0.125);
  // 0.125 s divided by 1/30 s is 3.75, which is rounded up to 4 frames of 0.03125 s each.
  EXPECT_EQ(time_.frameCount, 4) << "Three frames would take 0.042 s each, which is too long.";
  EXPECT_NEAR(time_.preciseTime, 0.125, 1e-9);
  EXPECT_NEAR(longestFrame_, 0.125 / 4, 1e-6);
}

// Of the 60 s, only 0.3 s count, which makes nine frames of 1/30 s. Without the limit, it would
// take 1800 frames to catch up.
TEST_F(FramesForPictureTest, MostOfAnInterruptionIsSkipped) {
  application_.RunFramesForPicture(60);
  EXPECT_NEAR(time_.preciseTime, 0.3, 1e-9);
  EXPECT_NEAR(longestFrame_, 1.0 / 30, 1e-6);
}

// All input is queued before the time is split. If each of the four frames saw it as new, one tap
// or one press of a button would count four times.
TEST_F(FramesForPictureTest, OnlyOneFrameSeesNewInput) {
  Input& input = GetService<Input>();
  input.Queue(TouchEvent{});
  input.Queue(MouseScrollEvent{{0, 1}});
  input.Queue(ButtonEvent{InputButton::Back, true});
  int framesWithNewTouch = 0;
  int framesWithBackButton = 0;
  float scrolled = 0;
  // The touch isn't ended in this test, so at(0) must find it in every frame, and only its phase
  // tells the first frame from the later ones.
  AddRecorder()->onFrame = [&] {
    if (input.GetTouches().at(0).phase == TouchPhase::Began) {
      ++framesWithNewTouch;
    }
    if (input.WentDown(InputButton::Back)) {
      ++framesWithBackButton;
    }
    // Adding up the values reveals a repeated scroll: the sum would be 4 instead of 1 if all four
    // frames reported it.
    scrolled += input.GetMouseScroll().y;
  };
  application_.RunFramesForPicture(0.125);
  ASSERT_GT(time_.frameCount, 1) << "Such a long time must be split into several frames.";
  EXPECT_EQ(framesWithNewTouch, 1);
  EXPECT_EQ(framesWithBackButton, 1);
  EXPECT_EQ(scrolled, 1);
}

TEST_F(FrameTest, ComponentAddedInOnFrameStartsWithinTheSameFrame) {
  const Ref<Recorder> old = AddRecorder("Old");
  old->onFrame = [] { AddRecorder("New"); };
  // "New" comes too late for OnFrame, but gets all later callbacks of this frame.
  EXPECT_EQ(RecordFrame(),
            (Steps{"Old start", "Old frame", "New created", "New enabled", "Old animate",
                   "New start", "New animate", "Old late", "New late"}));
  // Without this, the next frame would add another object called "New", and its steps would appear
  // in the list too.
  old->onFrame = nullptr;
  EXPECT_EQ(RecordFrame(), (Steps{"Old frame", "New frame", "Old animate", "New animate",
                                  "Old late", "New late"}));
}

TEST_F(FrameTest, ComponentAddedInOnLateFrameIsAnimatedBeforeThePictureIsDrawn) {
  const Ref<Recorder> old = AddRecorder("Old");
  // Gets "Old start" out of the way, so that the next recording only contains the start of "New".
  RecordFrame();
  old->onLateFrame = [] { AddRecorder("New"); };
  EXPECT_EQ(RecordFrame(), (Steps{"Old frame", "Old animate", "Old late", "New created",
                                  "New enabled", "New start", "New animate"}));
}

TEST_F(FrameTest, ComponentDestroyedBeforeItsTurnGetsNoFrame) {
  const Ref<Recorder> destroyer = AddRecorder("Destroyer");
  const Ref<Recorder> victim = AddRecorder("Victim");
  // DestroyNow acts within the callback, whereas Destroy waits for the end of the frame. The
  // victim has already started, because both objects start before the first OnFrame, but its own
  // OnFrame must be skipped although it was due in this very pass.
  destroyer->onFrame = [&victim] { GetService<ObjectHeap>().DestroyNow(victim->GetSceneObject()); };
  EXPECT_EQ(RecordFrame(),
            (Steps{"Destroyer start", "Victim start", "Destroyer frame", "Victim disabled",
                   "Victim destroyed", "Destroyer animate", "Destroyer late"}));
}

TEST_F(FrameTest, DestroyedObjectsStayReadableForOneMoreFrame) {
  const Ref<Recorder> recorder = AddRecorder("Ball");
  Destroy(recorder->GetSceneObject());
  RunFrames(1);
  EXPECT_FALSE(recorder) << "The object must be destroyed at the end of the frame.";
  // The Ref already tests as false, yet the object's memory still exists, so its name can be read.
  // After the next frame the same call throws.
  EXPECT_EQ(recorder->GetName(), "Ball");
  RunFrames(1);
  EXPECT_THROW(recorder->GetName(), NullReferenceError);
}

TEST_F(FrameTest, NullReferenceErrorNamesTheClass) {
  const Ref<Recorder> recorder = AddRecorder();
  Destroy(recorder->GetSceneObject());
  // The first frame destroys the object, and the second one frees its memory.
  RunFrames(2);
  try {
    recorder->GetName();
    // Reached only if GetName doesn't throw. Without it, the test would pass when the expected
    // error is missing.
    ADD_FAILURE() << "The destroyed object can still be read.";
  } catch (const NullReferenceError& error) {
    // The space before the name makes sure that the message contains the full name as a separate
    // word, with nothing in front of its namespace.
    EXPECT_TRUE(std::string(error.what()).ends_with(" engine::FrameTests::Recorder"))
        << error.what();
  }
}

// The faulty object still gets OnAnimate and OnLateFrame in the same frame, and "Other" misses
// nothing. The error isn't lost either, since exactly one is reported.
TEST_F(FrameTest, ExceptionEndsOnlyItsOwnCallback) {
  AddRecorder("Faulty")->onFrame = [] { throw FormatError("broken"); };
  AddRecorder("Other");
  EXPECT_EQ(RecordFrame(), (Steps{"Faulty start", "Other start", "Faulty frame", "Other frame",
                                  "Faulty animate", "Other animate", "Faulty late", "Other late"}));
  EXPECT_EQ(TakeExceptions().size(), 1u);
}

TEST_F(FrameTest, DisabledComponentGetsNoFrameCallbacksUntilItIsEnabled) {
  const Ref<Recorder> recorder = AddRecorder();
  RecordFrame();
  recorder->SetEnabled(false);
  EXPECT_EQ(RecordFrame(), Steps());
  // Enabling the component again must not repeat OnStart, so the last list has no "start".
  recorder->SetEnabled(true);
  EXPECT_EQ(RecordFrame(), (Steps{"frame", "animate", "late"}));
}

// The component is disabled before its first frame, so it doesn't even record "start". Only the
// routine adds to the list.
TEST_F(FrameTest, RoutinesContinueWhileTheirComponentIsDisabled) {
  const Ref<Recorder> recorder = AddRecorder();
  recorder->StartRoutine(RecordParts(NextFrame(), NextFrame()));
  recorder->SetEnabled(false);
  EXPECT_EQ(RecordFrame(), (Steps{"routine part 2"}));
}

TEST_F(FrameTest, DeactivatingAnObjectStopsItsRoutines) {
  const Ref<Recorder> recorder = AddRecorder();
  const RoutineHandle routine = recorder->StartRoutine(RecordParts(NextFrame(), NextFrame()));
  EXPECT_TRUE(routine->IsRunning());
  // Unlike disabling the component, this ends the routine at once. The handle shows it before
  // another frame has run.
  recorder->GetSceneObject()->SetActive(false);
  EXPECT_FALSE(routine->IsRunning());
  EXPECT_EQ(RecordFrame(), Steps());
}

TEST_F(FrameTest, RoutineCannotStartOnAnInactiveObject) {
  const Ref<Recorder> recorder = AddRecorder();
  recorder->GetSceneObject()->SetActive(false);
  EXPECT_THROW(recorder->StartRoutine(RecordParts(NextFrame(), NextFrame())),
               InvalidOperationError);
}

TEST_F(FrameTest, ReactivatedObjectDoesNotStartAgain) {
  const Ref<Recorder> recorder = AddRecorder();
  RecordFrame();
  recorder->GetSceneObject()->SetActive(false);
  recorder->GetSceneObject()->SetActive(true);
  EXPECT_EQ(RecordFrame(), (Steps{"frame", "animate", "late"}));
}

TEST_F(FrameTest, PauseSkipsOnlyObjectsThatWereNeverActive) {
  AddRecorder("Deactivated")->GetSceneObject()->SetActive(false);
  const Ref<SceneObject> neverActive = GetService<Scenes>().CreateObject("Never active");
  // Must come before AddComponent. Otherwise the recorder would be added to an active object, as
  // with "Deactivated", and would be told about the pause.
  neverActive->SetActive(false);
  neverActive->AddComponent<Recorder>();
  Recorder::steps.clear();
  application_.SetPaused(true);
  EXPECT_EQ(Recorder::steps, (Steps{"Deactivated pause"}));
}

// With a scale of 0, game time stays at 0 and the wait for 0.1 s of it can't end. Real time
// reaches 0.4 s in four frames, which is enough for the other routine's 0.1 s and its additional
// frame.
TEST_F(FrameTest, TimeScaleAffectsOnlyGameTime) {
  const Ref<Recorder> recorder = AddRecorder();
  // Both routines wait 0.1 seconds and then one frame.
  const RoutineHandle inGameTime = recorder->StartRoutine(RecordParts(Seconds(0.1f), NextFrame()));
  const RoutineHandle inRealTime =
      recorder->StartRoutine(RecordParts(RealSeconds(0.1f), NextFrame()));
  FrameTime& time = GetService<FrameTime>();
  time.timeScale = 0;
  RunFrames(4, 0.1);
  EXPECT_EQ(time.time, 0);
  EXPECT_FLOAT_EQ(time.unscaledTime, 0.4f);
  EXPECT_EQ(time.frameCount, 4);
  EXPECT_TRUE(inGameTime->IsRunning());
  EXPECT_FALSE(inRealTime->IsRunning());
}

// Each frame of these tests takes 0.1 seconds, unless they say otherwise.
class RoutineTest : public FrameTest {
 protected:
  // Starts a routine that records its name after the wait.
  RoutineHandle StartRecording(const std::string& name, RoutineWait wait) {
    return owner_->StartRoutine(RecordAfter(name, std::move(wait)));
  }

  // Not a Recorder, so that only the routines record steps.
  const Ref<Transform> owner_ = GetService<Scenes>().CreateObject("Owner")->GetTransform();

 private:
  // The parameters are passed by value, so that the coroutine keeps its own copies. A reference to
  // the name would dangle after the first wait, because the string that the caller made for
  // StartRecording is gone by then.
  static Routine RecordAfter(std::string name, RoutineWait wait) {
    co_await wait;
    Recorder::steps.push_back(name);
  }
};

// The co_return makes this a coroutine although it doesn't wait for anything.
Routine EndAtOnce() {
  co_return;
}

Routine AwaitEndedRoutine() {
  co_await EndAtOnce();
  Recorder::steps.push_back("continued");
}

// No frame is run here. Awaiting a routine that has already ended must continue straight away, and
// not cost a frame.
TEST_F(RoutineTest, AwaitedRoutineRunsAtOnce) {
  owner_->StartRoutine(AwaitEndedRoutine());
  EXPECT_EQ(Recorder::steps, (Steps{"continued"}));
}

// Awaits itself until the depth is 0, then throws in the next frame.
Routine ThrowAtDepth(int depth) {
  // The wait moves the exception out of StartRoutine and into a later frame, where the frame
  // resumes the innermost routine. The depth must not be negative, because the recursion stops
  // only at 0.
  if (depth == 0) {
    co_await NextFrame();
    throw FormatError("thrown at depth 0");
  }
  co_await ThrowAtDepth(depth - 1);
}

Routine CatchFromDepth(int depth) {
  try {
    co_await ThrowAtDepth(depth);
  } catch (const FormatError& error) {
    Recorder::steps.push_back(error.what());
  }
}

TEST_F(RoutineTest, ExceptionsReachTheRoutineThatAwaits) {
  // A depth of 3 makes a chain of four routines, for the depths 3, 2, 1 and 0. The exception must
  // pass through all of them to reach the catch block.
  const RoutineHandle routine = owner_->StartRoutine(CatchFromDepth(3));
  EXPECT_EQ(Recorder::steps, Steps());
  RunFrames(1);
  EXPECT_EQ(Recorder::steps, (Steps{"thrown at depth 0"}));
  EXPECT_FALSE(routine->IsRunning());
}

TEST_F(RoutineTest, RoutinesResumeInTheOrderTheyStarted) {
  // Each frame takes 0.1 seconds, so all these waits end in the third frame.
  const FrameTime& time = GetService<FrameTime>();
  // The lengths of the waits are deliberately not in ascending order. Sorting by the end of the
  // wait would put "second" and "fourth" before "first".
  StartRecording("first", Seconds(0.28f));
  StartRecording("second", RealSeconds(0.22f));
  StartRecording("third", Until([&time] { return time.frameCount == 3; }));
  StartRecording("fourth", Seconds(0.25f));
  RunFrames(2);
  EXPECT_EQ(Recorder::steps, Steps());
  RunFrames(1);
  EXPECT_EQ(Recorder::steps, (Steps{"first", "second", "third", "fourth"}));
}

TEST_F(RoutineTest, EndOfFrameComesAfterAllOtherRoutines) {
  // Started first, so the order in which routines start can't be what puts it last.
  StartRecording("end of frame", EndOfFrame());
  StartRecording("next frame", NextFrame());
  RunFrames(1);
  EXPECT_EQ(Recorder::steps, (Steps{"next frame", "end of frame"}));
}

// The second wait would end in the second frame, at 0.2 s, if it were counted from the start of
// the routine. Counted from the end of the first frame, it ends at 0.25 s, which the third frame
// is the first to pass.
TEST_F(RoutineTest, LaterWaitBeginsWhenTheEarlierOneEnds) {
  const RoutineHandle routine = owner_->StartRoutine(RecordParts(EndOfFrame(), Seconds(0.15f)));
  // Each frame takes 0.1 seconds, so the second wait lasts from 0.1 to 0.25 seconds.
  RunFrames(2);
  EXPECT_TRUE(routine->IsRunning());
  RunFrames(1);
  EXPECT_FALSE(routine->IsRunning());
}

TEST_F(RoutineTest, StoppedRoutineDoesNotContinue) {
  const RoutineHandle stopped = StartRecording("stopped", Seconds(0.15f));
  StartRecording("other", Seconds(0.15f));
  RunFrames(1);
  // Both waits would end in the second frame, so this comes just in time. "other" shows that
  // stopping one routine leaves the rest alone.
  stopped->Stop();
  RunFrames(3);
  EXPECT_EQ(Recorder::steps, (Steps{"other"}));
}

// 0.5 s at 30 frames per second is exactly 15 frames, so the end of the wait falls on a frame
// boundary, where the smallest rounding error could add or remove a frame. The 50 rounds cover 750
// frames on the same clock.
TEST_F(RoutineTest, WaitsAlwaysTakeTheSameNumberOfFrames) {
  constexpr double frameTime = 1.0 / 30;
  // Repeat this, because rounding errors add up over many frames.
  for (int round = 0; round < 50; ++round) {
    const RoutineHandle routine = StartRecording("routine", Seconds(0.5f));
    RunFrames(14, frameTime);
    EXPECT_TRUE(routine->IsRunning()) << "Half a second is 15 frames. Round: " << round;
    RunFrames(1, frameTime);
    EXPECT_FALSE(routine->IsRunning()) << "Half a second is 15 frames. Round: " << round;
  }
}

// Deactivates its owner's object, which stops the routine. Counts how often it continues.
Routine StopItself(Ref<SceneObject> object, std::shared_ptr<int> stepCount) {
  co_await NextFrame();
  // Stopping a routine can't interrupt a body that is running, so the next line is still executed.
  // The routine ends at the following co_await, and the second increment is not reached.
  object->SetActive(false);
  ++*stepCount;
  co_await NextFrame();
  ++*stepCount;
}

TEST_F(RoutineTest, RoutineThatStopsItselfRunsUntilItsNextWait) {
  const std::shared_ptr<int> stepCount = std::make_shared<int>(0);
  owner_->StartRoutine(StopItself(owner_->GetSceneObject(), stepCount));
  RunFrames(4);
  EXPECT_EQ(*stepCount, 1);
  // The coroutine holds its own copy of the pointer. A count of 1 means that only the test's
  // pointer is left, so the coroutine's variables are gone.
  EXPECT_EQ(stepCount.use_count(), 1) << "The routine's variables must be destroyed.";
}

}  // namespace FrameTests
}  // namespace engine
