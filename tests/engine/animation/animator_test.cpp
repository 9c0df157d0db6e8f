#include "engine/animation/animator.h"

#include "engine/assets/resource_library.h"
#include "engine/scene/transform.h"
#include "engine/type/type_builder.h"
#include "tests/application_fixture.h"

namespace engine {
namespace AnimatorTests {

// Deactivates its object when the clip's event calls Leave.
class Gate final : public Component {
 public:
  static void Describe(TypeBuilder<Gate>& type) {
    type.Base<Component>();
    type.Method("Leave", &Gate::Leave);
  }
  void Leave() { GetSceneObject()->SetActive(false); }
};
ENGINE_REGISTER_TYPE(Gate);

// Lists the names of the entered states in the object's tag.
class NamingBehaviour final : public AnimatorStateBehaviour {
 public:
  static void Describe(TypeBuilder<NamingBehaviour>& type) {
    type.Base<AnimatorStateBehaviour>();
    ENGINE_MEMBERS(NamingBehaviour, name);
  }
  void OnStateEntered(Animator& animator) const override {
    SceneObject& object = *animator.GetSceneObject();
    object.SetTag(object.GetTag().empty() ? name : object.GetTag() + ", " + name);
  }

  std::string name;
};
ENGINE_REGISTER_TYPE(NamingBehaviour);

constexpr std::size_t baseLayer = 0;

class AnimatorTest : public tests::ApplicationFixture {
 protected:
  AnimatorTest() {
    WriteClip("Rest", R"("loops": true)", "[[0, 0, 0, 0]]");
    // Lifts the object from 0 to 1 in one second, so its height is the part of the clip that has
    // played.
    WriteClip("Rise", R"("events": [ { "time": 1, "method": "Leave" } ])",
              "[[0, 0, 1, 1], [1, 1, 1, 1]]");
    WriteData("resources/Gate.json", R"({ "type": "AnimatorController",
      "parameters": [ { "name": "Open", "type": "Boolean" }, { "name": "Hop", "type": "Trigger" },
                      { "name": "Duck", "type": "Trigger" },
                      { "name": "Pace", "type": "Float", "value": 1 },
                      { "name": "Count", "type": "Integer" } ],
      "layers": [ {
        "states": [
          { "name": "Closed", "clip": "Rest",
            "behaviours": [ { "$type": "NamingBehaviour", "name": "Closed" } ] },
          { "name": "Opened", "clip": "Rise", "speedParameter": "Pace",
            "behaviours": [ { "$type": "NamingBehaviour", "name": "Opened" } ] },
          { "name": "Hopping" }, { "name": "Ducking", "clip": "Rest" } ],
        "transitions": [
          { "from": "Closed", "to": "Opened", "conditions": [ { "parameter": "Open" } ] },
          { "from": "Opened", "to": "Closed", "duration": 0.5,
            "conditions": [ { "parameter": "Open", "comparison": "NotEqual" } ] },
          { "to": "Hopping", "conditions": [ { "parameter": "Hop" } ] },
          { "to": "Ducking", "duration": 0.5, "conditions": [ { "parameter": "Duck" } ] },
          { "from": "Hopping", "to": "Closed", "exitTime": 1 } ] } ] })");
    StartEmptyScene();
    object_ = GetService<Scenes>().CreateObject("Gate");
    animator_ = object_->AddComponent<Animator>();
    animator_->SetController(GetService<ResourceLibrary>().Load<AnimatorController>("Gate"));
  }

  void WriteClip(const std::string& name, const std::string& members, const std::string& curve) {
    WriteData("resources/" + name + ".json", R"({ "type": "AnimationClip", )" + members +
                                                 R"(, "tracks": [ { "component": "Transform",
      "member": "position.y", "curve": )" + curve +
                                                 " } ] }");
  }
  float GetHeight() const { return object_->GetTransform()->GetPosition().y; }

  Ref<SceneObject> object_;
  Ref<Animator> animator_;
};

TEST_F(AnimatorTest, ParameterStartsATransition) {
  RunFrames(1, 0.25);
  EXPECT_EQ(animator_->GetStateName(), "Closed");
  animator_->SetBool("Open", true);
  RunFrames(1, 0.25);
  EXPECT_EQ(animator_->GetStateName(), "Opened");
  EXPECT_EQ(animator_->GetNormalisedTime(), 0) << "The new clip must start in the next frame.";
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(animator_->GetNormalisedTime(), 0.25f);
}

TEST_F(AnimatorTest, EachStateReportsItsEntryOnce) {
  RunFrames(2);
  animator_->SetBool("Open", true);
  RunFrames(3);
  // The states' NamingBehaviour adds their names to the tag when they are entered.
  EXPECT_EQ(object_->GetTag(), "Closed, Opened");
}

TEST_F(AnimatorTest, StateAndAnimatorControlTheSpeed) {
  // The clip of this state lifts the object by 1 m per second.
  // While "Open" is true, the animator stays in this state.
  animator_->SetBool("Open", true);
  animator_->Play("Opened");
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetHeight(), 0.25f);
  animator_->SetFloat("Pace", 2);  // The state multiplies its speed by this parameter.
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetHeight(), 0.25f + 2 * 0.25f);
  animator_->speed = 0;
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetHeight(), 0.75f) << "The animator must stand still.";
}

TEST_F(AnimatorTest, BlendsPosesDuringATransition) {
  // Hold the opened pose in the middle of its clip.
  animator_->Play("Opened", baseLayer, 0.5f);
  animator_->SetFloat("Pace", 0);
  animator_->SetBool("Open", true);
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetHeight(), 0.5f);

  // The fade to the closed pose, which has a height of 0, takes 0.5 seconds.
  animator_->SetBool("Open", false);
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetHeight(), 0.5f) << "The fade must start in the next frame.";
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetHeight(), 0.25f);
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetHeight(), 0);
}

TEST_F(AnimatorTest, InterruptedTransitionsBlendWithoutAJump) {
  // All fades lead to a height of 0 within 0.5 seconds, so each frame of 0.125 seconds is a quarter
  // of a fade.
  animator_->Play("Opened", baseLayer, 1);
  animator_->SetFloat("Pace", 0);  // Stops the clip at its end, where the height is 1.
  // The first frame starts a fade, because "Open" is false. The second one is a quarter of it.
  RunFrames(2, 0.125);
  float fadeStart = 1;
  EXPECT_FLOAT_EQ(GetHeight(), fadeStart * 0.75f);
  for (int interruption = 0; interruption < 3; ++interruption) {
    animator_->SetTrigger("Duck");
    // The interrupted fade still advances in this frame, so half of it is over.
    RunFrames(1, 0.125);
    EXPECT_FLOAT_EQ(GetHeight(), fadeStart * 0.5f);
    // The new fade starts from there, and a quarter of it passes.
    fadeStart *= 0.5f;
    RunFrames(1, 0.125);
    EXPECT_FLOAT_EQ(GetHeight(), fadeStart * 0.75f);
  }
}

TEST_F(AnimatorTest, TransitionConsumesItsTrigger) {
  animator_->SetTrigger("Hop");
  RunFrames(1, 0.25);
  EXPECT_EQ(animator_->GetStateName(), "Hopping");
  EXPECT_FALSE(animator_->GetBool("Hop"));
}

TEST_F(AnimatorTest, TransitionWaitsForItsExitTime) {
  // This state has no clip, so it lasts one second. The transition to "Closed" waits for its end.
  animator_->Play("Hopping");
  RunFrames(3, 0.25);
  EXPECT_EQ(animator_->GetStateName(), "Hopping");
  EXPECT_FLOAT_EQ(animator_->GetNormalisedTime(), 0.75f);
  RunFrames(1, 0.25);
  EXPECT_EQ(animator_->GetStateName(), "Closed");
}

TEST_F(AnimatorTest, NormalisedTimeIncludesFinishedLoops) {
  // The first state plays a looping clip of one second.
  RunFrames(10, 0.25);
  EXPECT_FLOAT_EQ(animator_->GetNormalisedTime(), 2.5f);
}

TEST_F(AnimatorTest, ResetTriggerStartsNoTransition) {
  animator_->SetTrigger("Hop");
  animator_->ResetTrigger("Hop");
  RunFrames(1, 0.25);
  EXPECT_EQ(animator_->GetStateName(), "Closed");
}

TEST_F(AnimatorTest, DeactivationResetsTheStateUnlessItIsKept) {
  for (const bool keeps : {false, true}) {
    animator_->keepsStateWhileInactive = keeps;
    animator_->SetInteger("Count", 3);
    animator_->Play("Hopping", baseLayer, 0.5f);
    animator_->SetEnabled(false);
    RunFrames(1, 0.25);
    animator_->SetEnabled(true);
    EXPECT_EQ(animator_->GetStateName(), "Hopping") << "Disabling the animator must only pause it.";
    object_->SetActive(false);
    object_->SetActive(true);
    EXPECT_EQ(animator_->GetStateName(), keeps ? "Hopping" : "Closed");
    EXPECT_EQ(animator_->GetInteger("Count"), keeps ? 3 : 0);
    EXPECT_EQ(animator_->GetNormalisedTime(), keeps ? 0.5f : 0);
  }
}

TEST_F(AnimatorTest, ClipEventsCanDeactivateTheirOwnObject) {
  object_->AddComponent<Gate>();
  animator_->Play("Opened", baseLayer, 0.75f);
  animator_->SetBool("Open", true);
  // This frame reaches the end of the clip, whose event makes the Gate deactivate its object.
  RunFrames(1, 0.25);
  EXPECT_FALSE(object_->IsActiveSelf());
  EXPECT_FALSE(animator_->GetBool("Open")) << "Deactivation must reset the parameters.";
  object_->SetActive(true);
  RunFrames(1, 0.25);
  EXPECT_EQ(animator_->GetStateName(), "Closed");
}

TEST_F(AnimatorTest, PlayingFromTheEndRaisesTheLastEvent) {
  object_->AddComponent<Gate>();  // Deactivates the object when it gets the event.
  animator_->SetBool("Open", true);
  EXPECT_TRUE(animator_->Play("Opened", baseLayer, 1));
  RunFrames(1, 0.25);
  EXPECT_FLOAT_EQ(GetHeight(), 1);
  EXPECT_FALSE(object_->IsActiveSelf()) << "The event at the end of the clip must be raised.";
}

TEST_F(AnimatorTest, FindsBonesEvenIfInactive) {
  const Ref<SceneObject> arm = GetService<Scenes>().CreateObject("RightLowerArm");
  const Ref<SceneObject> hand = GetService<Scenes>().CreateObject("RightHand");
  hand->SetParent(arm);
  arm->SetParent(object_);
  hand->SetActive(false);
  EXPECT_EQ(animator_->FindBone(HumanBone::RightHand), hand->GetTransform());
  EXPECT_FALSE(animator_->FindBone(HumanBone::LeftHand));
}

TEST_F(AnimatorTest, IgnoresUnknownParametersStatesAndLayers) {
  constexpr std::size_t missingLayer = 4;
  animator_->SetTrigger("Missing");
  animator_->SetFloat("Missing", 2);
  EXPECT_EQ(animator_->GetFloat("Missing"), 0);
  EXPECT_FALSE(animator_->Play("Missing"));
  EXPECT_FALSE(animator_->Play("Closed", missingLayer));
  EXPECT_EQ(animator_->GetNormalisedTime(missingLayer), 0);
}

TEST_F(AnimatorTest, HasOnlyTheParametersOfItsController) {
  ASSERT_EQ(animator_->GetParameters().size(), 5u) << "Open, Hop, Duck, Pace and Count";
  EXPECT_EQ(animator_->GetParameters()[1].name, "Hop");

  animator_->SetController(nullptr);
  animator_->SetBool("Open", true);
  RunFrames(1);
  EXPECT_FALSE(animator_->GetBool("Open"));
  EXPECT_TRUE(animator_->GetParameters().empty());
}

}  // namespace AnimatorTests
}  // namespace engine
