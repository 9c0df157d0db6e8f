#include "engine/animation/animator.h"
#include "engine/platform/screen.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "framework/ui/binding/animation/ui_animate_populator_single_clip.h"
#include "framework/ui/binding/animation/ui_data_storage_node_animator.h"
#include "framework/ui/data/ui_data_storage_node_animate.h"
#include "tests/framework/ui/binding/populator_fixture.h"

namespace Brumbold::Ui {
namespace AnimationPopulatorsTests {

using engine::Ref;
using State = UiDataStorageNodeAnimate::State;

class AnimationPopulatorsTest : public tests::PopulatorFixture {
 protected:
  AnimationPopulatorsTest() {
    manager_->deltaTime = 0.25f;
    // Moves the object from x = 0 to x = 4 within a second.
    WriteData("resources/MoveTo4.json", R"({ "type": "AnimationClip", "length": 1, "tracks": [
      { "component": "Transform", "member": "position.x", "curve": [[0, 0, 4, 4], [1, 4, 4, 4]] }
    ] })");
    // Keeps the object at x = 9 for two seconds.
    WriteData("resources/StayAt9.json", R"({ "type": "AnimationClip", "length": 2, "tracks": [
      { "component": "Transform", "member": "position.x", "curve": [[0, 9, 0, 0], [2, 9, 0, 0]] }
    ] })");
    // Each "Jump" trigger changes between the states "Rest" and "Jumping".
    WriteData("resources/Gate.json", R"({ "type": "AnimatorController",
      "parameters": [ { "name": "Jump", "type": "Trigger" }, { "name": "Open", "type": "Boolean" },
                      { "name": "Count", "type": "Integer" } ],
      "layers": [ { "states": [ { "name": "Rest" }, { "name": "Jumping" } ],
        "transitions": [
          { "from": "Rest", "to": "Jumping", "conditions": [ { "parameter": "Jump" } ] },
          { "from": "Jumping", "to": "Rest", "conditions": [ { "parameter": "Jump" } ] } ] } ] })");
    OpenPanel(R"([
        { "key": "UiDataStorageNodeAnimate", "value": [ { "identifier": "move" } ] },
        { "key": "UiDataStorageNodeAnimator", "value": [
          { "identifier": "gate", "triggerValue": "Jump" } ] } ])");
    node_ = Find<UiDataStorageNodeAnimate>("move");
  }

  // Shows an object that fades in within a second, which is four frames. The object is inactive
  // while the animation is at its start, unless the node forbids that.
  Ref<engine::SceneObject> ShowHidingObject() {
    Show(R"([ { "name": "It", "components": [ { "type": "CanvasGroup" },
        { "type": "UiAnimatePopulatorAlpha", "animationData": "panel#move", "canvasGroup": "#It",
          "curve": [[0, 0, 1, 1], [1, 1, 1, 1]], "allowDisableSceneObjectOnState": true } ] } ])");
    return FindObject("It");
  }

  // Shows an object that the clip "MoveTo4" moves while the node's animation runs.
  Ref<engine::Transform> ShowMovingObject() {
    Show(R"([ { "name": "It", "components": [ { "type": "ClipPlayer", "clip": "MoveTo4" },
        { "type": "UiAnimatePopulatorSingleClip", "animationData": "panel#move",
          "cachedAnimation": "#It" } ] } ])");
    return FindObject("It")->GetTransform();
  }

  // Shows an animator that is controlled by the node "gate".
  Ref<engine::Animator> ShowGate() {
    Show(R"([ { "name": "It", "components": [ { "type": "Animator", "controller": "Gate" },
        { "type": "UiAnimatorPopulator", "animatorData": "panel#gate", "animator": "#It" } ] } ])");
    return FindComponent<engine::Animator>("It");
  }

  Ref<UiDataStorageNodeAnimate> node_;
};

TEST_F(AnimationPopulatorsTest, AnimatesAlphaScaleAndShaderValues) {
  // The values rise from 0 to 1.5 within a second, which is four frames of 0.25 s. A keyframe
  // of the curve consists of its time, its value and two slopes.
  const std::string curve = R"("curve": [[0, 0, 1.5, 1.5], [1, 1.5, 1.5, 1.5]])";
  Show(R"([ { "name": "It", "transform": { "type": "RectTransform", "scale": [2, 2, 2] },
    "components": [ { "type": "CanvasGroup" }, { "type": "Image" },
      { "type": "UiAnimatePopulatorAlpha", "animationData": "panel#move", "canvasGroup": "#It",
        "canvasRenderer": "#It", )" +
       curve + R"( },
      { "type": "UiAnimatePopulatorScale", "animationData": "panel#move", )" +
       curve + R"( },
      { "type": "UiAnimatePopulatorShaderFloatProperty", "animationData": "panel#move",
        "maskableGraphic": "#It", "shaderPropertyName": "_Glow", )" +
       curve + " } ] } ]");
  const auto image = FindComponent<engine::Image>("It");
  EXPECT_EQ(image->GetAlpha(), 0);
  node_->SetAnimateState(State::Forward);
  RunFrames(3);
  // Let the time stand still for a frame, because the image may be updated before the node.
  const float frameSeconds = manager_->deltaTime;
  manager_->deltaTime = 0;
  RunFrames(1);
  EXPECT_EQ(image->GetAlpha(), 0.75f * 1.5f) << "Three of four frames have passed.";
  EXPECT_EQ(image->GetMaterial()->GetFloat("_Glow"), 0.75f * 1.5f);

  manager_->deltaTime = frameSeconds;
  RunFrames(3);
  EXPECT_EQ(node_->GetAnimateState(), State::End);
  EXPECT_EQ(image->GetAlpha(), 1.5f);
  EXPECT_EQ(FindComponent<engine::CanvasGroup>("It")->GetAlpha(), 1.5f);
  // Unlike the other values, the scale never exceeds the original one, which is 2.
  EXPECT_EQ(image->GetTransform()->GetLocalScale(), glm::vec3(2));
}

TEST_F(AnimationPopulatorsTest, ChangesTheClipWithTheScreenOrientation) {
  // At its end, the clip "MoveTo4" shows the object at x = 4. In the landscape orientation, it is
  // replaced by "StayAt9", which shows the object at x = 9 and takes two seconds. This only happens
  // on screens with a notch, such as that of the iPhone X.
  node_->SetAnimateState(State::End);
  Show(R"([ { "name": "It", "components": [
      { "type": "ClipPlayer", "clip": "MoveTo4", "playsAutomatically": false },
      { "type": "UiAnimatePopulatorSingleClip", "animationData": "panel#move",
        "cachedAnimation": "#It" },
      { "type": "UiAdjustAnimation", "adjustInfos": [
        { "screenOrientation": "LandscapeLeft", "adjustDelta": "StayAt9" } ] },
      { "type": "UiAdjustSceneController", "forceAdjustType": "iPhoneX" } ] } ])");
  const auto getXAfterTurning = [this](engine::ScreenOrientation orientation) {
    engine::GetService<engine::Screen>().orientation = orientation;
    RunFrames(3);
    return FindObject("It")->GetTransform()->GetLocalPosition().x;
  };
  EXPECT_EQ(getXAfterTurning(engine::ScreenOrientation::LandscapeLeft), 9);
  EXPECT_EQ(node_->GetAnimationLength(), 2);
  EXPECT_EQ(getXAfterTurning(engine::ScreenOrientation::Portrait), 4);
}

TEST_F(AnimationPopulatorsTest, HidesTheObjectWhileTheAnimationIsAtItsStart) {
  const Ref<engine::SceneObject> object = ShowHidingObject();
  EXPECT_FALSE(object->IsActiveSelf());
  node_->SetAnimateState(State::Forward);
  EXPECT_TRUE(object->IsActiveSelf());
  // The animation takes four frames. Afterwards, it stays at its end.
  RunFrames(6);
  EXPECT_EQ(node_->GetAnimateState(), State::End);
  node_->SetAnimateState(State::Start);
  EXPECT_FALSE(object->IsActiveSelf());
}

TEST_F(AnimationPopulatorsTest, TheNodeCanForbidHidingTheObject) {
  node_->allowDisableSceneObjectState.SetValue(false);
  EXPECT_TRUE(ShowHidingObject()->IsActiveSelf());
}

TEST_F(AnimationPopulatorsTest, TheNodeControlsTheClip) {
  const Ref<engine::Transform> transform = ShowMovingObject();
  // The clip moves the object from x = 0 to x = 4 within a second, but doesn't play by itself.
  RunFrames(5);
  EXPECT_EQ(transform->GetLocalPosition().x, 0);
  EXPECT_EQ(node_->GetAnimationLength(), 1);
  node_->SetAnimateState(State::End);
  RunFrames(1);
  EXPECT_EQ(transform->GetLocalPosition().x, 4);
}

TEST_F(AnimationPopulatorsTest, ANewClipWaitsForTheNextAnimation) {
  const Ref<engine::Transform> transform = ShowMovingObject();
  const auto getX = [&transform] { return transform->GetLocalPosition().x; };
  // The first clip ends at x = 4.
  node_->SetAnimateState(State::End);
  RunFrames(1);
  EXPECT_EQ(getX(), 4);

  // After the animation, other code may move the object. The new clip doesn't move it back
  // before the next animation, which then shows it at x = 9 for two seconds.
  transform->SetLocalPosition({7, 0, 0});
  FindComponent<UiAnimatePopulatorSingleClip>("It")->SetClip(
      engine::GetService<engine::ResourceLibrary>().Load<engine::AnimationClip>("StayAt9"));
  RunFrames(2);
  EXPECT_EQ(getX(), 7);
  EXPECT_EQ(node_->GetAnimationLength(), 2);

  node_->SetAnimateState(State::Backward);
  RunFrames(1);
  EXPECT_EQ(getX(), 9);
}

TEST_F(AnimationPopulatorsTest, SetsAnimatorParameters) {
  const auto node = Find<UiDataStorageNodeAnimator>("gate");
  // The animator also gets the values that the node already has. One of them is the trigger "Jump",
  // which changes between the states "Rest" and "Jumping".
  node->stringIntValue.SetValue({"Count", 4});
  const Ref<engine::Animator> animator = ShowGate();
  EXPECT_EQ(animator->GetInteger("Count"), 4);
  RunFrames(1);
  EXPECT_EQ(animator->GetStateName(), "Jumping");
  EXPECT_FALSE(animator->GetBool("Open"));

  // Several values can be set in one frame. Parameters that the animator doesn't have are ignored.
  node->triggerValue.SetValue("Jump");
  node->stringBoolValue.SetValue({"Open", true});
  node->stringBoolValue.SetValue({"Other", false});
  RunFrames(1);
  EXPECT_EQ(animator->GetStateName(), "Rest");
  EXPECT_TRUE(animator->GetBool("Open"));
}

TEST_F(AnimationPopulatorsTest, ReportsTheEndOfEachAnimatorStateOnce) {
  const auto node = Find<UiDataStorageNodeAnimator>("gate");
  int finishedStates = 0;
  node->StateCompleteEvent().Add([&finishedStates] { ++finishedStates; });
  // The node already has the trigger "Jump", which changes between the states "Rest" and "Jumping".
  const Ref<engine::Animator> animator = ShowGate();
  RunFrames(1);
  EXPECT_EQ(animator->GetStateName(), "Jumping");
  EXPECT_EQ(finishedStates, 0);

  // A state without a clip takes a second. Wait longer, so that a second report would be noticed.
  const auto runThreeSeconds = [this] { RunFrames(30, 0.1); };
  runThreeSeconds();
  EXPECT_EQ(finishedStates, 1);
  node->triggerValue.SetValue("Jump");
  runThreeSeconds();
  EXPECT_EQ(animator->GetStateName(), "Rest");
  EXPECT_EQ(finishedStates, 2);
}

}  // namespace AnimationPopulatorsTests
}  // namespace Brumbold::Ui
