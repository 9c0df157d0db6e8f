/*
 * Checks when delayed calls of a component's methods run, by counting how often a bell rings.
 * CallLater adds a call, RunFrames lets the time pass, and CancelCalls or the end of the component
 * removes what is pending. A delay of 0.25 seconds lies between the second and the third frame, so
 * small rounding errors in the frame times can't change the result.
 */
#include "engine/scene/delayed_calls.h"

#include "engine/base/object_heap.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace engine {
namespace DelayedCallsTests {

class Bell final : public Component {
 public:
  ENGINE_BASES(Bell, Component);
  void Ring() { ++rings; }
  void RingLater() { CallLater(this, &Bell::Ring, 0); }

  // Static, because tests read it after the bell was destroyed.
  static inline int rings = 0;
};
ENGINE_REGISTER_TYPE(Bell);

// Each frame of these tests takes 0.1 seconds.
class DelayedCallsTest : public tests::ApplicationFixture {
 protected:
  DelayedCallsTest() {
    StartEmptyScene();
    // The counter is static and keeps the value of the previous test.
    Bell::rings = 0;
    bell_ = GetService<Scenes>().CreateObject("Bell")->AddComponent<Bell>();
  }
  Ref<Bell> bell_;
};

TEST_F(DelayedCallsTest, CallRunsOnceAfterItsDelay) {
  CallLater(bell_.Get(), &Bell::Ring, 0.25f);
  RunFrames(2);  // 0.2 seconds.
  EXPECT_EQ(Bell::rings, 0);
  EXPECT_TRUE(IsCallPending(bell_.Get(), &Bell::Ring));
  RunFrames(1);  // 0.3 seconds.
  EXPECT_EQ(Bell::rings, 1);
  EXPECT_FALSE(IsCallPending(bell_.Get(), &Bell::Ring));
  RunFrames(3);
  EXPECT_EQ(Bell::rings, 1);
}

TEST_F(DelayedCallsTest, SameMethodCanBePendingSeveralTimes) {
  CallLater(bell_.Get(), &Bell::Ring, 0.25f);
  CallLater(bell_.Get(), &Bell::Ring, 0.25f);
  RunFrames(3);
  EXPECT_EQ(Bell::rings, 2);
}

TEST_F(DelayedCallsTest, DelayIsInGameTime) {
  CallLater(bell_.Get(), &Bell::Ring, 0.25f);
  GetService<FrameTime>().timeScale = 0;
  RunFrames(10);
  EXPECT_EQ(Bell::rings, 0);
  // The ten stopped frames have added nothing to the delay, so all three frames are still needed
  // from here.
  GetService<FrameTime>().timeScale = 1;
  RunFrames(2);  // 0.2 seconds of game time.
  EXPECT_EQ(Bell::rings, 0);
  RunFrames(1);  // 0.3 seconds of game time.
  EXPECT_EQ(Bell::rings, 1);
}

TEST_F(DelayedCallsTest, DisabledComponentsOfInactiveObjectsGetCalls) {
  CallLater(bell_.Get(), &Bell::Ring, 0.1f);
  bell_->SetEnabled(false);
  bell_->GetSceneObject()->SetActive(false);
  // The delay is as long as one frame, so the second frame leaves room for rounding.
  RunFrames(2);
  EXPECT_EQ(Bell::rings, 1);
}

TEST_F(DelayedCallsTest, CallWithoutDelayWaitsForTheNextFrame) {
  // RingLater adds its call while the pending calls are being run. If that call ran at once, a
  // method that keeps calling itself later would never let the frame end.
  CallLater(bell_.Get(), &Bell::RingLater, 0);
  RunFrames(1);
  EXPECT_EQ(Bell::rings, 0) << "RingLater has run in this frame, so Ring must wait.";
  RunFrames(1);
  EXPECT_EQ(Bell::rings, 1);
}

TEST_F(DelayedCallsTest, CancellingAffectsOnlyThatMethod) {
  CallLater(bell_.Get(), &Bell::Ring, 0.1f);
  CallLater(bell_.Get(), &Bell::RingLater, 0.1f);
  CancelCalls(bell_.Get(), &Bell::Ring);
  // RingLater needs one frame more than its own delay, because its Ring waits for the next frame.
  // That call was added after the cancellation, so it isn't affected.
  RunFrames(3);
  EXPECT_EQ(Bell::rings, 1) << "Only RingLater must have rung the bell.";
}

TEST_F(DelayedCallsTest, DestroyedComponentsGetNoCalls) {
  CallLater(bell_.Get(), &Bell::Ring, 0.1f);
  GetService<ObjectHeap>().DestroyNow(bell_);
  RunFrames(3);
  EXPECT_EQ(Bell::rings, 0);
}

}  // namespace DelayedCallsTests
}  // namespace engine
