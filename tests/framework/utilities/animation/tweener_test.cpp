#include "framework/utilities/animation/tweener.h"

#include <string>
#include <vector>

#include "engine/assets/resource_library.h"
#include "engine/scene/frame_time.h"
#include "engine/type/type_builder.h"
#include "engine/ui/image.h"
#include "engine/ui/rect_transform.h"
#include "framework/utilities/animation/transform_tweens.h"
#include "framework/utilities/animation/tween_color.h"
#include "tests/application_fixture.h"

namespace Brumbold {
namespace TweenerTests {

using engine::Ref;
using Events = std::vector<std::string>;

// The default curve eases in and out: the eased progress is 3t² - 2t³.
constexpr float easedQuarter = 0.15625f;
constexpr float easedThreeQuarters = 1 - easedQuarter;

// Records the eased progress, and counts the calls that the data file asks for.
class CountingTween final : public Tweener {
 public:
  static void Describe(engine::TypeBuilder<CountingTween>& type) {
    type.Base<Tweener>();
    type.Method("CountCall", &CountingTween::CountCall);
  }
  void CountCall() { ++calls; }

  float applied = -1;
  int calls = 0;

 protected:
  void UpdateTween() override { applied = GetFactor(); }
};
ENGINE_REGISTER_TYPE(CountingTween);

class TweenerTest : public tests::ApplicationFixture {
 protected:
  // Loads a scene with one object that has these components.
  Ref<engine::SceneObject> Load(const std::string& components,
                                const std::string& transform = "{}") {
    WriteData("scenes/Tween.json", R"({ "objects": [ { "name": "Target", "transform": )" +
                                       transform + R"(, "components": [ )" + components +
                                       " ] } ] }");
    application_.Start("Tween");
    return engine::GetService<engine::Scenes>().FindActiveObject("Target");
  }

  // Plays the tween and returns its events.
  Events Record(Tweener& tween, int frames) {
    Events events;
    const engine::Subscription subscriptions[] = {
        tween.OnStarted().Subscribe([&events] { events.push_back("start"); }),
        tween.OnLoop().Subscribe([&events] { events.push_back("loop"); }),
        tween.OnChangeDirection().Subscribe([&events] { events.push_back("turn"); }),
        tween.OnFinished().Subscribe([&events] { events.push_back("finish"); })};
    tween.Play();
    RunFrames(frames, 0.25);
    return events;
  }
};

TEST_F(TweenerTest, EachPlayModeRaisesItsEvents) {
  struct Case {
    const char* mode;
    Events events;
    Tweener::State state;
    // The progress that the tween applied in the last frame.
    float factor;
    // Calls that the data file asks for when the tween ends for good.
    int calls;
  };
  // The first frame ends the delay. Each pass then takes four frames, so the last frame is the
  // first quarter of the fourth pass. In the ping-pong modes, "turn" is raised at each change of
  // direction, and "finish" whenever the tween is back at its start.
  constexpr int frames = 1 + 3 * 4 + 1;
  const Case cases[] = {
      {"Once", {"start", "finish"}, Tweener::State::Off, 1, 1},
      {"Loop", {"start", "loop", "loop", "loop"}, Tweener::State::Forward, easedQuarter, 0},
      {"PingPongOnce", {"start", "turn", "finish"}, Tweener::State::Off, 0, 1},
      {"PingPongLoop",
       {"start", "turn", "turn", "finish", "turn"},
       Tweener::State::Reverse,
       easedThreeQuarters,
       0},
  };
  for (const Case& each : cases) {
    const Ref<CountingTween> tween =
        Load(R"({ "type": "CountingTween", "m_Duration": 1, "m_PlayMode": ")" +
             std::string(each.mode) +
             R"(", "m_OnFinished": [ { "target": "#Target", "method": "CountCall" } ] })")
            ->GetComponent<CountingTween>();
    EXPECT_EQ(Record(*tween, frames), each.events) << each.mode;
    EXPECT_EQ(tween->GetState(), each.state) << each.mode;
    EXPECT_FLOAT_EQ(tween->applied, each.factor) << each.mode;
    EXPECT_EQ(tween->calls, each.calls) << each.mode;
    engine::GetService<engine::Scenes>().DestroyAll();
  }
}

TEST_F(TweenerTest, WaitsForItsDelay) {
  const Ref<CountingTween> tween =
      Load(R"({ "type": "CountingTween", "m_Delay": 0.5 })")->GetComponent<CountingTween>();
  EXPECT_EQ(tween->GetState(), Tweener::State::Idle)
      << "The tween must start when it is enabled, and wait for its delay.";
  RunFrames(2, 0.25);
  EXPECT_EQ(tween->GetState(), Tweener::State::Forward);
  EXPECT_EQ(tween->applied, 0);
  // Half of the animation, which takes one second.
  RunFrames(2, 0.25);
  EXPECT_FLOAT_EQ(tween->applied, 0.5f);
}

TEST_F(TweenerTest, StopsWhileTheGameTimeStandsStill) {
  const Ref<CountingTween> tween =
      Load(R"({ "type": "CountingTween" })")->GetComponent<CountingTween>();
  // One frame ends the delay, the others play the first half.
  RunFrames(3, 0.25);
  EXPECT_FLOAT_EQ(tween->applied, 0.5f);
  engine::GetService<engine::FrameTime>().timeScale = 0;
  RunFrames(4, 0.25);
  EXPECT_FLOAT_EQ(tween->applied, 0.5f);
}

TEST_F(TweenerTest, ChangingTheDirectionJumpsToTheEnd) {
  const Ref<CountingTween> tween =
      Load(R"({ "type": "CountingTween" })")->GetComponent<CountingTween>();
  // One frame ends the delay, the other plays the first quarter.
  RunFrames(2, 0.25);
  EXPECT_FLOAT_EQ(tween->applied, easedQuarter);
  tween->ChangeDirection();
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(tween->applied, easedThreeQuarters)
      << "The way back must start at the end, not at the current position.";
}

TEST_F(TweenerTest, PlayingInReverseEndsOnceAtTheStart) {
  const Ref<CountingTween> tween = Load(R"({ "type": "CountingTween", "m_PlayOnEnable": false })")
                                       ->GetComponent<CountingTween>();
  EXPECT_EQ(tween->GetState(), Tweener::State::Off);
  int finished = 0;
  const engine::Subscription subscription = tween->OnFinished().Subscribe([&] { ++finished; });
  tween->PlayReverse();
  // One frame ends the delay, the others play the first half.
  RunFrames(3, 0.25);
  EXPECT_FLOAT_EQ(tween->applied, 0.5f);
  // Two frames play the other half. The other four must change nothing.
  RunFrames(6, 0.25);
  EXPECT_EQ(tween->applied, 0);
  EXPECT_EQ(finished, 1);
}

TEST_F(TweenerTest, DataFilesCanSetTheDurationAsText) {
  const Ref<CountingTween> tween = Load(R"({ "type": "CountingTween", "m_Duration": 0,
      "m_OnFinished": [ { "target": "#Target", "method": "SetDuration", "text": "2.5" } ] })")
                                       ->GetComponent<CountingTween>();
  // With a duration of 0, the tween finishes in the second frame.
  RunFrames(2);
  EXPECT_EQ(tween->GetDuration(), 2.5f);
  tween->GetSceneObject()->SendMessage("SetDuration", "soon");
  EXPECT_EQ(TakeExceptions().size(), 1u) << "\"soon\" is not a number.";
  EXPECT_EQ(tween->GetDuration(), 2.5f);
}

TEST_F(TweenerTest, ARandomStartAffectsOnlyTheFirstPass) {
  const Ref<CountingTween> tween =
      Load(R"({ "type": "CountingTween", "m_Duration": 1000, "m_PlayMode": "PingPongLoop",
                "m_RandomStartFactor": true })")
          ->GetComponent<CountingTween>();
  // Without the random start, the progress after such a short time would be almost 0.
  constexpr float almostNoProgress = 1e-6f;
  RunFrames(2, 0.001);
  EXPECT_GT(tween->applied, almostNoProgress);
  // Changing the direction twice starts another forward pass.
  tween->ChangeDirection();
  tween->ChangeDirection();
  RunFrames(1, 0.001);
  EXPECT_LT(tween->applied, almostNoProgress);
}

TEST_F(TweenerTest, MovesRotatesAndScalesAnObject) {
  const Ref<engine::SceneObject> object = Load(
      R"({ "type": "TweenRotate", "m_Duration": 0, "m_EndEulers": [0, 90, 0] },
         { "type": "TweenScale", "m_Duration": 0, "m_EndScale": [2, 3, 4] },
         { "type": "TweenSizeDelta", "m_Duration": 0, "m_EndSize": [50, 60] },
         { "type": "TweenPosition", "m_Duration": 0, "m_EndPosition": [7, 8, 9],
           "m_Anchored": true })",
      R"({ "type": "RectTransform" })");
  RunFrames(2);
  const Ref<engine::RectTransform> element = object->GetTransform().As<engine::RectTransform>();
  EXPECT_NEAR(element->GetForward().x, 1, 1e-6f)
      << "After a turn by 90 degrees, the object must look along the x axis.";
  EXPECT_EQ(element->GetLocalScale(), glm::vec3(2, 3, 4));
  EXPECT_EQ(element->GetSizeDelta(), glm::vec2(50, 60));
  EXPECT_EQ(element->GetLocalPosition(), glm::vec3(7, 8, 0))
      << "An anchored position has no z component.";
}

TEST_F(TweenerTest, WithoutADurationGetValueReturnsTheStart) {
  const Ref<engine::SceneObject> object =
      Load(R"({ "type": "TweenScale", "m_Duration": 0, "m_EndScale": [2, 3, 4] })");
  RunFrames(2);
  EXPECT_EQ(object->GetComponent<TweenScale>()->GetValue(), glm::vec3(1));
}

TEST_F(TweenerTest, ColoursAllComponentsButNotTheSharedMaterial) {
  WriteData("resources/Wood.json", R"({ "type": "Material", "colour": [0, 0, 1, 1] })");
  const Ref<engine::SceneObject> object = Load(
      R"({ "type": "TweenColor", "m_Duration": 0, "m_EndColor": [1, 0, 0, 0.5] },
         { "type": "MeshRenderer", "material": "Wood" }, { "type": "Image" },
         { "type": "SpriteRenderer" })");
  // The tween must also find components that are added after it.
  const Ref<engine::Light> addedLater = object->AddComponent<engine::Light>();
  RunFrames(2);
  const engine::Colour red{1, 0, 0, 0.5f};
  EXPECT_EQ(object->GetComponent<engine::MeshRenderer>()->GetMaterial()->GetColour(), red);
  EXPECT_EQ(
      engine::GetService<engine::ResourceLibrary>().Load<engine::Material>("Wood")->GetColour(),
      (engine::Colour{0, 0, 1, 1}))
      << "The shared material must stay blue.";
  EXPECT_EQ(object->GetComponent<engine::Image>()->GetColour(), red);
  EXPECT_EQ(object->GetComponent<engine::SpriteRenderer>()->colour, red);
  EXPECT_EQ(addedLater->colour, red);
}

TEST_F(TweenerTest, ColoursShapesAndFrameworkImages) {
  const Ref<engine::SceneObject> object = Load(
      R"({ "type": "TweenColor", "m_Duration": 0, "m_EndColor": [1, 0, 0, 1] },
         { "type": "MeshRenderer", "shape": "Cube" }, { "type": "BrumboldImage" })");
  RunFrames(2);
  const engine::Colour red{1, 0, 0, 1};
  EXPECT_EQ(object->GetComponent<engine::MeshRenderer>()->colour, red);
  EXPECT_EQ(object->GetComponent<engine::Graphic>()->GetColour(), red);
}

}  // namespace TweenerTests
}  // namespace Brumbold
