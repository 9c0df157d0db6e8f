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
  object_->SetActive(false);
  RunFrames(1, 0.25);
  element_->SetAnchoredPosition({20, 7});  // The tween has not begun yet.
  RunFrames(3, 0.25);
  EXPECT_EQ(element_->GetAnchoredPosition(), glm::vec2(60, 7));
  EXPECT_EQ(arrivals, 0);
  RunFrames(4, 0.25);
  EXPECT_EQ(GetX(), 100);
  EXPECT_EQ(arrivals, 1);
}

TEST_F(TweenTest, EachTweenUsesItsOwnClock) {
  GetService<FrameTime>().timeScale = 0;
  const Tween game = MoveToX(element_, 100, 0.1f);
  FadeTo(group_, 0, 0.1f).InRealTime();
  const Ref<Transform> other = GetService<Scenes>().CreateObject("Other")->GetTransform();
  ScaleTo(other, {3, 3, 3}, 2).Linearly().WithClock([] { return 1.0f; });
  RunFrames(1);
  EXPECT_EQ(GetX(), 0);
  EXPECT_TRUE(game.IsRunning());
  EXPECT_EQ(group_->GetAlpha(), 0);
  EXPECT_EQ(other->GetLocalScale().x, 2);
}

TEST_F(TweenTest, StoppingKeepsTheValueAndSkipsTheCallback) {
  const auto fail = [] { FAIL(); };
  MoveToX(element_, 100, 1).Then(fail);
  MoveTo(element_, {0, 100}, 1).Then(fail);
  FadeTo(group_, 0, 1);
  RunFrames(5);
  const glm::vec2 place = element_->GetAnchoredPosition();
  StopTweens(element_);
  RunFrames(10);
  EXPECT_EQ(element_->GetAnchoredPosition(), place);
  EXPECT_GT(place.y, 50);
  EXPECT_EQ(group_->GetAlpha(), 0);
}

TEST_F(TweenTest, SetterCanStopItsOwnTween) {
  const auto get = [](const RectTransform& element) { return element.GetAnchoredPosition().x; };
  const auto set = [](RectTransform& element, float x) {
    element.SetAnchoredPosition({x, 0});
    StopTweens(Ref<Object>(&element));
  };
  StartTween(element_, get, set, 100.0f, 1).Linearly().Then([] { FAIL(); });
  RunFrames(20);
  EXPECT_NEAR(GetX(), 10, 1e-3f);
  // A setter can also stop its tween in the last step, which reaches the target value.
  StartTween(element_, get, set, 50.0f, 0).Then([] { FAIL(); });
  RunFrames(2);
  EXPECT_EQ(GetX(), 50);
}

TEST_F(TweenTest, SettersCanStartTweensOrDestroyObjects) {
  const auto get = [](const RectTransform& element) { return element.GetAnchoredPosition().x; };
  int starts = 0;
  const auto restart = [&starts](RectTransform& element, float) {
    ++starts;
    StopTweens(Ref<Object>(&element));
    MoveToX(&element, 30, 0.1f);
  };
  const Tween first = StartTween(element_, get, restart, 100.0f, 1);
  RunFrames(1);
  EXPECT_FALSE(first.IsRunning());
  RunFrames(5);
  EXPECT_EQ(starts, 1);
  EXPECT_EQ(GetX(), 30);

  const auto end = [this](RectTransform&, float) { GetService<ObjectHeap>().DestroyNow(object_); };
  StartTween(element_, get, end, 100.0f, 0).Then([] { FAIL(); });
  FadeTo(group_, 0, 1).Then([] { FAIL(); });
  RunFrames(20);
}

TEST_F(TweenTest, CallbackCanStopTweensOfTheSameFrame) {
  const Ref<Transform> other = GetService<Scenes>().CreateObject("Other")->GetTransform();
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
  const Tween lost = ScaleTo(other->GetTransform(), {2, 2, 2}, 1).Then([] { FAIL(); });
  MoveToX(element_, 10, 0).Then([&] {
    GetService<ObjectHeap>().DestroyNow(other);
    MoveToX(element_, 0, 0.1f);
  });
  RunFrames(1);
  EXPECT_EQ(GetX(), 10);
  RunFrames(2);
  EXPECT_EQ(GetX(), 0);
  EXPECT_FALSE(lost.IsRunning());
}

Routine Slide(Ref<RectTransform> element, int* steps) {
  co_await MoveTo(element, {10, 0}, 0.2f);
  ++*steps;
  co_await MoveTo(element, {0, 0}, 10).InRealTime();
  ++*steps;
}

TEST_F(TweenTest, RoutinesCanAwaitTheEndOfATween) {
  int steps = 0;
  element_->StartRoutine(Slide(element_, &steps));
  RunFrames(1);
  EXPECT_EQ(steps, 0);
  RunFrames(1);
  EXPECT_EQ(steps, 1);
  StopTweens(element_);
  RunFrames(1);
  EXPECT_EQ(steps, 2);
}

}  // namespace TweenTests
}  // namespace engine
