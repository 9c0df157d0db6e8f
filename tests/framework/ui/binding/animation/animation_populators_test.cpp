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

  Ref<UiDataStorageNodeAnimate> node_;
};

TEST_F(AnimationPopulatorsTest, AnimatesAlphaScaleAndShaderValues) {
  // Each curve rises from 0 to 1.5 within a second.
  Show(R"([ { "name": "It", "transform": { "type": "RectTransform", "scale": [2, 2, 2] },
    "components": [ { "type": "CanvasGroup" }, { "type": "Image" },
      { "type": "UiAnimatePopulatorAlpha", "animationData": "panel#move", "canvasGroup": "#It",
        "canvasRenderer": "#It", "curve": [[0, 0, 1.5, 1.5], [1, 1.5, 1.5, 1.5]] },
      { "type": "UiAnimatePopulatorScale", "animationData": "panel#move",
        "curve": [[0, 0, 1.5, 1.5], [1, 1.5, 1.5, 1.5]] },
      { "type": "UiAnimatePopulatorShaderFloatProperty", "animationData": "panel#move",
        "maskableGraphic": "#It", "shaderPropertyName": "_Glow",
        "curve": [[0, 0, 1.5, 1.5], [1, 1.5, 1.5, 1.5]] } ] } ])");
  const auto image = FindComponent<engine::Image>("It");
  EXPECT_EQ(image->GetAlpha(), 0);
  node_->SetAnimateState(State::Forward);
  RunFrames(3);
  // After three of four frames, the node is at 0.75. The image may still show the position of the
  // frame before, because the order in which the node and the image are updated is not defined.
  const float alpha = image->GetAlpha();
  EXPECT_TRUE(alpha == 0.5f * 1.5f || alpha == 0.75f * 1.5f) << alpha;
  EXPECT_EQ(image->GetMaterial()->GetFloat("_Glow"), alpha);
  RunFrames(3);
  EXPECT_EQ(node_->GetAnimateState(), State::End);
  EXPECT_EQ(image->GetAlpha(), 1.5f);
  EXPECT_EQ(FindComponent<engine::CanvasGroup>("It")->GetAlpha(), 1.5f);
  // The scale never exceeds the original one.
  EXPECT_EQ(image->GetTransform()->GetLocalScale(), glm::vec3(2));
}

TEST_F(AnimationPopulatorsTest, ChangesTheClipWithTheScreenOrientation) {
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

TEST_F(AnimationPopulatorsTest, HidesTheObjectUntilTheAnimationStarts) {
  const Ref<engine::SceneObject> object = ShowHidingObject();
  EXPECT_FALSE(object->IsActiveSelf());
  node_->SetAnimateState(State::Forward);
  EXPECT_TRUE(object->IsActiveSelf());
  RunFrames(6);
  EXPECT_EQ(node_->GetAnimateState(), State::End);
  node_->SetAnimateState(State::Start);
  EXPECT_FALSE(object->IsActiveSelf());
}

TEST_F(AnimationPopulatorsTest, TheNodeCanForbidHidingTheObject) {
  node_->allowDisableSceneObjectState.SetValue(false);
  EXPECT_TRUE(ShowHidingObject()->IsActiveSelf());
}

TEST_F(AnimationPopulatorsTest, StopsMovingTheObjectWhenTheClipEnds) {
  Show(R"([ { "name": "It", "components": [ { "type": "ClipPlayer", "clip": "MoveTo4" },
      { "type": "UiAnimatePopulatorSingleClip", "animationData": "panel#move",
        "cachedAnimation": "#It" } ] } ])");
  const Ref<engine::Transform> transform = FindObject("It")->GetTransform();
  const auto getX = [&transform] { return transform->GetLocalPosition().x; };
  // The clip doesn't play by itself.
  RunFrames(5);
  EXPECT_EQ(getX(), 0);
  EXPECT_EQ(node_->GetAnimationLength(), 1);
  node_->SetAnimateState(State::End);
  RunFrames(1);
  EXPECT_EQ(getX(), 4);

  // After the animation, other code may move the object, and a new clip has no effect yet.
  transform->SetLocalPosition({7, 0, 0});
  FindComponent<UiAnimatePopulatorSingleClip>("It")->SetClip(
      engine::GetService<engine::ResourceLibrary>().Load<engine::AnimationClip>("StayAt9"));
  RunFrames(2);
  EXPECT_EQ(getX(), 7);
  EXPECT_EQ(node_->GetAnimationLength(), 2);

  // The next animation uses the new clip.
  node_->SetAnimateState(State::Backward);
  RunFrames(1);
  EXPECT_EQ(getX(), 9);
}

TEST_F(AnimationPopulatorsTest, SetsAnimatorParametersAndReportsEachEnd) {
  const auto node = Find<UiDataStorageNodeAnimator>("gate");
  int finishedStates = 0;
  node->StateCompleteEvent().Add([&finishedStates] { ++finishedStates; });
  // The animator also gets the values that the node has before the animator's first frame. One of
  // them is the trigger "Jump".
  node->stringIntValue.SetValue({"Count", 4});
  Show(R"([ { "name": "It", "components": [ { "type": "Animator", "controller": "Gate" },
      { "type": "UiAnimatorPopulator", "animatorData": "panel#gate", "animator": "#It" } ] } ])");
  const auto animator = FindComponent<engine::Animator>("It");
  EXPECT_EQ(animator->GetInteger("Count"), 4);
  RunFrames(1);
  EXPECT_EQ(animator->GetStateName(), "Jumping");
  EXPECT_EQ(finishedStates, 0);

  // A state without a clip takes a second. Wait for three seconds: each end is reported only once.
  RunFrames(30);
  EXPECT_EQ(finishedStates, 1);
  node->triggerValue.SetValue("Jump");
  RunFrames(30);
  EXPECT_EQ(animator->GetStateName(), "Rest");
  EXPECT_EQ(finishedStates, 2);

  // Several values can be set in one frame. Parameters that the animator doesn't have are ignored.
  node->triggerValue.SetValue("Jump");
  node->stringBoolValue.SetValue({"Open", true});
  node->stringBoolValue.SetValue({"Other", false});
  RunFrames(1);
  EXPECT_EQ(animator->GetStateName(), "Jumping");
  EXPECT_TRUE(animator->GetBool("Open"));
}

}  // namespace AnimationPopulatorsTests
}  // namespace Brumbold::Ui
