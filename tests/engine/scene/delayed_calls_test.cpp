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
  void RingAgain() { CallLater(this, &Bell::Ring, 0); }

  static inline int rings = 0;
};
ENGINE_REGISTER_TYPE(Bell);

class DelayedCallsTest : public tests::ApplicationFixture {
 protected:
  DelayedCallsTest() {
    StartEmptyScene();
    Bell::rings = 0;
    bell_ = GetService<Scenes>().CreateObject("Bell")->AddComponent<Bell>();
  }
  Ref<Bell> bell_;
};

TEST_F(DelayedCallsTest, CallsRunInGameTimeEvenWhileInactive) {
  CallLater(bell_.Get(), &Bell::Ring, 0.25f);
  CallLater(bell_.Get(), &Bell::Ring, 0.25f);
  bell_->SetEnabled(false);
  bell_->GetSceneObject()->SetActive(false);
  GetService<FrameTime>().timeScale = 0;
  RunFrames(10);
  GetService<FrameTime>().timeScale = 1;
  RunFrames(2);
  EXPECT_EQ(Bell::rings, 0);
  EXPECT_TRUE(IsCallPending(bell_.Get(), &Bell::Ring));
  RunFrames(1);
  EXPECT_EQ(Bell::rings, 2);

  // A call without a delay waits for the next frame.
  CallLater(bell_.Get(), &Bell::RingAgain, 0);
  RunFrames(1);
  EXPECT_EQ(Bell::rings, 2);
  RunFrames(1);
  EXPECT_EQ(Bell::rings, 3);
}

TEST_F(DelayedCallsTest, CancellingOrDestroyingTheOwnerStopsCalls) {
  CallLater(bell_.Get(), &Bell::Ring, 0.1f);
  CallLater(bell_.Get(), &Bell::RingAgain, 0.1f);
  CancelCalls(bell_.Get(), &Bell::Ring);
  RunFrames(3);
  EXPECT_EQ(Bell::rings, 1);
  CallLater(bell_.Get(), &Bell::Ring, 0.1f);
  GetService<ObjectHeap>().DestroyNow(bell_);
  RunFrames(3);
  EXPECT_EQ(Bell::rings, 1);
}

}  // namespace DelayedCallsTests
}  // namespace engine
