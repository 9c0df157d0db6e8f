#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/ui/canvas_group.h"
#include "engine/ui/image.h"
#include "framework/ui/binding/lists/ui_data_storage_node_prefab.h"
#include "framework/ui/binding/pictures/ui_data_storage_node_image.h"
#include "framework/ui/binding/selectors/selector_animation_populators.h"
#include "framework/ui/binding/selectors/ui_selector_populator_enable.h"
#include "framework/ui/data/selector_nodes.h"
#include "tests/framework/ui/binding/populator_fixture.h"

namespace Brumbold::Ui {
namespace SelectorPopulatorsTests {

using engine::Ref;
using engine::SceneObject;
using Names = std::vector<std::string>;

// Accepts any text as a state.
class TestSelector final : public UiDataStorageNodeSelector {
 public:
  ENGINE_BASES(TestSelector, UiDataStorageNodeSelector);

  std::vector<std::string> GetStateStringList() const override { return {}; }
  const std::string& GetCurrentStateString() const override { return state; }
  void SetCurrentStateString(const std::string& stateString) override {
    state = stateString;
    StateSet();
  }

  std::string state;
};
ENGINE_REGISTER_TYPE(TestSelector);

// A panel with the selector "mode". Records the events that UI components report to the selector.
class SelectorPopulatorsTest : public tests::PopulatorFixture {
 protected:
  // `groups` adds further groups of nodes, each after a comma.
  void Open(const std::string& firstState, const std::string& groups = "") {
    OpenPanel(R"([ { "key": "TestSelector", "value": [ { "identifier": "mode" } ] } )" + groups +
              "]");
    node_ = Find<TestSelector>("mode");
    node_->state = firstState;
    const auto record = [this](const std::string& event) {
      return [this, event](const std::string& state) { events_.push_back(event + " " + state); };
    };
    node_->StateStartedAction().Add(record("started"));
    node_->StateCompleteAction().Add(record("complete"));
    node_->StateChangeHasStarted().Add(record("change started"));
    node_->StateChangeHasEnded().Add(record("change ended"));
  }
  void Set(const std::string& state, int frames = 1) {
    node_->SetCurrentStateString(state);
    RunFrames(frames);
  }
  Names TakeEvents() { return std::exchange(events_, {}); }

  Ref<TestSelector> node_;
  Names events_;
};

// "Lock" belongs to the state "Locked", "Star" to "New", and "Frame" to both.
class UiSelectorPopulatorEnableTest : public SelectorPopulatorsTest {
 protected:
  UiSelectorPopulatorEnableTest() {
    Open("Locked");
    Show(R"([ { "name": "Lock" }, { "name": "Star" }, { "name": "Frame" },
        { "name": "Selector", "components": [
          { "type": "UiSelectorPopulatorEnable", "selectorData": "panel#mode", "stateList": [
            { "state": "Locked", "enableList": ["#Lock", "#Frame"] },
            { "state": "New", "enableList": ["#Star", "#Frame"] } ] } ] } ])");
    populator_ = FindComponent<UiSelectorPopulatorEnable>("Selector");
  }

  Names GetShown() const {
    Names shown;
    for (const char* const name : {"Lock", "Star", "Frame"}) {
      if (FindObject(name)->IsActiveSelf()) {
        shown.push_back(name);
      }
    }
    return shown;
  }

  Ref<UiSelectorPopulatorEnable> populator_;
};

TEST_F(UiSelectorPopulatorEnableTest, ShowsTheObjectsOfTheCurrentState) {
  EXPECT_EQ(GetShown(), (Names{"Lock", "Frame"}));
  Set("New");
  EXPECT_EQ(GetShown(), (Names{"Star", "Frame"}));
  Set("Other");
  EXPECT_EQ(GetShown(), Names());
}

TEST_F(UiSelectorPopulatorEnableTest, ShowsTheObjectsOfSeveralStates) {
  Set("Locked,New");
  EXPECT_EQ(GetShown(), (Names{"Lock", "Star", "Frame"}));
}

TEST_F(UiSelectorPopulatorEnableTest, IgnoresDereferencedObjects) {
  Set("Other");
  populator_->Dereference({FindObject("Lock")}, {});
  Set("Locked");
  EXPECT_EQ(GetShown(), Names{"Frame"});
}

TEST_F(UiSelectorPopulatorEnableTest, CanReplaceAnObjectByAnother) {
  Set("Other");
  populator_->ReplaceAllInstancesOfSceneObjectWith(FindObject("Frame"), FindObject("Lock"));
  Set("New");
  EXPECT_EQ(GetShown(), (Names{"Lock", "Star"}));
}

// A canvas group that fades out within four frames in the states "Hidden" and "Away".
class UiSelectorPopulatorAlphaTest : public SelectorPopulatorsTest {
 protected:
  UiSelectorPopulatorAlphaTest() {
    manager_->deltaTime = 0.125f;
    Open("Shown");
    Show(R"([ { "name": "Group", "components": [ { "type": "CanvasGroup" },
        { "type": "UiSelectorPopulatorAlpha", "selectorData": "panel#mode",
          "canvasGroup": "#Group", "duration": 0.5, "disableRaycastAtZero": true, "stateList": [
            { "state": "Hidden", "alphaData": 0 }, { "state": "Away", "alphaData": 0 } ] } ] } ])");
    group_ = FindComponent<engine::CanvasGroup>("Group");
  }

  Ref<engine::CanvasGroup> group_;
};

TEST_F(UiSelectorPopulatorAlphaTest, FadesOutAndIn) {
  // A fade takes four frames. Set also runs the given number of frames.
  Set("Hidden", 2);
  EXPECT_EQ(group_->GetAlpha(), 0.5f);
  RunFrames(2);
  EXPECT_EQ(group_->GetAlpha(), 0);
  EXPECT_FALSE(group_->BlocksRaycasts());
  Set("Shown", 4);
  EXPECT_EQ(group_->GetAlpha(), 1);
  EXPECT_TRUE(group_->BlocksRaycasts());
}

TEST_F(UiSelectorPopulatorAlphaTest, ReportsTheStartAndTheEndOfAFade) {
  EXPECT_EQ(TakeEvents(), Names());
  // A fade takes four frames. Set also runs the given number of frames.
  Set("Hidden", 2);
  EXPECT_EQ(TakeEvents(), Names{"change started Hidden"});
  RunFrames(4);
  EXPECT_EQ(TakeEvents(), Names{"change ended Hidden"});
  Set("Shown", 5);
  EXPECT_EQ(TakeEvents(), (Names{"change started Shown", "change ended Shown"}));
}

TEST_F(UiSelectorPopulatorAlphaTest, ReportsNothingIfTheNextStateHasTheSameAlpha) {
  Set("Hidden", 5);
  TakeEvents();
  Set("Away", 3);
  EXPECT_EQ(TakeEvents(), Names());
}

// The panels "A" and "B" slide in from the right, 8 units away, within four frames. "A" is shown
// first. Its original position is x = 1, and that of "B" x = 0.
class UiSelectorPopulatorSlideTest : public SelectorPopulatorsTest {
 protected:
  UiSelectorPopulatorSlideTest() {
    manager_->deltaTime = 0.25f;
    Open("A");
    Show(R"([ { "name": "A", "transform": { "type": "RectTransform", "position": [1, 0, 0] } },
        { "name": "B", "active": false, "transform": { "type": "RectTransform" } },
        { "name": "Selector", "components": [ { "type": "UiSelectorPopulatorSlide",
          "selectorData": "panel#mode", "offset": [8, 0, 0], "duration": 1, "stateList": [
            { "state": "A", "transform": "#A" }, { "state": "B", "transform": "#B" } ] } ] } ])");
    RunFrames(6);
  }

  float GetX(const char* panel) const {
    return FindObject(panel)->GetTransform()->GetLocalPosition().x;
  }
};

TEST_F(UiSelectorPopulatorSlideTest, TheFirstPanelEndsAtItsOriginalPosition) {
  EXPECT_EQ(GetX("A"), 1);
  EXPECT_EQ(TakeEvents(), (Names{"started A", "change started A", "complete A", "change ended A"}));
}

TEST_F(UiSelectorPopulatorSlideTest, BothPanelsSlideToTheLeft) {
  Set("B");
  // A quarter of the way, which is 2 of 8 units.
  EXPECT_EQ(GetX("A"), 1 - 2);
  EXPECT_EQ(GetX("B"), 8 - 2);
}

TEST_F(UiSelectorPopulatorSlideTest, FinishesASlideBeforeTheNextOne) {
  // Ignore the events of the first state.
  TakeEvents();
  // A slide takes four frames. Return to A after the first one. Set also runs the given number of
  // frames, by default one.
  Set("B");
  Set("A", 3);
  EXPECT_EQ(GetX("B"), 0);
  EXPECT_FALSE(FindObject("A")->IsActiveSelf());
  // The events report the selector's current state, which is already A when the slide to B ends.
  EXPECT_EQ(TakeEvents(), (Names{"started B", "change started B", "complete A", "change ended A"}));

  RunFrames(4);
  EXPECT_TRUE(FindObject("A")->IsActiveSelf());
  EXPECT_FALSE(FindObject("B")->IsActiveSelf());
  EXPECT_EQ(TakeEvents(), (Names{"started A", "change started A", "complete A", "change ended A"}));
}

// A panel at the upper edge of a window.
class SlideInWindowTest : public SelectorPopulatorsTest {
 protected:
  SlideInWindowTest() {
    Open("Shown");
    Show(R"([ { "name": "Window",
          "transform": { "type": "RectTransform", "sizeDelta": [100, 100] },
          "children": [ { "name": "Panel", "transform": { "type": "RectTransform",
            "anchorMin": [0.5, 1], "anchorMax": [0.5, 1] } } ] },
        { "name": "Selector", "components": [ { "type": "UiSelectorPopulatorSlide",
          "selectorData": "panel#mode", "offset": [8, 0, 0], "stateList": [
            { "state": "Shown", "transform": "#Window/Panel" } ] } ] } ])");
    RunFrames(slideFrames);
    panel_ = FindComponent<engine::RectTransform>("Panel");
  }

  // More than enough for a slide of one second.
  static constexpr int slideFrames = 20;
  Ref<engine::RectTransform> panel_;
};

TEST_F(SlideInWindowTest, SlidesToTheNewPositionAfterAResize) {
  const float height = 300;
  FindComponent<engine::RectTransform>("Window")->SetSizeDelta({100, height});
  Set("Hidden", slideFrames);
  Set("Shown", slideFrames);
  EXPECT_EQ(panel_->GetLocalPosition(), glm::vec3(0, height / 2, 0));
}

TEST_F(SlideInWindowTest, RemembersItsPositionIfItIsDeactivatedDuringASlide) {
  const glm::vec3 originalPosition = panel_->GetLocalPosition();
  // The panel slides out, and then in again. The state "Shown" also activates it again.
  for (const char* const state : {"Hidden", "Shown"}) {
    Set(state, 5);
    EXPECT_NE(panel_->GetLocalPosition(), originalPosition) << state;
    panel_->GetSceneObject()->SetActive(false);
    RunFrames(slideFrames);
    EXPECT_EQ(panel_->GetLocalPosition(), originalPosition) << state;
  }
}

// An animator with a parameter for each of the states "A" and "B", and the parameter "Loud".
class SelectorAnimatorTest : public SelectorPopulatorsTest {
 protected:
  SelectorAnimatorTest() {
    WriteData("resources/Modes.json", R"({ "type": "AnimatorController", "parameters": [
        { "name": "A", "type": "Boolean" }, { "name": "B", "type": "Boolean" },
        { "name": "Loud", "type": "Boolean" } ],
        "layers": [ { "states": [ { "name": "Rest" } ] } ] })");
    Open("A");
  }

  void ShowAnimator(const std::string& populator) {
    Show(R"([ { "name": "Animated", "components": [
        { "type": "Animator", "controller": "Modes" }, )" +
         populator + " ] } ]");
    animator_ = FindComponent<engine::Animator>("Animated");
  }
  // Shows a populator that sets the parameters "A" and "B".
  void ShowStatesInAnimator() {
    ShowAnimator(R"({ "type": "UiSelectorPopulatorAnimator", "selectorData": "panel#mode",
        "defaultAnimator": "#Animated", "stateList": [ { "state": "A" }, { "state": "B" } ] })");
  }

  Ref<engine::Animator> animator_;
};

TEST_F(SelectorAnimatorTest, SetsTheParameterOfTheCurrentState) {
  ShowStatesInAnimator();
  EXPECT_TRUE(animator_->GetBool("A"));
  EXPECT_FALSE(animator_->GetBool("B"));
  Set("B");
  EXPECT_FALSE(animator_->GetBool("A"));
  EXPECT_TRUE(animator_->GetBool("B"));
}

TEST_F(SelectorAnimatorTest, EndsAChangeAfterTheAnimationEventsOfBothStates) {
  ShowStatesInAnimator();
  EXPECT_EQ(TakeEvents(), Names{"change started A"});
  // The name of a change lists the new state first, then the old one.
  Set("B");
  EXPECT_EQ(TakeEvents(), Names{"change started B,A"});
  // "Trigger" is the message that an animation event sends. The change must still wait for "B".
  for (const char* const state : {"A", "A", "Other"}) {
    animator_->GetSceneObject()->SendMessage("Trigger", state);
  }
  EXPECT_EQ(TakeEvents(), Names());
  animator_->GetSceneObject()->SendMessage("Trigger", "B");
  EXPECT_EQ(TakeEvents(), Names{"change ended B,A"});
}

TEST_F(SelectorAnimatorTest, SetsOtherParametersOfAState) {
  ShowAnimator(R"({ "type": "UiSelectorPopulatorBoolAnimator", "selectorData": "panel#mode",
      "animator": "#Animated", "stateList": [ { "state": "B", "animatorTriggers": [
        { "parameter": "Loud", "parameterState": true } ] } ] })");
  EXPECT_FALSE(animator_->GetBool("Loud"));
  Set("B");
  EXPECT_TRUE(animator_->GetBool("Loud"));
}

// Each of the states "One" and "Two" has an animation clip. The clip of the first state is skipped.
class UiSelectorPopulatorAnimationTest : public SelectorPopulatorsTest {
 protected:
  UiSelectorPopulatorAnimationTest() {
    for (const char* const name : {"One", "Two"}) {
      WriteData(std::string("resources/") + name + ".json",
                R"({ "type": "AnimationClip", "length": 0.25 })");
    }
    Open("One");
    Show(R"([ { "name": "Animated", "components": [ { "type": "ClipPlayer" },
        { "type": "UiSelectorPopulatorAnimation", "selectorData": "panel#mode",
          "animationObject": "#Animated", "animateAtStartup": false, "stateList": [
            { "state": "One", "animation": "One" },
            { "state": "Two", "animation": "Two" } ] } ] } ])");
    player_ = FindComponent<engine::ClipPlayer>("Animated");
  }

  Ref<engine::ClipPlayer> player_;
};

TEST_F(UiSelectorPopulatorAnimationTest, CanSkipTheAnimationAtStartup) {
  EXPECT_FALSE(player_->IsPlaying());
  RunFrames(5);
  EXPECT_EQ(TakeEvents(), Names{"started One"});
}

TEST_F(UiSelectorPopulatorAnimationTest, PlaysTheAnimationOfANewState) {
  // Ignore the events of the first state.
  TakeEvents();
  // The animation takes 0.25 s.
  Set("Two");
  EXPECT_TRUE(player_->IsPlaying());
  EXPECT_EQ(TakeEvents(), Names{"started Two"});
  RunFrames(5);
  EXPECT_EQ(TakeEvents(), Names{"complete Two"});
}

TEST_F(SelectorPopulatorsTest, ShowsTheImageOfTheCurrentState) {
  for (const char* const name : {"off", "on"}) {
    WriteData(std::string("resources/") + name + ".json", R"({ "type": "Sprite" })");
  }
  Open("On", R"(, { "key": "UiDataStorageNodeImage", "value": [
      { "identifier": "lit", "sprite": "on" } ] })");
  Show(R"([ { "name": "Lamp", "transform": { "type": "RectTransform" }, "components": [
      { "type": "Image", "sprite": "off" },
      { "type": "UiSelectorPopulatorImage", "selectorData": "panel#mode", "image": "#Lamp",
        "stateList": [ { "state": "On", "imageData": "panel#lit" } ] } ] } ])");
  const auto image = FindComponent<engine::Image>("Lamp");
  EXPECT_EQ(image->GetSprite()->GetName(), "on");
  Set("Off");
  EXPECT_EQ(image->GetSprite()->GetName(), "off") << "This must be the original sprite.";
}

TEST_F(SelectorPopulatorsTest, ShowsTheColourOfTheCurrentState) {
  Open("On");
  Show(R"([ { "name": "Lamp", "transform": { "type": "RectTransform" }, "components": [
      { "type": "Image" },
      { "type": "UiSelectorPopulatorImageColour", "selectorData": "panel#mode", "image": "#Lamp",
        "stateList": [ { "state": "On", "colourData": [1, 0, 0, 1] } ] } ] } ])");
  const auto image = FindComponent<engine::Image>("Lamp");
  EXPECT_EQ(image->GetColour(), (engine::Colour{1, 0, 0, 1}));
  Set("Off");
  EXPECT_EQ(image->GetColour(), engine::white) << "This must be the original colour.";
}

// The states "Oak" and "Beech" have the same prefab, "Tree". The state "Rose" has the prefab
// "Bush".
class UiSelectorPopulatorPrefabTest : public SelectorPopulatorsTest {
 protected:
  UiSelectorPopulatorPrefabTest() {
    for (const char* const name : {"Tree", "Bush"}) {
      WriteData(std::string("resources/") + name + ".json",
                R"({ "object": { "name": "Plant", "transform": { "type": "RectTransform" } } })");
    }
    Open("Oak", R"(, { "key": "UiDataStorageNodePrefab", "value": [
        { "identifier": "oak", "prefab": "Tree" }, { "identifier": "beech", "prefab": "Tree" },
        { "identifier": "rose", "prefab": "Bush" } ] })");
    Show(R"([ { "name": "Garden", "transform": { "type": "RectTransform" }, "components": [
        { "type": "UiSelectorPopulatorPrefab", "selectorData": "panel#mode", "stateList": [
          { "state": "Oak", "prefabData": "panel#oak" },
          { "state": "Beech", "prefabData": "panel#beech" },
          { "state": "Rose", "prefabData": "panel#rose" } ] } ] } ])");
    garden_ = FindObject("Garden");
  }

  Ref<SceneObject> garden_;
};

TEST_F(UiSelectorPopulatorPrefabTest, StatesWithTheSamePrefabShareACopy) {
  // The state "Oak" is shown first. "Beech" has the same prefab, "Rose" another one.
  ASSERT_EQ(garden_->GetChildCount(), 1u);
  const Ref<SceneObject> tree = garden_->GetChild(0);
  Set("Beech");
  EXPECT_TRUE(tree) << "The copy should still exist.";
  Set("Rose");
  EXPECT_FALSE(tree) << "The copy should have been destroyed.";
  EXPECT_EQ(garden_->GetChildCount(), 1u);
}

TEST_F(UiSelectorPopulatorPrefabTest, RemovesTheCopyInAStateWithoutAPrefab) {
  Set("None");
  EXPECT_EQ(garden_->GetChildCount(), 0u);
}

TEST_F(UiSelectorPopulatorPrefabTest, ReportsTheRemovalToTheNodeThatTheCopyWasBoundTo) {
  // The states "Oak" and "Beech" have the same prefab, so they share the copy that was made for the
  // node "oak".
  Names notified;
  for (const char* const name : {"oak", "beech", "rose"}) {
    Find<UiDataStorageNodePrefab>(name)->InstanceWasRemoved().Add(
        [&notified, name](const auto& /*instance*/) { notified.push_back(name); });
  }
  Set("Beech");
  Set("Rose");
  EXPECT_EQ(notified, Names{"oak"});
  // The event is only for a copy that another prefab replaces. The state "None" has no prefab.
  Set("None");
  EXPECT_EQ(notified, Names{"oak"});
}

}  // namespace SelectorPopulatorsTests
}  // namespace Brumbold::Ui
