#include "engine/base/object_heap.h"
#include "engine/scene/frame_time.h"
#include "engine/tweens/property_tweens.h"
#include "tests/application_fixture.h"

namespace engine {
namespace TweenTests {

class TweenTest : public tests::ApplicationFixture {
 protected:
  TweenTest() {
    StartEmptyScene();
    object_ = GetService<Scenes>().CreateObject("Panel");
    element_ = object_->AddComponent<RectTransform>();
    group_ = object_->AddComponent<CanvasGroup>();
  }
  float GetX() const { return element_->GetAnchoredPosition().x; }

  Ref<SceneObject> object_;
  Ref<RectTransform> element_;
  Ref<CanvasGroup> group_;
};

TEST_F(TweenTest, MovesTheValueAndThenCallsBack) {
  int arrivals = 0;
  MoveToX(element_, 100, 1).Linearly().WithDelay(0.5f).Then([&] { ++arrivals; });
  // Tweens also run while their object is inactive.
  object_->SetActive(false);
  RunFrames(1, 0.25);
  // The tween reads its start value after the delay, so it starts from here.
  element_->SetAnchoredPosition({20, 7});

  // After 1 second, the delay and half of the movement are over.
  RunFrames(3, 0.25);
  EXPECT_EQ(element_->GetAnchoredPosition(), glm::vec2((20 + 100) / 2, 7));
  EXPECT_EQ(arrivals, 0);

  // The tween has ended after 1.5 seconds. The callback runs only once.
  RunFrames(4, 0.25);
  EXPECT_EQ(GetX(), 100);
  EXPECT_EQ(arrivals, 1);
}

TEST_F(TweenTest, EachTweenUsesItsOwnClock) {
  GetService<FrameTime>().timeScale = 0;
  const Tween inGameTime = MoveToX(element_, 100, 0.1f);
  FadeTo(group_, 0, 0.1f).InRealTime();
  const Ref<Transform> other = GetService<Scenes>().CreateObject("Other")->GetTransform();
  const auto oneSecondPerFrame = [] { return 1.0f; };
  ScaleTo(other, {3, 3, 3}, 2).Linearly().WithClock(oneSecondPerFrame);
  RunFrames(1, 0.1);
  // Game time stands still.
  EXPECT_EQ(GetX(), 0);
  EXPECT_TRUE(inGameTime.IsRunning());
  // The real time of one frame is enough for the whole tween.
  EXPECT_EQ(group_->GetAlpha(), 0);
  // One of two seconds has passed, so the scale is halfway between 1 and 3.
  EXPECT_EQ(other->GetLocalScale().x, 2);
}

TEST_F(TweenTest, StoppingKeepsTheValueAndSkipsTheCallback) {
  const auto fail = [] { FAIL(); };
  MoveTo(element_, {0, 100}, 1).Linearly().Then(fail);
  ScaleTo(element_, {3, 3, 3}, 1).Linearly().Then(fail);
  FadeTo(group_, 0, 1);
  RunFrames(5, 0.1);  // Half of the tweens' time.
  const glm::vec2 place = element_->GetAnchoredPosition();
  const glm::vec3 scale = element_->GetLocalScale();
  EXPECT_FLOAT_EQ(place.y, 50);
  EXPECT_FLOAT_EQ(scale.y, 2);
  StopTweens(element_);
  RunFrames(10, 0.1);
  EXPECT_EQ(element_->GetAnchoredPosition(), place);
  EXPECT_EQ(element_->GetLocalScale(), scale);
  EXPECT_EQ(group_->GetAlpha(), 0) << "The tweens of other components must continue.";
}

float ReadX(const RectTransform& element) {
  return element.GetAnchoredPosition().x;
}

void SetXAndStopTweens(RectTransform& element, float x) {
  element.SetAnchoredPosition({x, 0});
  StopTweens(Ref<Object>(&element));
}

TEST_F(TweenTest, SetterCanStopItsOwnTween) {
  StartTween(element_, ReadX, SetXAndStopTweens, 100.0f, 1).Linearly().Then([] { FAIL(); });
  RunFrames(20, 0.1);
  // Only the first frame has moved the element, by a tenth of the way.
  EXPECT_NEAR(GetX(), 10, 1e-3f);
}

TEST_F(TweenTest, SetterCanStopItsOwnTweenInTheLastStep) {
  // A tween of 0 seconds has only one step, which reaches the target value.
  StartTween(element_, ReadX, SetXAndStopTweens, 50.0f, 0).Then([] { FAIL(); });
  RunFrames(2);
  EXPECT_EQ(GetX(), 50);
}

TEST_F(TweenTest, SetterCanReplaceItsTweenByAnother) {
  int calls = 0;
  const auto startOther = [&calls](RectTransform& element, float) {
    ++calls;
    StopTweens(Ref<Object>(&element));
    MoveToX(&element, 30, 0.1f);
  };
  // The tween reads its start value with ReadX, and calls startOther to set each new value.
  const Tween first = StartTween(element_, ReadX, startOther, 100.0f, 1);
  RunFrames(1);
  EXPECT_FALSE(first.IsRunning());
  RunFrames(5);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(GetX(), 30);
}

TEST_F(TweenTest, SetterCanDestroyTheObject) {
  const auto destroy = [this](RectTransform&, float) {
    GetService<ObjectHeap>().DestroyNow(object_);
  };
  // Without a duration, the first frame calls the setter `destroy`.
  StartTween(element_, ReadX, destroy, 100.0f, 0).Then([] { FAIL(); });
  FadeTo(group_, 0, 1).Then([] { FAIL(); });
  RunFrames(20);
  EXPECT_FALSE(object_) << "The setter must have been called.";
}

TEST_F(TweenTest, CallbackCanStopTweensOfTheSameFrame) {
  const Ref<Transform> other = GetService<Scenes>().CreateObject("Other")->GetTransform();
  // This tween started first, so its callback runs before the other tweens move anything.
  FadeTo(group_, 0, 0.1f).Then([&] {
    StopTweens(element_);
    StopTweens(group_);
  });
  MoveToX(element_, 100, 0.1f).Then([] { FAIL(); });
  FadeTo(group_, 1, 0.1f).Then([] { FAIL(); });
  ScaleTo(other, {3, 3, 3}, 0.1f);
  RunFrames(3);
  EXPECT_EQ(GetX(), 0);
  EXPECT_EQ(group_->GetAlpha(), 0);
  EXPECT_EQ(other->GetLocalScale().x, 3);
}

TEST_F(TweenTest, CallbackCanStartATweenOrDestroyATarget) {
  const Ref<SceneObject> other = GetService<Scenes>().CreateObject("Other");
  const Tween withoutTarget = ScaleTo(other->GetTransform(), {2, 2, 2}, 1).Then([] { FAIL(); });
  MoveToX(element_, 10, 0).Then([&] {
    GetService<ObjectHeap>().DestroyNow(other);
    MoveToX(element_, 0, 0.1f);
  });
  RunFrames(1);
  EXPECT_EQ(GetX(), 10) << "A tween that starts during a frame must wait for the next one.";
  RunFrames(2);
  EXPECT_EQ(GetX(), 0);
  EXPECT_FALSE(withoutTarget.IsRunning());
}

Routine MoveThereAndBack(Ref<RectTransform> element, int* finishedTweens) {
  co_await MoveTo(element, {10, 0}, 0.2f);
  ++*finishedTweens;
  co_await MoveTo(element, {0, 0}, 10).InRealTime();
  ++*finishedTweens;
}

TEST_F(TweenTest, RoutinesCanAwaitTheEndOfATween) {
  // The first tween takes 0.2 seconds, the second one 10 seconds.
  int finishedTweens = 0;
  element_->StartRoutine(MoveThereAndBack(element_, &finishedTweens));
  RunFrames(1, 0.1);
  EXPECT_EQ(finishedTweens, 0);
  RunFrames(1, 0.1);
  EXPECT_EQ(finishedTweens, 1);
  // Stopping the second tween also ends the wait.
  StopTweens(element_);
  RunFrames(1, 0.1);
  EXPECT_EQ(finishedTweens, 2);
}

}  // namespace TweenTests
}  // namespace engine
