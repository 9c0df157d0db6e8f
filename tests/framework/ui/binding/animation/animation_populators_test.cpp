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
    WriteData("resources/Rise.json", R"({ "type": "AnimationClip", "length": 1, "tracks": [
      { "component": "Transform", "member": "position.x", "curve": [[0, 0, 4, 4], [1, 4, 4, 4]] }
    ] })");
    WriteData("resources/Fall.json", R"({ "type": "AnimationClip", "length": 2, "tracks": [
      { "component": "Transform", "member": "position.x", "curve": [[0, 9, 0, 0], [2, 9, 0, 0]] }
    ] })");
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

  Ref<UiDataStorageNodeAnimate> node_;
};

TEST_F(AnimationPopulatorsTest, AnimatesAlphaScaleAndShaderValues) {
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
  // The populators may be updated before or after the node.
  const float alpha = image->GetAlpha();
  EXPECT_TRUE(alpha == 0.75f || alpha == 1.125f) << alpha;
  EXPECT_EQ(image->GetMaterial()->GetFloat("_Glow"), alpha);
  RunFrames(3);
  EXPECT_EQ(node_->GetAnimateState(), State::End);
  EXPECT_EQ(image->GetAlpha(), 1.5f);
  EXPECT_EQ(FindComponent<engine::CanvasGroup>("It")->GetAlpha(), 1.5f);
  // The scale never exceeds the authored one.
  EXPECT_EQ(image->GetTransform()->GetLocalScale(), glm::vec3(2));
}

TEST_F(AnimationPopulatorsTest, ChangesTheClipWithTheScreenOrientation) {
  node_->SetAnimateState(State::End);
  Show(R"([ { "name": "It", "components": [
      { "type": "ClipPlayer", "clip": "Rise", "playsAutomatically": false },
      { "type": "UiAnimatePopulatorSingleClip", "animationData": "panel#move",
        "cachedAnimation": "#It" },
      { "type": "UiAdjustAnimation", "adjustInfos": [
        { "screenOrientation": "LandscapeLeft", "adjustDelta": "Fall" } ] },
      { "type": "UiAdjustSceneController", "forceAdjustType": "iPhoneX" } ] } ])");
  const auto turn = [this](engine::ScreenOrientation orientation) {
    engine::GetService<engine::Screen>().orientation = orientation;
    RunFrames(3);
    return FindObject("It")->GetTransform()->GetLocalPosition().x;
  };
  EXPECT_EQ(turn(engine::ScreenOrientation::LandscapeLeft), 9);
  EXPECT_EQ(node_->GetAnimationLength(), 2);
  EXPECT_EQ(turn(engine::ScreenOrientation::Portrait), 4);
}

TEST_F(AnimationPopulatorsTest, HidesTheObjectUntilTheAnimationStarts) {
  Show(R"([ { "name": "It", "components": [ { "type": "CanvasGroup" },
      { "type": "UiAnimatePopulatorAlpha", "animationData": "panel#move", "canvasGroup": "#It",
        "curve": [[0, 0, 1, 1], [1, 1, 1, 1]], "allowDisableSceneObjectOnState": true } ] } ])");
  const Ref<engine::SceneObject> object = FindObject("It");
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
  Show(R"([ { "name": "It", "components": [ { "type": "CanvasGroup" },
      { "type": "UiAnimatePopulatorAlpha", "animationData": "panel#move", "canvasGroup": "#It",
        "curve": [[0, 0, 1, 1], [1, 1, 1, 1]], "allowDisableSceneObjectOnState": true } ] } ])");
  EXPECT_TRUE(FindObject("It")->IsActiveSelf());
}

TEST_F(AnimationPopulatorsTest, StopsMovingTheObjectWhenTheClipEnds) {
  Show(R"([ { "name": "It", "components": [ { "type": "ClipPlayer", "clip": "Rise" },
      { "type": "UiAnimatePopulatorSingleClip", "animationData": "panel#move",
        "cachedAnimation": "#It" } ] } ])");
  const Ref<engine::Transform> transform = FindObject("It")->GetTransform();
  const auto getX = [&transform] { return transform->GetLocalPosition().x; };
  RunFrames(5);
  EXPECT_EQ(getX(), 0);
  EXPECT_EQ(node_->GetAnimationLength(), 1);
  node_->SetAnimateState(State::End);
  RunFrames(1);
  EXPECT_EQ(getX(), 4);
  // After the animation, other code may move the object, and a new clip has no effect yet.
  transform->SetLocalPosition({7, 0, 0});
  const auto populator = FindComponent<UiAnimatePopulatorSingleClip>("It");
  populator->SetClip(
      engine::GetService<engine::ResourceLibrary>().Load<engine::AnimationClip>("Fall"));
  RunFrames(2);
  EXPECT_EQ(getX(), 7);
  EXPECT_EQ(node_->GetAnimationLength(), 2);
  node_->SetAnimateState(State::Backward);
  RunFrames(1);
  EXPECT_EQ(getX(), 9);
}

TEST_F(AnimationPopulatorsTest, SetsAnimatorParametersAndReportsEachEnd) {
  const auto node = Find<UiDataStorageNodeAnimator>("gate");
  node->stringIntValue.SetValue({"Count", 4});
  int ends = 0;
  node->StateCompleteEvent().Add([&ends] { ++ends; });
  Show(R"([ { "name": "It", "components": [ { "type": "Animator", "controller": "Gate" },
      { "type": "UiAnimatorPopulator", "animatorData": "panel#gate", "animator": "#It" } ] } ])");
  const auto animator = FindComponent<engine::Animator>("It");
  // The value was set before the first frame.
  EXPECT_EQ(animator->GetInteger("Count"), 4);
  RunFrames(1);
  EXPECT_EQ(animator->GetStateName(), "Jumping");
  EXPECT_EQ(ends, 0);
  // A state without a clip takes a second.
  RunFrames(30);
  EXPECT_EQ(ends, 1);
  node->triggerValue.SetValue("Jump");
  RunFrames(30);
  EXPECT_EQ(animator->GetStateName(), "Rest");
  EXPECT_EQ(ends, 2);
  node->triggerValue.SetValue("Jump");
  node->stringBoolValue.SetValue({"Open", true});
  node->stringBoolValue.SetValue({"Other", false});
  RunFrames(1);
  EXPECT_EQ(animator->GetStateName(), "Jumping");
  EXPECT_TRUE(animator->GetBool("Open"));
}

}  // namespace AnimationPopulatorsTests
}  // namespace Brumbold::Ui
